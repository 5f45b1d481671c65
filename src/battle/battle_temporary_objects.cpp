/*
 * Gives the registry and the handle for temporary battle objects their method bodies, each of
 * which passes its own qualified name to Unwritten. No target, pool tag or cleanup mode is stored
 * or read here, and the methods do not call one another.
 */
#include "battle/battle_temporary_objects.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void BattleTemporaryObjectRegistry::TrackDestroyOnBattleEnd(SceneObject* target) {
  Unwritten("BattleTemporaryObjectRegistry::TrackDestroyOnBattleEnd");
}
void BattleTemporaryObjectRegistry::TrackPoolReturnOnBattleEnd(SceneObject* target,
                                                               const std::string& poolTag) {
  Unwritten("BattleTemporaryObjectRegistry::TrackPoolReturnOnBattleEnd");
}
void BattleTemporaryObjectRegistry::CleanupAll() { Unwritten("BattleTemporaryObjectRegistry::CleanupAll"); }
// Has no return statement, so control must not come back from Unwritten.
int BattleTemporaryObjectRegistry::Count() { Unwritten("BattleTemporaryObjectRegistry::Count"); }
void BattleTemporaryObjectHandle::Configure(SceneObject* target, CleanupMode mode,
                                            const std::string& poolTag) {
  Unwritten("BattleTemporaryObjectHandle::Configure");
}
void BattleTemporaryObjectHandle::CleanupImmediately() {
  Unwritten("BattleTemporaryObjectHandle::CleanupImmediately");
}
void BattleTemporaryObjectHandle::OnDisable() { Unwritten("BattleTemporaryObjectHandle::OnDisable"); }
