/*
 * Keeps a character's level and experience and turns levels into stat growth. Experience enters
 * through AddExperience, which calls LevelUp until the requirement or the level cap stops it.
 * ResetToLevel replays the same LevelUp from level 1 on fresh stats, and Restore builds on it
 * before putting back the saved values. Growth goes into the base values of the owner's stats, so
 * rebuilding has to start from new stats or growth would be counted twice.
 */
#include "characters/character_progress.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "basics/game_progress.h"
#include "characters/character_runtime.h"
#include "engine/core/text.h"

namespace {
constexpr int Unlimited = std::numeric_limits<int>::max();
}

void CharacterProgress::Begin(int level, int experience, int experienceToNextLevel) {
  level_ = std::max(level, 1);
  experience_ = std::max(experience, 0);
  experienceToNextLevel_ = GetExpToNextLevel(level_, experienceToNextLevel, {});
  // Kept for ResetToLevel, which starts again at level 1 after the current requirement may have
  // changed.
  initialExperienceToNextLevel_ = experienceToNextLevel_;
}

// The smaller of the curve's cap and the game phase's cap. Ignoring the curve lifts both, since it
// returns before the phase is asked.
int CharacterProgress::ResolveEffectiveMaxLevel(IgnoredLevelCaps ignored) const {
  if (ignored.curve) return Unlimited;
  const ExperienceCurveSO* curve = owner_.Template().experienceCurve;
  const int curveCap = curve && curve->maxLevel > 0 ? curve->maxLevel : Unlimited;
  if (ignored.gamePhase) return curveCap;
  const IGameProgress* game = IGameProgress::Current();
  // Outside a running game the cap of the first phase applies.
  return std::min(curveCap, game ? game->CurrentLevelCap() : IGameProgress::FirstPhaseLevelCap);
}

bool CharacterProgress::IsAtEffectiveMaxLevel() const {
  const int cap = ResolveEffectiveMaxLevel();
  return cap > 0 && level_ >= cap;
}

int CharacterProgress::GetExpToNextLevel(int level, int fallback, IgnoredLevelCaps ignored) const {
  const int cap = ResolveEffectiveMaxLevel(ignored);
  // At the cap the requirement is the largest int, which marks that there is no next level.
  if (cap > 0 && level >= cap) return Unlimited;
  const ExperienceCurveSO* curve = owner_.Template().experienceCurve;
  // Without a curve the requirement is at least 1, so the loop in AddExperience makes progress.
  return curve ? curve->GetExpToNextLevel(level) : std::max(fallback, 1);
}

// One gain can pass several levels: without a curve, 250 experience at a requirement of 100 gives
// two levels and leaves 50, if no cap is in the way.
void CharacterProgress::AddExperience(int amount) {
  if (amount <= 0 || !owner_.IsAlive() || IsAtEffectiveMaxLevel()) return;
  // Stops at the largest int instead of overflowing into a negative value.
  experience_ = SaturatingAdd(experience_, amount);
  while (experience_ >= experienceToNextLevel_ && !IsAtEffectiveMaxLevel()) {
    experience_ -= experienceToNextLevel_;
    LevelUp({});
  }
  // What is left over at the cap is discarded, not saved for a later phase.
  if (IsAtEffectiveMaxLevel()) experience_ = 0;
}

void CharacterProgress::RefreshForCurrentGamePhase() {
  experienceToNextLevel_ = GetExpToNextLevel(level_, experienceToNextLevel_, {});
  // A level above a lowered cap is kept; only its experience is cleared.
  if (IsAtEffectiveMaxLevel()) experience_ = 0;
}

// Rebuilds the stats by replaying growth. A target below 1 ends at level 1.
void CharacterProgress::ResetToLevel(int targetLevel, IgnoredLevelCaps ignored) {
  const int reachedLevel = std::min(targetLevel, ResolveEffectiveMaxLevel(ignored));
  owner_.stats_ = owner_.FreshStats();
  // Fractions left from the earlier growth must not leak into the replay.
  growthRemainders_.fill(0);
  owner_.gear.ApplyDefaultWeaponModifiersIfNeeded(true);
  owner_.vehicle.ApplyModifiers(true);
  level_ = 1;
  experience_ = 0;
  experienceToNextLevel_ =
      GetExpToNextLevel(1, initialExperienceToNextLevel_, {.gamePhase = ignored.gamePhase});
  owner_.gear.AddWornModifiers();
  while (level_ < reachedLevel) LevelUp(ignored);
  // Has to wait for the final level: at level 1 there are no reagent slots, and the whole list
  // would be dropped.
  owner_.gear.DropExcessReagentsAndAddModifiers();
  owner_.RefreshRecoveryState();
  owner_.RebuildTraitState();
}

