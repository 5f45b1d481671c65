/*
 * Heals allies with projectiles, choosing the patients again at the impact because health may have
 * changed since the aiming. AlliesBelow is the common filter behind the cast condition, the aiming
 * and the choice at impact. The single heal works out its amount on landing, while the multiple
 * one fixes it before the first launch.
 */
#include "skills/modules/enemy/heal_ally.h"

#include <algorithm>

#include "skills/skill_hits.h"
#include "skills/skill_targets.h"
#include "skills/unit_choice.h"

// Uses the same threshold as ChooseTarget, so a usable skill has somebody to aim at.
bool EnemyHealerModuleSO::CanUseSkill(BattleUnitRuntime& caster, const SkillResolvedData&) const {
  return !AlliesBelow(caster, healThreshold).empty();
}

int EnemyHealerModuleSO::RangeTo(const BattleUnitRuntime& caster, const BattleUnitRuntime&) const {
  return caster.AttackRange();
}

BattleUnitList EnemyHealerModuleSO::AlliesBelow(const BattleUnitRuntime& caster, float healthRatio) const {
  return BelowHealthRatio(AlliesOf(caster, includeSelfWhenHealing), healthRatio);
}

// One ally.

BattleUnitPtr EnemyHealAllySkillModuleSO::ChooseTarget(const BattleUnitPtr& caster) const {
  return LowestAlly(AlliesBelow(*caster, healThreshold), *caster);
}

// When all have risen above the threshold since the wind-up: the cast's target, else any hurt ally.
BattleUnitPtr EnemyHealAllySkillModuleSO::PatientAtImpact(const SkillContext& context,
                                                          const BattleUnitPtr& caster) const {
  if (const BattleUnitPtr weakest = ChooseTarget(caster)) return weakest;
  // A ratio of 1 takes in anyone who has lost health. With a threshold of 0.7 and allies at 0.8
  // and 0.9, nobody is below it, so the aimed-at ally is healed if it is one of these two, else
  // the one LowestAlly picks.
  const BattleUnitList hurt = AlliesBelow(*caster, 1);
  const BattleUnitPtr aimedAt = UnitOf(context.target);
  return std::ranges::count(hurt, aimedAt) > 0 ? aimedAt : LowestAlly(hurt, *caster);
}

bool EnemyHealAllySkillModuleSO::Act(SkillContext& context, const BattleUnitPtr& caster) const {
  const BattleUnitPtr unit = PatientAtImpact(context, caster);
  // With nobody hurt any more, the cast sends no projectile yet still returns true.
  if (!unit) return true;
  Volley(context).Launch(unit->character, Shot(0), [patient = unit->character](SkillContext& cast) {
    // Computed inside the callback, so changes to the caster's healing during the flight count.
    patient->ReceiveHealing(cast.BuildHealingInfo(cast.ComputeFinalHeal()));
    cast.healedPrimaryTarget = true;
    cast.target = cast.healedTarget = patient;
    cast.SetRuntime(RuntimeKeyHealTarget, patient);
  });
  return true;
}

// Several allies.

BattleUnitList EnemyDualHealAllySkillModuleSO::Patients(const BattleUnitRuntime& caster) const {
  // A targetCount of 0 or less still heals one patient.
  return Take(WeakestFirst(AlliesBelow(caster, healThreshold), caster), std::max(targetCount, 1));
}

BattleUnitPtr EnemyDualHealAllySkillModuleSO::ChooseTarget(const BattleUnitPtr& caster) const {
  return FirstOrNull(Patients(*caster));
}

bool EnemyDualHealAllySkillModuleSO::Act(SkillContext& context, const BattleUnitPtr& caster) const {
  const CharacterList patients = CharactersOf(Patients(*caster));
  // Built once, so every patient receives the same healing however late its projectile lands.
  const HealingInfo heal = context.BuildHealingInfo(context.ComputeFinalHeal());
  Volley volley(context);
  for (size_t i = 0; i < patients.size(); ++i)
    volley.Launch(patients[i], Shot(StaggeredDelay(i, projectileLaunchDelayStep)),
                  [patient = patients[i], heal](SkillContext& cast) {
                    patient->ReceiveHealing(heal);
                    AddToRuntimeList(cast, RuntimeKeyHealTargets, patient);
                    cast.healedPrimaryTarget = true;
                    // The first landing decides the reported patient and later ones keep it: if A
                    // lands before B, target and healedTarget stay A, while the runtime list holds
                    // both.
                    if (!cast.healedTarget) cast.healedTarget = patient;
                    cast.target = cast.healedTarget;
                  });
  return true;
}
