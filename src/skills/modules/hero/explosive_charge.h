#pragma once
#include <string>
#include <vector>

#include "characters/abilities/skill_runtime_keys.h"
#include "skills/modules/impact_module.h"

// A charge thrown at the nearest opponent that explodes in a cross. The damage follows a target that moves
// during the flight; the flashes stay at the cell aimed at.
struct ExplosiveChargeSkillModuleSO : ProjectileModuleSO, ExplosiveChargeKeys {
  ExplosiveChargeSkillModuleSO() {
    projectileOriginOffset = {0.1f, 0.22f};
    projectileTargetOffset = {0, 0.14f};
  }
  int baseCrossRange = 1;  // the length of an arm, in cells
  float centerDamageMultiplier = 1, splashDamageMultiplier = 0.7f;
  DamageType damageType = DamageType::Physical;
  std::string explosionSfxId = "sfx_skill_p005_explosion";

  FIELDS_AFTER(ProjectileModuleSO, baseCrossRange, centerDamageMultiplier, splashDamageMultiplier, damageType,
               explosionSfxId)

 protected:
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;

 private:
  std::vector<Vec2Int> BuildExplosionCells(const SkillContext& context, Vec2Int center) const;
  float DamageMultiplier(const SkillContext& context, bool isCenter) const;
  void SpawnExplosionVisuals(const SkillContext& context, Vec2Int center) const;
  void ApplyExplosion(SkillContext& context, const BattleUnitRuntime& caster,
                      const BattleUnitRuntime& primary) const;
};
