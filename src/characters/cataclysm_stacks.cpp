/*
 * Sets up one character's stack records, one for each slot of a fixed array, and holds the bodies
 * of the operations on them. The constructor is the part that touches the object's state; the
 * other bodies pass their own qualified name to Unwritten.
 */
#include "characters/cataclysm_stacks.h"

#include "characters/character_runtime.h"
#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// The owner is kept by reference, so it must outlive this object.
CataclysmStacks::CataclysmStacks(CharacterRuntime& owner) : owner_(owner) {
  // Slot and type value are kept equal, so a record can be reached by converting its type to an
  // index. With six slots, a type value must lie in 0 to 5 to have a record.
  for (size_t type = 0; type < stacks_.size(); ++type)
    stacks_[type] = CataclysmStackRuntime(CataclysmType(type));
}

CataclysmSourceSnapshot CataclysmStacks::EffectiveSource() const {
  // The non-void bodies have no return statement, so they rely on Unwritten not coming back.
  Unwritten("CataclysmStacks::EffectiveSource");
}
const CataclysmStackRuntime* CataclysmStacks::Find(CataclysmType type) const {
  Unwritten("CataclysmStacks::Find");
}
int CataclysmStacks::ActiveCount(CataclysmType type) const { Unwritten("CataclysmStacks::ActiveCount"); }
std::vector<const CataclysmStackRuntime*> CataclysmStacks::Active() const {
  Unwritten("CataclysmStacks::Active");
}
void CataclysmStacks::Add(CataclysmType type, int stackCount, float durationSeconds, int sourceLevel,
                          Name sourceId, const CharacterPtr& sourceRuntime) {
  Unwritten("CataclysmStacks::Add");
}
bool CataclysmStacks::TryConsume(CataclysmType type, int stackCount) {
  Unwritten("CataclysmStacks::TryConsume");
}
void CataclysmStacks::ApplyFromHit(const DamageInfo& info, const DamageResult& result) {
  Unwritten("CataclysmStacks::ApplyFromHit");
}
void CataclysmStacks::Update(float deltaTime) { Unwritten("CataclysmStacks::Update"); }
void CataclysmStacks::RefreshFullStackFeedbacks() { Unwritten("CataclysmStacks::RefreshFullStackFeedbacks"); }
void CataclysmStacks::Clear() { Unwritten("CataclysmStacks::Clear"); }
void CataclysmStacks::ApplyOnce(Application application, const CataclysmSourceSnapshot& source,
                                CharacterRuntime& bearer, CataclysmType defender, const DamageInfo& info) {
  Unwritten("CataclysmStacks::ApplyOnce");
}
void CataclysmStacks::OnCataclysmStacksChanged(CataclysmStackRuntime& stack) {
  Unwritten("CataclysmStacks::OnCataclysmStacksChanged");
}
void CataclysmStacks::TryExplode(CataclysmStackRuntime& pyroErosion) {
  Unwritten("CataclysmStacks::TryExplode");
}
void CataclysmStacks::TryFreeze(CataclysmStackRuntime& frostbite) { Unwritten("CataclysmStacks::TryFreeze"); }
void CataclysmStacks::TryArmor(CataclysmStackRuntime& ossification) {
  Unwritten("CataclysmStacks::TryArmor");
}
void CataclysmStacks::Burn(CataclysmStackRuntime& radiation, float deltaTime) {
  Unwritten("CataclysmStacks::Burn");
}
void CataclysmStacks::HitOwner(const CataclysmStackRuntime& cause, float amount, DamageType type,
                               Name sourceId) {
  Unwritten("CataclysmStacks::HitOwner");
}
