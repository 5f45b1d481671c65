/*
 * Describes where a cataclysm comes from, tracks its stacks on a character and fixes the strength
 * of its effects. The stack runtime doesn't consult the resolver: its caller passes in the count,
 * duration and maximum, for which GetStackCount, GetStackDuration and GetMaxStackCount supply
 * values. Time moves only through Tick and ConsumeEffectTicks, which keep separate clocks. The
 * effect functions take a plain stack count, so they also work for stacks that have just been
 * consumed.
 */
#pragma once
#include "basics/character_types.h"
#include "engine/core/name.h"

// The type, level and source of a character's cataclysm.
struct CataclysmSourceSnapshot {
  // A default snapshot has no type and level 0, so IsValid rejects it.
  CataclysmSourceSnapshot() = default;
  CataclysmSourceSnapshot(CataclysmType type, int level, Name sourceId);  // the level within 0 to 3

  // The fields are open to writing, and only the constructor clamps the level.
  CataclysmType type = CataclysmType::None;
  int level = 0;
  Name sourceId;

  bool IsValid() const { return type != CataclysmType::None && level > 0; }
};

// The stacks of one cataclysm on one character. They share one timer and expire together.
class CataclysmStackRuntime {
 public:
  // The type is chosen here and survives Clear. With None, AddStacks does nothing.
  explicit CataclysmStackRuntime(CataclysmType type = CataclysmType::None) : type_(type) {}

  CataclysmType Type() const { return type_; }
  int StackCount() const { return stackCount_; }
  float RemainingDuration() const { return remainingDuration_; }
  // The highest level since the last Clear; weaker hits don't lower it.
  int HighestRecentSourceLevel() const { return highestRecentSourceLevel_; }
  Name LastSourceId() const { return lastSourceId_; }
  // Null if no source was given or if it no longer exists, so check it before use.
  CharacterPtr LastSourceRuntime() const { return lastSourceRuntime_.lock(); }
  bool IsActive() const { return type_ != CataclysmType::None && stackCount_ > 0 && remainingDuration_ > 0; }

  // `maxStackCount` counts as at least 1. A maximum below the present count lowers that count.
  void AddStacks(int stackCount, float durationSeconds, int sourceLevel, Name sourceId,
                 const CharacterPtr& sourceRuntime, int maxStackCount);
  // Taking the last stack also clears the timer, the source and the stored tick time.
  void ConsumeStacks(int stackCount);
  // Whole periods that have passed since the last call.
  int ConsumeEffectTicks(float deltaTime, float tickInterval);
  // Reduces the shared timer; a negative step counts as 0.
  void Tick(float deltaTime);
  void Clear();

 private:
  CataclysmType type_;
  int stackCount_ = 0;
  float remainingDuration_ = 0;
  int highestRecentSourceLevel_ = 0;
  Name lastSourceId_;
  // A weak pointer, so that lingering stacks don't keep their source alive or form an ownership
  // cycle with it.
  std::weak_ptr<CharacterRuntime> lastSourceRuntime_;
  // Time not yet paid out as a tick. It is kept between calls so that the tick rate doesn't depend
  // on the frame rate.
  float effectTickAccumulator_ = 0;
};

