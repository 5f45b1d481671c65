#pragma once
#include <string>

#include "skills/modules/impact_module.h"

// Heals the weakest ally below the threshold, else strikes an opponent; a dual cast does both, weaker. The
// choice is made at the impact step, whatever the cast was aimed at.
struct ConditionalMedicSkillModuleSO : ImpactModuleSO, ISkillBattleTargetResolver {
  static inline const Name RuntimeKeyHealTarget = "ConditionalMedic_HealTarget";      // a CharacterPtr
  static inline const Name RuntimeKeyDamageTarget = "ConditionalMedic_DamageTarget";  // a CharacterPtr

  float healThreshold = 0.5f;
  bool includeSelfWhenHealing = true, excludeSummonsWhenHealing = true;
  const SkillProjectileStyleSO* healProjectileStyle = nullptr;
  const SkillProjectileStyleSO* damageProjectileStyle = nullptr;
  Vec2 projectileOriginOffset{0.15f, 0.18f}, projectileTargetOffset{0, 0.18f};
  std::string damageImpactSfxId = "sfx_skill_p001_impact";

  // False when no ally needs healing, which leaves the choice to ordinary targeting.
  bool TryResolveTarget(BattleUnitRuntime& caster, const SkillResolvedData& data, BattleUnitPtr& target,
                        int& requiredRange) const override;

  FIELDS(healThreshold, includeSelfWhenHealing, excludeSummonsWhenHealing, healProjectileStyle,
         damageProjectileStyle, projectileOriginOffset, projectileTargetOffset, damageImpactSfxId)

 protected:
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;

 private:
  BattleUnitList EligibleAllies(const BattleUnitRuntime& caster) const;
  BattleUnitPtr FindLowestHealthAllyBelowThreshold(const BattleUnitRuntime& caster) const;
  static void Heal(SkillContext& context, const CharacterPtr& patient, float scale);
  void Strike(SkillContext& context, const CharacterPtr& enemy, float scale) const;
};
