#pragma once
#include <string>
#include <vector>

#include "characters/abilities/skill_module.h"
#include "engine/data/definitions.h"

// A skill's numbers at one level.
struct SkillLevelConfig {
  int level = 1;
  // Requirements to upgrade from the previous level.
  int requiredCharacterLevel = 1;
  float manaCost = 0;
  int upgradeCostGold = 0;
  float windupTime = 0.5f;
  float castTime = 0.2f;
  float recoverTime = 0.5f;
  float cooldown = 5;
  float baseDamage = 10;
  float attackRatio = 1;
  float intelligenceRatio = 0;
  float summonHealthScale = 1;
  float fortifyDuration = 0;
  float fortifyPhysicalResistBonus = 0;
  float fortifyMagicResistBonus = 0;

  FIELDS(level, requiredCharacterLevel, manaCost, upgradeCostGold, windupTime, castTime, recoverTime,
         cooldown, baseDamage, attackRatio, intelligenceRatio, summonHealthScale, fortifyDuration,
         fortifyPhysicalResistBonus, fortifyMagicResistBonus)
};

// A primary skill: its texts, its numbers, and the modules that implement it.
struct SkillDefinitionSO : Definition {
  static constexpr int MaxSkillLevel = 10;

  std::string skillId = "Skill_Default";
  std::string skillName = "Skill";
  std::string castSfxId;
  std::string descriptionTemplate =
      "{skillName}\n消耗能量{manaCost}，冷却时间{cooldown}s。\n"
      "造成相当于{attackRatioPct}攻击力与{intelligenceRatioPct}学识的效果。";
  float manaCost = 0;
  float windupTime = 0.5f;
  float castTime = 0.2f;  // for descriptions only; the cast doesn't wait for it
  float recoverTime = 0.5f;
  float cooldown = 5;
  float baseDamage = 10;
  float attackRatio = 1;
  float intelligenceRatio = 0;
  float ignoreDodgeRatePercent = 0.8f;  // the same at every level
  float summonHealthScale = 1;
  float fortifyDuration = 0;
  float fortifyPhysicalResistBonus = 0;
  float fortifyMagicResistBonus = 0;
  std::vector<SkillLevelConfig> levels;
  std::vector<const SkillModuleSO*> modules;  // in call order; entries may be null

  // The nearest level of the table; all zero for a level below 1.
  SkillResolvedData ResolveLevel(int requestedLevel, bool useLevelManaCost, float manualManaCost) const;
  int GetMaxAvailableLevel() const;
  // What the next level needs; a gap in the table blocks it.
  bool TryGetUpgradeRequirement(int currentLevel, int& requiredCharacterLevel, int& costGold) const;

  FIELDS(skillId, skillName, castSfxId, descriptionTemplate, manaCost, windupTime, castTime, recoverTime,
         cooldown, baseDamage, attackRatio, intelligenceRatio, ignoreDodgeRatePercent, summonHealthScale,
         fortifyDuration, fortifyPhysicalResistBonus, fortifyMagicResistBonus, levels, modules)

 private:
  const SkillLevelConfig* FindBestLevelConfig(int level) const;
  const SkillLevelConfig* FindExactLevelConfig(int level) const;
};
