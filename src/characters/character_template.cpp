/*
 * Works out the experience a level needs, a primary skill's values at a level, and a template's
 * base value for a stat type.
 */
#include "characters/character_template.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "characters/character_stats.h"
#include "engine/core/text.h"

int ExperienceCurveSO::GetExpToNextLevel(int level) const {
  level = std::max(level, 1);
  if (maxLevel >= 1 && level >= maxLevel) return std::numeric_limits<int>::max();
  int needed;
  // With the defaults, level 10 needs 400 + 20 * 9 = 580 and level 11 starts the next band at
  // 1000.
  if (level <= earlyEndLevel)
    needed = ToInt(earlyBase + double(earlySlope) * (level - 1));
  else if (level <= midEndLevel)
    needed = ToInt(midBase + double(midSlope) * (level - earlyEndLevel - 1));
  else
    needed = RoundToInt(float(lateBase) * std::pow(lateRate, float(level - midEndLevel - 1)));
  return std::max(needed, 1);
}

SkillResolvedData PrimarySkillConfig::Resolve(int skillLevel) const {
  if (!definition) return {};
  return definition->ResolveLevel(skillLevel, useSkillLevelManaCost, manaCost);
}

float CharacterStatTemplateSO::GetBaseValue(StatType type) const {
  // Built only to borrow GetStat's mapping from type to stat.
  const CharacterStats fresh(*this);
  const CharacterStat* stat = fresh.GetStat(type);
  return stat ? stat->baseValue : 0;
}