void CharacterProgress::Restore(int targetLevel, int experience, int experienceToNextLevel, float health,
                                float mana, bool isAlive) {
  // Comes first, because the saved health and mana are clamped to the rebuilt maxima.
  ResetToLevel(targetLevel);
  experience_ = IsAtEffectiveMaxLevel() ? 0 : std::max(experience, 0);
  experienceToNextLevel_ = GetExpToNextLevel(level_, experienceToNextLevel, {});
  CharacterStats& stats = owner_.stats_;
  stats.currentHealth = std::clamp(health, 0.f, std::max(stats.maxHealth.GetValue(), 0.f));
  stats.currentMana = std::clamp(mana, 0.f, std::max(stats.maxMana.GetValue(), 0.f));
  // Life and health must agree: a character saved alive with 0 health comes back down, and one
  // saved as dead with 40 health gets 0.
  owner_.isAlive_ = isAlive && stats.currentHealth > 0;
  if (!owner_.isAlive_) stats.currentHealth = 0;
  owner_.isActive_ = false;
  owner_.RefreshRecoveryState();
}

// Every new level heals fully.
void CharacterProgress::LevelUp(IgnoredLevelCaps ignored) {
  // Raised first, since the requirement and the growth below are those of the new level.
  ++level_;
  experienceToNextLevel_ = GetExpToNextLevel(level_, experienceToNextLevel_, ignored);
  ApplyGrowthFromTemplate();
  owner_.stats_.Refill();
  owner_.RefreshRecoveryState();
}

void CharacterProgress::ApplyGrowthFromTemplate() {
  const CharacterStatTemplateSO& origin = owner_.Template();
  // Rises in steps through integer division: with 0.1 per 5 levels, the scale is 1 at level 4 and
  // 1.2 at level 12.
  const float scale = 1 + origin.growthScalePer5Levels * float(level_ / 5);
  for (const StatGrowthConfig& growth : origin.levelUpGrowths) {
    CharacterStat* stat = owner_.stats_.GetStat(growth.statType);
    if (!stat) continue;
    const bool isFlat = growth.growthType == GrowthValueType::Flat;
    // Growth that is not flat is a share of the template's base value, not of the current one, so
    // it does not compound.
    float gain = scale * (isFlat ? growth.value : origin.GetBaseValue(growth.statType) * growth.value);
    // The gain for reaching level 31 is the first to be changed.
    if (level_ > 30) gain *= Post30Multiplier(growth.statType);
    // Whole steps carry their fraction on: a gain of 2.6 per level adds 2, then 3, then 2, leaving
    // about 0.8.
    if (growth.useIntegerStep) {
      float& remainder = growthRemainders_[size_t(growth.statType)];
      const float total = gain + remainder;
      gain = std::floor(total);
      remainder = total - gain;
    }
    stat->baseValue += gain;
    const bool isFraction = stat->CalculationMode() == CharacterStatCalculationMode::MultiplyAll;
    // Stats that multiply are left unrounded, as rounding to whole numbers would swallow small
    // fractions.
    if (isFlat && !isFraction) stat->baseValue = RoundTo(stat->baseValue, 0);
  }
}

float CharacterProgress::Post30Multiplier(StatType type) const {
  const CharacterStatTemplateSO& origin = owner_.Template();
  // A negative multiplier means unset and falls back on the shared power multiplier; 0 is a real
  // value and stops the growth.
  const auto orPower = [&](float multiplier) {
    return multiplier >= 0 ? multiplier : std::max(origin.post30PowerGrowthMultiplier, 0.f);
  };
  switch (type) {
    case StatType::MaxHealth:
    case StatType::MaxMana:
      return std::max(origin.post30ResourceGrowthMultiplier, 0.f);
    case StatType::Attack:
      return orPower(origin.post30AttackGrowthMultiplier);
    case StatType::Intelligence:
      return orPower(origin.post30IntelligenceGrowthMultiplier);
    case StatType::Defense:
    case StatType::PhysicalResist:
    case StatType::MagicResist:
      return std::max(origin.post30DefenseGrowthMultiplier, 0.f);
    case StatType::AttackInterval:
    case StatType::AttackRange:
    case StatType::MoveRange:
      return 1;
    default:
      return std::max(origin.post30PercentGrowthMultiplier, 0.f);
  }
}
