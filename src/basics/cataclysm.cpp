/*
 * Keeps the running stacks of one cataclysm and works out the numbers that its rules need.
 * AddStacks raises the count and the shared timer, Tick runs that timer down, and
 * ConsumeEffectTicks turns elapsed time into whole periods. When the stacks or the time run out,
 * Clear resets everything except the type. The resolver functions hold no state: one counter cycle
 * decides the relation, which feeds the damage factor and the stack count, and the percent
 * functions share one capped line.
 */
#include "basics/cataclysm.h"

#include <algorithm>
#include <limits>

#include "engine/core/text.h"

CataclysmSourceSnapshot::CataclysmSourceSnapshot(CataclysmType type, int level, Name sourceId)
    : type(type), level(std::clamp(level, 0, 3)), sourceId(sourceId) {}

void CataclysmStackRuntime::AddStacks(int stackCount, float durationSeconds, int sourceLevel, Name sourceId,
                                      const CharacterPtr& sourceRuntime, int maxStackCount) {
  // A rejected call changes nothing, so it can't prolong existing stacks either.
  if (type_ == CataclysmType::None || stackCount <= 0) return;
  // The saturating sum keeps a huge count from wrapping to a negative one. With 28 stacks, adding
  // 5 under a maximum of 30 gives 30.
  stackCount_ = std::min(SaturatingAdd(stackCount_, stackCount), std::max(maxStackCount, 1));
  // Durations don't add up, the longer one wins: 2 s left and 4 s new give 4 s. The small minimum
  // makes new stacks active even if the given duration is 0.
  remainingDuration_ = std::max({remainingDuration_, durationSeconds, 0.01f});
  highestRecentSourceLevel_ = std::max(highestRecentSourceLevel_, std::clamp(sourceLevel, 0, 3));
  lastSourceId_ = sourceId;
  // The id is replaced by each call, but a null runtime leaves the earlier one in place.
  if (sourceRuntime) lastSourceRuntime_ = sourceRuntime;
}

void CataclysmStackRuntime::ConsumeStacks(int stackCount) {
  // A negative request takes nothing and one above the count takes all, so the count can't fall
  // below 0.
  stackCount_ -= std::clamp(stackCount, 0, stackCount_);
  if (stackCount_ == 0) Clear();
}

int CataclysmStackRuntime::ConsumeEffectTicks(float deltaTime, float tickInterval) {
  if (!IsActive()) return 0;
  // The minimum prevents a division by zero. With an interval of 1, a stored 0.7 and a step of 1.6
  // make 2.3: two ticks are returned and 0.3 stays for the next call.
  const float interval = std::max(tickInterval, 0.01f);
  effectTickAccumulator_ += std::max(deltaTime, 0.0f);
  const int ticks = FloorToInt(effectTickAccumulator_ / interval);
  effectTickAccumulator_ -= interval * float(ticks);
  return ticks;
}

// Clear also drops the time stored for effect ticks. Once this call has ended the stacks,
// ConsumeEffectTicks returns 0, so a last period must be collected before it.
void CataclysmStackRuntime::Tick(float deltaTime) {
  remainingDuration_ -= std::max(deltaTime, 0.0f);
  if (stackCount_ == 0 || remainingDuration_ <= 0) Clear();
}

// Assigning a fresh object resets every field, including ones added later, and keeps the type.
void CataclysmStackRuntime::Clear() { *this = CataclysmStackRuntime(type_); }

