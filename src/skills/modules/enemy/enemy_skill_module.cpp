/*
 * Sends one projectile to each chosen target and gathers the results in one report. A derived
 * module gets its list from VolleyTargets, or trims its own with LimitTargets, and hands it to
 * FireVolley with a finished hit. The landing callbacks share the report, so the hits of one cast
 * add up in one place.
 */
#include "skills/modules/enemy/enemy_skill_module.h"

#include <algorithm>

#include "skills/skill_hits.h"
#include "skills/skill_targets.h"
#include "skills/unit_choice.h"

BattleUnitList EnemyVolleyModuleSO::LimitTargets(BattleUnitList units) const {
  // A targetCount of 0 or less still leaves one target.
  return Take(std::move(units), std::max(targetCount, 1));
}

bool EnemyVolleyModuleSO::FireVolley(SkillContext& context, const BattleUnitList& targets,
                                     const DamageInfo& hit, Name hitTargetsKey,
                                     const EffectiveHit& onEffectiveHit) const {
  if (targets.empty()) return false;
  const auto report = std::make_shared<HitReport>();
  report->primaryTarget = targets[0]->character;
  const auto publish = [report, type = hit.type](SkillContext& cast) { report->Publish(cast, type); };

  AddToRuntimeList(context, hitTargetsKey);
  Volley volley(context, publish);
  for (size_t i = 0; i < targets.size(); ++i) {
    const CharacterPtr target = targets[i]->character;
    // The callback may run after this function has returned, so it copies what it uses, even the
    // handler passed by reference; the report is shared through its pointer.
    volley.Launch(target, ShotNumber(i), [=](SkillContext& cast) {
      // A target killed while the projectile was in flight is neither hit nor listed.
      if (!target->IsAlive()) return;
      const DamageResult result = report->Deal(target, hit);
      if (!IsEffectiveHit(result)) return;
      onEffectiveHit(cast, target, result);
      AddToRuntimeList(cast, hitTargetsKey, target);
    });
  }
  publish(context);
  return true;
}

BattleUnitPtr EnemyNearestVolleyModuleSO::ChooseTarget(const BattleUnitPtr& caster) const {
  return SelectOpponent(*caster, std::max(effectiveTargetRange, 1),
                        caster->character->GetPrimarySkillTargetPolicy());
}

BattleUnitList EnemyNearestVolleyModuleSO::VolleyTargets(const SkillContext& context,
                                                         const BattleUnitRuntime& caster) const {
  const BattleUnitPtr primary = UnitOf(context.target);
  // The primary is taken out before sorting and put back in front, so it can't be hit twice. With
  // a targetCount of 2 and others A and B by nearness, a living primary P gives P, A; a dead one
  // gives A, B.
  BattleUnitList targets = NearestFirst(Without(OpponentsOf(caster), primary), caster);
  if (primary && primary->IsAlive()) targets.insert(targets.begin(), primary);
  return LimitTargets(std::move(targets));
}
