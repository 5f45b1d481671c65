/*
 * Builds the snapshot that describes a cataclysm's source, and holds the bodies of the stack
 * record and of the resolver. CharacterCataclysm ties the two together: it asks the resolver for
 * counts, durations and caps, hands them to the stack record, and turns the resolver's percentages
 * into damage. The bodies other than the constructor's pass their own qualified name to Unwritten.
 */
#include "characters/cataclysm.h"

#include <algorithm>

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// The level is forced into 0 to 3, so 5 becomes 3 and -1 becomes 0; the type and source id are
// stored as given.
CataclysmSourceSnapshot::CataclysmSourceSnapshot(CataclysmType type, int level, Name sourceId)
    : type(type), level(std::clamp(level, 0, 3)), sourceId(sourceId) {}

void CataclysmStackRuntime::AddStacks(int stackCount, float durationSeconds, int sourceLevel, Name sourceId,
                                      const CharacterPtr& sourceRuntime, int maxStackCount) {
  Unwritten("CataclysmStackRuntime::AddStacks");
}
// CharacterCataclysm::TryConsume checks only that the stack is active, so stackCount may exceed
// the stacks held.
void CataclysmStackRuntime::ConsumeStacks(int stackCount) {
  Unwritten("CataclysmStackRuntime::ConsumeStacks");
}
int CataclysmStackRuntime::ConsumeEffectTicks(float deltaTime, float tickInterval) {
  // No return follows, so this relies on Unwritten not coming back: running off the end of a
  // non-void function is undefined behaviour.
  Unwritten("CataclysmStackRuntime::ConsumeEffectTicks");
}
void CataclysmStackRuntime::Tick(float deltaTime) { Unwritten("CataclysmStackRuntime::Tick"); }
void CataclysmStackRuntime::Clear() { Unwritten("CataclysmStackRuntime::Clear"); }
CataclysmRelation CataclysmResolver::GetRelation(CataclysmType attacker, CataclysmType defender) {
  Unwritten("CataclysmResolver::GetRelation");
}
float CataclysmResolver::GetDamageMultiplier(CataclysmType attacker, CataclysmType defender) {
  Unwritten("CataclysmResolver::GetDamageMultiplier");
}
// CharacterCataclysm::ApplyOnce passes the type that gives the stacks as attacker. On an
// Ossification defence the roles are therefore swapped, and the character that was hit comes in as
// attacker.
int CataclysmResolver::GetStackCount(int sourceLevel, CataclysmType attacker, CataclysmType defender) {
  Unwritten("CataclysmResolver::GetStackCount");
}
float CataclysmResolver::GetStackDuration(int sourceLevel) {
  Unwritten("CataclysmResolver::GetStackDuration");
}
int CataclysmResolver::GetMaxStackCount(CataclysmType type) {
  Unwritten("CataclysmResolver::GetMaxStackCount");
}
// CharacterCataclysm multiplies this directly by maximum health, so it treats the value as a
// fraction: 0.02 means 2 percent.
float CataclysmResolver::GetRadiationDamagePercent(int stackCount) {
  Unwritten("CataclysmResolver::GetRadiationDamagePercent");
}
float CataclysmResolver::GetPyroErosionExplosionDamagePercent(int stackCount) {
  Unwritten("CataclysmResolver::GetPyroErosionExplosionDamagePercent");
}
float CataclysmResolver::GetPyroErosionHealReductionPercent(int stackCount) {
  Unwritten("CataclysmResolver::GetPyroErosionHealReductionPercent");
}
float CataclysmResolver::GetFrostbiteAttackSpeedReductionPercent(int stackCount) {
  Unwritten("CataclysmResolver::GetFrostbiteAttackSpeedReductionPercent");
}
float CataclysmResolver::GetFrostbiteBurstDamagePercent(int stackCount) {
  Unwritten("CataclysmResolver::GetFrostbiteBurstDamagePercent");
}
float CataclysmResolver::GetWeatheringDodgeReductionPercent(int stackCount) {
  Unwritten("CataclysmResolver::GetWeatheringDodgeReductionPercent");
}
float CataclysmResolver::GetWeatheringPhysicalResistReductionPercent(int stackCount) {
  Unwritten("CataclysmResolver::GetWeatheringPhysicalResistReductionPercent");
}
float CataclysmResolver::GetWeatheringMagicalResistReductionPercent(int stackCount) {
  Unwritten("CataclysmResolver::GetWeatheringMagicalResistReductionPercent");
}
float CataclysmResolver::GetOssificationDamageImmunityPercent(int stackCount) {
  Unwritten("CataclysmResolver::GetOssificationDamageImmunityPercent");
}