namespace CataclysmResolver {

// The type that each type counters; together they form one cycle.
static CataclysmType CounteredTypeOf(CataclysmType type) {
  switch (type) {
    case CataclysmType::Radiation:
      return CataclysmType::Ossification;
    case CataclysmType::Ossification:
      return CataclysmType::Weathering;
    case CataclysmType::Weathering:
      return CataclysmType::PyroErosion;
    case CataclysmType::PyroErosion:
      return CataclysmType::Frostbite;
    case CataclysmType::Frostbite:
      return CataclysmType::Radiation;
    case CataclysmType::None:
      break;
  }
  return CataclysmType::None;
}

CataclysmRelation GetRelation(CataclysmType attacker, CataclysmType defender) {
  if (attacker == CataclysmType::None || defender == CataclysmType::None) return CataclysmRelation::Neutral;
  // Each type counters one other and is countered by one other. The remaining two, and the type
  // itself, are Neutral.
  if (CounteredTypeOf(attacker) == defender) return CataclysmRelation::Advantage;
  if (CounteredTypeOf(defender) == attacker) return CataclysmRelation::Disadvantage;
  return CataclysmRelation::Neutral;
}

float GetDamageMultiplier(CataclysmType attacker, CataclysmType defender) {
  const bool attackerHasNone = attacker == CataclysmType::None;
  const bool defenderHasNone = defender == CataclysmType::None;
  // GetRelation calls a missing type Neutral, so this case comes first: a typed attacker gets 1.2
  // against None, and None gets 0.8 against a typed defender. If both are None, the result is 1.
  if (attackerHasNone != defenderHasNone)
    return defenderHasNone ? AdvantageDamageMultiplier : DisadvantageDamageMultiplier;
  switch (GetRelation(attacker, defender)) {
    case CataclysmRelation::Advantage:
      return AdvantageDamageMultiplier;
    case CataclysmRelation::Disadvantage:
      return DisadvantageDamageMultiplier;
    case CataclysmRelation::Neutral:
      break;
  }
  return 1;
}

int GetStackCount(int sourceLevel, CataclysmType attacker, CataclysmType defender) {
  // Level 3 with an advantage gives 4 stacks. Level 1 at a disadvantage would give 0 and is raised
  // to 1.
  int count = std::clamp(sourceLevel, 1, 3);
  const CataclysmRelation relation = GetRelation(attacker, defender);
  if (relation == CataclysmRelation::Advantage) count += AdvantageStackBonus;
  if (relation == CataclysmRelation::Disadvantage) count -= DisadvantageStackPenalty;
  return std::max(count, 1);
}

// Levels 1, 2 and 3 last 3, 4 and 5 seconds.
float GetStackDuration(int sourceLevel) { return float(std::clamp(sourceLevel, 1, 3) + 2); }

int GetMaxStackCount(CataclysmType type) {
  switch (type) {
    case CataclysmType::Radiation:
      return RadiationMaxStacks;
    case CataclysmType::PyroErosion:
      return PyroErosionMaxStacks;
    case CataclysmType::Frostbite:
      return FrostbiteMaxStacks;
    case CataclysmType::Ossification:
      return OssificationMaxStacks;
    case CataclysmType::Weathering:
      return WeatheringMaxStacks;
    case CataclysmType::None:
      break;
  }
  return std::numeric_limits<int>::max();
}

// Without stacks the result is 0, not `base`. For radiation, 10 stacks give 0.01 + 10 * 0.002 =
// 0.03.
static float Curve(int stackCount, float base, float perStack, float cap) {
  return stackCount <= 0 ? 0 : std::min(base + float(stackCount) * perStack, cap);
}

float GetRadiationDamagePercent(int stackCount) {
  return Curve(stackCount, RadiationBaseMaxHealthDamagePercent, RadiationStackMaxHealthDamagePercent,
               RadiationMaxHealthDamagePercentCap);
}

float GetPyroErosionExplosionDamagePercent(int stackCount) {
  return Curve(stackCount, 0, PyroErosionExplosionStackMaxHealthDamagePercent,
               PyroErosionExplosionMaxHealthDamagePercentCap);
}

float GetPyroErosionHealReductionPercent(int stackCount) {
  return Curve(stackCount, 0, PyroErosionHealReductionPerStack, PyroErosionHealReductionCap);
}

float GetFrostbiteAttackSpeedReductionPercent(int stackCount) {
  return Curve(stackCount, FrostbiteBaseAttackSpeedReductionPercent,
               FrostbiteStackAttackSpeedReductionPercent, FrostbiteAttackSpeedReductionCap);
}

float GetFrostbiteBurstDamagePercent(int stackCount) {
  return Curve(stackCount, 0, FrostbiteBurstStackMaxHealthDamagePercent,
               FrostbiteBurstMaxHealthDamagePercentCap);
}

float GetWeatheringDodgeReductionPercent(int stackCount) {
  return Curve(stackCount, WeatheringBaseDodgeReductionPercent, WeatheringStackDodgeReductionPercent,
               WeatheringDodgeReductionCap);
}

float GetWeatheringPhysicalResistReductionPercent(int stackCount) {
  return Curve(stackCount, 0, WeatheringPhysicalResistReductionPerStack,
               WeatheringPhysicalResistReductionCap);
}

float GetWeatheringMagicalResistReductionPercent(int stackCount) {
  return Curve(stackCount, 0, WeatheringMagicalResistReductionPerStack, WeatheringMagicalResistReductionCap);
}

float GetOssificationDamageImmunityPercent(int stackCount) {
  return Curve(stackCount, OssificationBaseDamageImmunityPercent, OssificationStackDamageImmunityPercent,
               OssificationDamageImmunityPercentCap);
}

}  // namespace CataclysmResolver