// The fixed rules of the five cataclysms: counters, stack counts and effect strengths.
namespace CataclysmResolver {

// These two factors also apply when exactly one side has no cataclysm.
inline constexpr float AdvantageDamageMultiplier = 1.2f;
inline constexpr float DisadvantageDamageMultiplier = 0.8f;
inline constexpr int AdvantageStackBonus = 1;
inline constexpr int DisadvantageStackPenalty = 1;

inline constexpr int RadiationMaxStacks = 30;
inline constexpr float RadiationTickInterval = 1.0f;
inline constexpr float RadiationBaseMaxHealthDamagePercent = 0.01f;
inline constexpr float RadiationStackMaxHealthDamagePercent = 0.002f;
// Reached exactly at the maximum: 0.01 + 30 * 0.002 = 0.07. Raising only the stack maximum would
// add no damage.
inline constexpr float RadiationMaxHealthDamagePercentCap = 0.07f;

inline constexpr int PyroErosionMaxStacks = 30;
inline constexpr int PyroErosionExplosionStackCost = 20;
inline constexpr float PyroErosionExplosionCooldown = 4.0f;
inline constexpr float PyroErosionExplosionStackMaxHealthDamagePercent = 0.01f;
// Reached at 35 stacks; the maximum of 30 gives 0.3.
inline constexpr float PyroErosionExplosionMaxHealthDamagePercentCap = 0.35f;
inline constexpr float PyroErosionHealReductionPerStack = 0.02f;
inline constexpr float PyroErosionHealReductionCap = 0.6f;

inline constexpr int FrostbiteMaxStacks = 30;
// A count limited by FrostbiteMaxStacks can just reach this, so the two values depend on each
// other.
inline constexpr int FrostbiteFreezeStackCost = 30;
inline constexpr float FrostbiteFreezeDuration = 2.0f;
inline constexpr float FrostbiteFreezeCooldownAfterFreeze = 5.0f;
inline constexpr float FrostbiteBaseAttackSpeedReductionPercent = 0.1f;
inline constexpr float FrostbiteStackAttackSpeedReductionPercent = 0.02f;
// Reached at 30 stacks: 0.1 + 30 * 0.02 = 0.7.
inline constexpr float FrostbiteAttackSpeedReductionCap = 0.7f;
inline constexpr float FrostbiteBurstStackMaxHealthDamagePercent = 0.01f;
inline constexpr float FrostbiteBurstMaxHealthDamagePercentCap = 0.35f;

inline constexpr int WeatheringMaxStacks = 30;
inline constexpr float WeatheringBaseDodgeReductionPercent = 0.1f;
inline constexpr float WeatheringStackDodgeReductionPercent = 0.02f;
inline constexpr float WeatheringDodgeReductionCap = 0.7f;
inline constexpr float WeatheringPhysicalResistReductionPerStack = 0.01f;
// At the maximum of 30 stacks the reduction is 0.3, so this cap would take 40.
inline constexpr float WeatheringPhysicalResistReductionCap = 0.4f;
inline constexpr float WeatheringMagicalResistReductionPerStack = 0.01f;
inline constexpr float WeatheringMagicalResistReductionCap = 0.4f;
inline constexpr float WeatheringFullStackDodgePunishDamageMultiplier = 1.5f;

inline constexpr int OssificationMaxStacks = 35;
inline constexpr int OssificationArmorStackCost = 25;
inline constexpr float OssificationArmorDuration = 2.0f;
inline constexpr float OssificationArmorCooldown = 6.0f;
inline constexpr float OssificationBaseDamageImmunityPercent = 0.05f;
inline constexpr float OssificationStackDamageImmunityPercent = 0.01f;
// Reached at 35 stacks: 0.05 + 35 * 0.01 = 0.4.
inline constexpr float OssificationDamageImmunityPercentCap = 0.4f;

// Seen from the attacker, so swapping the arguments swaps Advantage and Disadvantage.
CataclysmRelation GetRelation(CataclysmType attacker, CataclysmType defender);
float GetDamageMultiplier(CataclysmType attacker, CataclysmType defender);
int GetStackCount(int sourceLevel, CataclysmType attacker, CataclysmType defender);
float GetStackDuration(int sourceLevel);
// The largest int for None, which means no limit.
int GetMaxStackCount(CataclysmType type);

// Effects by stack count, as fractions; none without stacks.
float GetRadiationDamagePercent(int stackCount);
float GetPyroErosionExplosionDamagePercent(int stackCount);
float GetPyroErosionHealReductionPercent(int stackCount);
float GetFrostbiteAttackSpeedReductionPercent(int stackCount);
float GetFrostbiteBurstDamagePercent(int stackCount);
float GetWeatheringDodgeReductionPercent(int stackCount);
float GetWeatheringPhysicalResistReductionPercent(int stackCount);
float GetWeatheringMagicalResistReductionPercent(int stackCount);
float GetOssificationDamageImmunityPercent(int stackCount);

}  // namespace CataclysmResolver
