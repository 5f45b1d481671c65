#pragma once
#include "characters/abilities/skill_runtime_keys.h"
#include "skills/modules/impact_module.h"
#include "skills/skill_summons.h"

// Summons drones up to the caster's living limit. Their attack comes from the caster's intelligence; the
// caster's traits and the charm sets of its whole side strengthen them.
struct SummonDroneSkillModuleSO : TargetingModuleSO, SummonDroneKeys {
  const CharacterStatTemplateSO* summonTemplate = nullptr;
  int baseSummonCount = 1;
  float attackFromIntelligenceRatio = 1, baseHealthScale = 1;  // used when the skill's level gives none
  DamageType summonAttackDamageType = DamageType::Magical;
  float basePhysicalResistBonus = 0, baseMagicResistBonus = 0;

  FIELDS(summonTemplate, baseSummonCount, attackFromIntelligenceRatio, baseHealthScale,
         summonAttackDamageType, basePhysicalResistBonus, baseMagicResistBonus)

 protected:
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;

 private:
  int CountToSpawn(const SkillContext& context, const BattleUnitRuntime& caster) const;
  SummonStats ResolveStats(const SkillContext& context, const BattleUnitRuntime& caster) const;
};
