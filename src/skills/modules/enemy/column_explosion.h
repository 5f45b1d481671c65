#pragma once
#include <string>

#include "skills/modules/enemy/enemy_skill_module.h"

// One projectile at the nearest opponent. The column is fixed at the launch; all opponents that stand in it
// at the landing are hit.
struct EnemyColumnExplosionSkillModuleSO : ProjectileModuleSO {
  static inline const Name RuntimeKeyHitTargets = "EnemyColumnExplosion.HitTargets";

  EnemyColumnExplosionSkillModuleSO() { projectileTargetOffset = {0, 0.16f}; }

  float columnDamageMultiplier = 1;
  DamageType damageType = DamageType::Physical;
  std::string explosionSfxId = "sfx_skill_p005_explosion";

  FIELDS_AFTER(ProjectileModuleSO, columnDamageMultiplier, damageType, explosionSfxId)

 protected:
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;

 private:
  void ShowExplosion(int column) const;
  void HitColumn(SkillContext& context, const BattleUnitRuntime& caster, const CharacterPtr& primary,
                 int column) const;
};
