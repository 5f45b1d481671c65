#include "characters/character_runtime.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void CharacterRuntime::BeginBattleSession() { Unwritten("CharacterRuntime::BeginBattleSession"); }
void CharacterRuntime::EndBattleSession() { Unwritten("CharacterRuntime::EndBattleSession"); }
void CharacterRuntime::UpdateTemporaryModifiers(float deltaTime) {
  Unwritten("CharacterRuntime::UpdateTemporaryModifiers");
}
void CharacterRuntime::ApplyStun(float durationSeconds, const std::string& popupText) {
  Unwritten("CharacterRuntime::ApplyStun");
}
void CharacterRuntime::BindSummonOwner(const CharacterPtr& owner) {
  Unwritten("CharacterRuntime::BindSummonOwner");
}
void CharacterRuntime::ConfigureSummonOnHitEffects(float dodgeDebuffPercent, float dodgeDebuffDuration,
                                                   float ownerManaRestoreOnHit) {
  Unwritten("CharacterRuntime::ConfigureSummonOnHitEffects");
}
void CharacterRuntime::ClearBattleState() { Unwritten("CharacterRuntime::ClearBattleState"); }
