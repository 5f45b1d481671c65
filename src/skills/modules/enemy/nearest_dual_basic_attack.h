#pragma once
#include "characters/abilities/skill_module.h"
#include "characters/abilities/skill_projectile_style.h"

// Passive: each ranged basic attack also hits the nearest other opponent.
struct EnemyNearestDualBasicAttackSkillModuleSO : SkillModuleSO,
                                                  ISkillCastCondition,
                                                  ISkillBasicAttackListener {
  float secondaryDamageMultiplier = 1;
  bool requireRangedShot = true;
  const SkillProjectileStyleSO* secondaryShotStyle = nullptr;  // shown in place of the second tracer

  bool CanUseSkill(BattleUnitRuntime&, const SkillResolvedData&) const override { return false; }
  void OnBeforeBasicAttack(CharacterRuntime&, const SkillResolvedData&,
                           BasicAttackTraitContext& attack) const override;

  FIELDS(secondaryDamageMultiplier, requireRangedShot, secondaryShotStyle)
};
