#pragma once
#include <string>

#include "skills/modules/enemy/enemy_skill_module.h"

// The base of modules that raise attack speed for a while. The buffs of successive casts add up.
struct EnemyHasteModuleSO : TargetingModuleSO {
  float baseDuration = 3;
  float attackSpeedMultiplierBonus = 0;
  std::string buffPopupText;

  FIELDS(baseDuration, attackSpeedMultiplierBonus, buffPopupText)

 protected:
  void Haste(CharacterRuntime& character, std::string sourceId, float minimumSeconds) const;
  // The caster, then its nearest allies, `count` units in all. Returns them.
  CharacterList HasteGroup(SkillContext& context, const BattleUnitPtr& caster, int count,
                           float minimumSeconds) const;
};

// Speeds up the caster.
struct EnemyAttackSpeedBuffSkillModuleSO : EnemyHasteModuleSO {
  EnemyAttackSpeedBuffSkillModuleSO() {
    baseDuration = 5;
    attackSpeedMultiplierBonus = 0.8f;
  }

 protected:
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;
};

// Speeds up the caster and its nearest allies.
struct EnemyMultiTargetAttackSpeedBuffSkillModuleSO : EnemyHasteModuleSO {
  static inline const Name RuntimeKeyBuffedTargets = "EnemyMultiTargetAttackSpeedBuff.Targets";

  EnemyMultiTargetAttackSpeedBuffSkillModuleSO() { attackSpeedMultiplierBonus = 0.6f; }

  int targetCount = 2;  // with the caster

  FIELDS_AFTER(EnemyHasteModuleSO, targetCount)

 protected:
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;
};
