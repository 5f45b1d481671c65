/*
 * Describes an attack that costs the caster its life, with the settings for the ram and for the
 * self-destruction kept apart. The two kinds of damage have separate types and source ids.
 */
#pragma once
#include <string>

#include "skills/modules/enemy/enemy_skill_module.h"

// Once a battle: rams the nearest opponent for a share of its maximum health, then the caster dies there.
struct EnemyMotorcycleChargeSkillModuleSO : ProjectileModuleSO, ISkillCastCondition {
  // Kept on the caster and not in the module, whose methods are const, so each caster has its own
  // charge.
  static inline const Name ChargeConsumedStateKey = "EnemyMotorcycleCharge.Consumed";
  static constexpr const char* DefaultSelfDestructSourceId = "EnemyMotorcycleCharge.SelfDestruct";

  EnemyMotorcycleChargeSkillModuleSO() {
    // Inherited members can't be set in the initializer list, so they get their new defaults here.
    projectileOriginOffset = {0.1f, 0.2f};
    projectileTargetOffset = {0, 0.12f};
  }

  float targetMaxHealthDamagePercent = 0.3f;
  DamageType damageType = DamageType::Magical;
  bool canCrit = false;
  DamageType selfDestructDamageType = DamageType::True;
  // A blank id falls back to the default one.
  std::string selfDestructSourceId = DefaultSelfDestructSourceId;

  bool CanUseSkill(BattleUnitRuntime& caster, const SkillResolvedData& data) const override;

  FIELDS_AFTER(ProjectileModuleSO, targetMaxHealthDamagePercent, damageType, canCrit, selfDestructDamageType,
               selfDestructSourceId)

 protected:
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;

 private:
  void Ram(SkillContext& context, const CharacterPtr& target) const;
  void SelfDestruct(const SkillContext& context, const BattleUnitRuntime& target) const;
};
