#pragma once
#include "characters/character_template.h"
#include "skills/modules/enemy/enemy_skill_module.h"

// The base of modules that cast in place, and at the impact either heal allies or strike opponents.
struct EnemyHealOrStrikeModuleSO : TargetingModuleSO {
  float healThreshold = 0.7f;
  bool includeSelfWhenHealing = true;
  const SkillProjectileStyleSO* strikeImpactStyle = nullptr;  // only its impact is shown

  FIELDS(healThreshold, includeSelfWhenHealing, strikeImpactStyle)

 protected:
  int RangeTo(const BattleUnitRuntime& caster, const BattleUnitRuntime&) const override;
  // Both return false when there is no target.
  static bool Heal(SkillContext& context, const BattleUnitList& patients, Name healTargetsKey);
  bool Strike(SkillContext& context, const BattleUnitRuntime& caster, int count, Name fallbackSourceId,
              Name damageTargetsKey) const;
};

// While an ally is below the threshold it heals the weakest ones, wounded or not; else it strikes up to two.
struct EnemyDualTargetConditionalMedicSkillModuleSO : EnemyHealOrStrikeModuleSO {
  static inline const Name RuntimeKeyHealTargets = "EnemyDualTargetConditionalMedic.HealTargets";
  static inline const Name RuntimeKeyDamageTargets = "EnemyDualTargetConditionalMedic.DamageTargets";

  int targetCount = 2;

  FIELDS_AFTER(EnemyHealOrStrikeModuleSO, targetCount)

 protected:
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;
};

// Summons minions, then heals the allies below the threshold or, without any, strikes.
struct EnemyDungeonBossCommandSkillModuleSO : EnemyHealOrStrikeModuleSO {
  static inline const Name RuntimeKeySpawnedCount = "EnemyDungeonBossCommand.SpawnedCount";  // int
  static inline const Name RuntimeKeyHealTargets = "EnemyDungeonBossCommand.HealTargets";
  static inline const Name RuntimeKeyDamageTargets = "EnemyDungeonBossCommand.DamageTargets";

  EnemyDungeonBossCommandSkillModuleSO() { healThreshold = 0.5f; }

  const CharacterStatTemplateSO* summonTemplate = nullptr;
  int baseSummonCount = 2;
  int maxLivingSummonCountForSpawn = 6;  // with exactly this many alive it still summons
  float summonAttackFromIntelligenceRatio = 1;
  float summonHealthScale = 1.2f;
  DamageType summonAttackDamageType = DamageType::Physical;
  float summonPhysicalResistBonus = 6, summonMagicResistBonus = 4;
  int healTargetCount = 2, damageTargetCount = 3;

  FIELDS_AFTER(EnemyHealOrStrikeModuleSO, summonTemplate, baseSummonCount, maxLivingSummonCountForSpawn,
               summonAttackFromIntelligenceRatio, summonHealthScale, summonAttackDamageType,
               summonPhysicalResistBonus, summonMagicResistBonus, healTargetCount, damageTargetCount)

 protected:
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;

 private:
  int SummonMinions(const BattleUnitPtr& caster) const;  // how many were added
};
