/*
 * Turns a skill's level table into the numbers of a cast and the terms of an upgrade. ResolveLevel
 * takes the entry nearest to the requested level, or the definition's own fields when the table is
 * empty. TryGetUpgradeRequirement insists on the exact next entry instead. Both lookups read an
 * entry level below 1 as 1 and clamp the level asked for to the range from 1 to MaxSkillLevel.
 */
#include "characters/abilities/skill_definition.h"

#include <algorithm>
#include <cstdlib>

static int ClampLevel(int level) { return std::clamp(level, 1, SkillDefinitionSO::MaxSkillLevel); }

SkillResolvedData SkillDefinitionSO::ResolveLevel(int requestedLevel, bool useLevelManaCost,
                                                  float manualManaCost) const {
  if (requestedLevel <= 0) return {};

  // A level entry and the definition have the same field names.
  const auto resolve = [&](const auto& numbers, int level) {
    const auto atLeastZero = [](float value) { return std::max(value, 0.0f); };
    // Base damage, ratios and resist bonuses pass through unclamped and may be negative; costs,
    // times and the summon scale don't go below 0. The dodge percentage comes from the definition,
    // not from the entry.
    return SkillResolvedData{.skillLevel = level,
                             .manaCost = atLeastZero(useLevelManaCost ? numbers.manaCost : manualManaCost),
                             .windupTime = atLeastZero(numbers.windupTime),
                             .castTime = atLeastZero(numbers.castTime),
                             .recoverTime = atLeastZero(numbers.recoverTime),
                             .cooldown = atLeastZero(numbers.cooldown),
                             .baseDamage = numbers.baseDamage,
                             .attackRatio = numbers.attackRatio,
                             .intelligenceRatio = numbers.intelligenceRatio,
                             .ignoreDodgeRatePercent = std::clamp(ignoreDodgeRatePercent, 0.0f, 1.0f),
                             .summonHealthScale = atLeastZero(numbers.summonHealthScale),
                             .fortifyDuration = atLeastZero(numbers.fortifyDuration),
                             .fortifyPhysicalResistBonus = numbers.fortifyPhysicalResistBonus,
                             .fortifyMagicResistBonus = numbers.fortifyMagicResistBonus};
  };
  // The result reports the level of the entry found, not the requested one.
  if (const SkillLevelConfig* config = FindBestLevelConfig(requestedLevel))
    return resolve(*config, std::max(config->level, 1));
  return resolve(*this, ClampLevel(requestedLevel));
}

int SkillDefinitionSO::GetMaxAvailableLevel() const {
  int highest = 1;
  for (const SkillLevelConfig& config : levels) highest = std::max(highest, config.level);
  return ClampLevel(highest);
}

bool SkillDefinitionSO::TryGetUpgradeRequirement(int currentLevel, int& requiredCharacterLevel,
                                                 int& costGold) const {
  // Set first, so that a false return leaves 1 and 0 rather than the caller's old values.
  requiredCharacterLevel = 1;
  costGold = 0;
  currentLevel = std::clamp(currentLevel, 0, MaxSkillLevel);
  if (currentLevel >= GetMaxAvailableLevel()) return false;
  // With entries 1, 2 and 4, level 2 is below the maximum of 4, but there is no entry 3, so the
  // upgrade is refused.
  const SkillLevelConfig* next = FindExactLevelConfig(currentLevel + 1);
  if (!next) return false;
  requiredCharacterLevel = std::max(next->requiredCharacterLevel, 1);
  costGold = std::max(next->upgradeCostGold, 0);
  return true;
}

// The nearest level; the higher one on a tie.
const SkillLevelConfig* SkillDefinitionSO::FindBestLevelConfig(int level) const {
  const auto distance = [&](const SkillLevelConfig& config) {
    return std::abs(std::max(config.level, 1) - ClampLevel(level));
  };
  const SkillLevelConfig* best = nullptr;
  for (const SkillLevelConfig& config : levels) {
    const bool isNearer = !best || distance(config) < distance(*best);
    // For level 3 with entries 1 and 5, both are 2 away and 5 wins; for level 2, entry 1 is nearer
    // and wins.
    if (isNearer || (distance(config) == distance(*best) && std::max(config.level, 1) > best->level))
      best = &config;
  }
  return best;
}

const SkillLevelConfig* SkillDefinitionSO::FindExactLevelConfig(int level) const {
  for (const SkillLevelConfig& config : levels)
    if (std::max(config.level, 1) == ClampLevel(level)) return &config;
  return nullptr;
}
