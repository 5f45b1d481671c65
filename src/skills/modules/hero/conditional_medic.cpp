/*
 * Decides at impact between healing an ally and striking an opponent, then sends a projectile for
 * each effect chosen. TryResolveTarget and Act use the same search for a patient, but Act searches
 * again because health may have changed since the cast was aimed. Heal and Strike run when their
 * projectiles arrive and write the outcome into the context.
 */
#include "skills/modules/hero/conditional_medic.h"

#include "battle/show/battle_show.h"
#include "engine/core/random.h"
#include "skills/skill_hits.h"
#include "skills/unit_choice.h"
#include "skills/volley.h"

BattleUnitList ConditionalMedicSkillModuleSO::EligibleAllies(const BattleUnitRuntime& caster) const {
  BattleUnitList allies = AlliesOf(caster, includeSelfWhenHealing);
  if (excludeSummonsWhenHealing)
    std::erase_if(allies, [](const BattleUnitPtr& ally) { return ally->isSummon; });
  return allies;
}

// Null when no eligible ally is below the threshold. Distance plays no part in this search.
BattleUnitPtr ConditionalMedicSkillModuleSO::FindLowestHealthAllyBelowThreshold(
    const BattleUnitRuntime& caster) const {
  return LowestAlly(BelowHealthRatio(EligibleAllies(caster), healThreshold), caster);
}

bool ConditionalMedicSkillModuleSO::TryResolveTarget(BattleUnitRuntime& caster, const SkillResolvedData&,
                                                     BattleUnitPtr& target, int& requiredRange) const {
  // Set even when no patient is found and the method returns false.
  requiredRange = caster.AttackRange();
  target = FindLowestHealthAllyBelowThreshold(caster);
  return target != nullptr;
}

bool ConditionalMedicSkillModuleSO::Act(SkillContext& context, const BattleUnitPtr& caster) const {
  BattleUnitPtr patient = FindLowestHealthAllyBelowThreshold(*caster);
  BattleUnitPtr enemy = SelectOpponent(*caster, caster->AttackRange());
  // Rolled before either target is dropped, since the result decides which of them stay.
  const bool isDual = context.dualCastTriggered = Random::Chance(Clamp01(context.dualCastChance));
  // A single cast with a patient only heals. A dual cast with nobody below the threshold heals the
  // weakest eligible ally anyway, so at a threshold of 0.5 an ally at 80% health can be chosen.
  if (patient && !isDual) enemy = nullptr;
  if (!patient && isDual) patient = LowestAlly(EligibleAllies(*caster), *caster);
  // Clamped to 1, so a dual cast can't strengthen either effect. At 0.6 the heal and the damage
  // are each 60%, even if only one of them finds a target.
  const float scale = isDual ? Clamp01(context.dualCastEffectMultiplier) : 1;

  Volley volley(context);
  if (patient)
    volley.Launch(patient->character, {healProjectileStyle, projectileOriginOffset, projectileTargetOffset},
                  [patient, scale](SkillContext& cast) { Heal(cast, patient->character, scale); });
  if (enemy)
    volley.Launch(enemy->character, {damageProjectileStyle, projectileOriginOffset, projectileTargetOffset},
                  [this, enemy, scale](SkillContext& cast) { Strike(cast, enemy->character, scale); });
  context.skipDefaultImpact = true;
  return patient || enemy;
}

void ConditionalMedicSkillModuleSO::Heal(SkillContext& context, const CharacterPtr& patient, float scale) {
  // Read before the healing, so the context reports how hurt the patient was: 30 of 100 health
  // gives 0.3, whatever is restored.
  const float healthRatio = HealthRatio(*patient);
  patient->ReceiveHealing(context.BuildHealingInfo(context.ComputeFinalHeal() * scale));
  context.healedPrimaryTarget = true;
  context.healedTargetHealthRatio = healthRatio;
  context.healedTarget = patient;
  context.SetRuntime(RuntimeKeyHealTarget, patient);
}

void ConditionalMedicSkillModuleSO::Strike(SkillContext& context, const CharacterPtr& enemy,
                                           float scale) const {
  BattleShow::PlayOptionalSfx(damageImpactSfxId);
  if (!enemy->IsAlive()) return;
  HitReport report;
  // The cast may have been aimed at an ally, so the context's target is changed to the opponent
  // struck.
  context.target = report.primaryTarget = enemy;
  report.Deal(enemy, BuildSkillHit(context, context.ComputeFinalDamage() * scale, DamageType::Magical,
                                   "ConditionalMedicSkill"));
  report.Publish(context, DamageType::Magical);
  context.SetRuntime(RuntimeKeyDamageTarget, enemy);
}
