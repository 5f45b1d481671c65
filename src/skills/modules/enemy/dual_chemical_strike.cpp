/*
 * Strikes the current target and one more opponent at once, without a projectile. Act orders the
 * candidates and passes at most two to StrikeChemically, which deals the hits, records them and
 * publishes one common report.
 */
#include "skills/modules/enemy/dual_chemical_strike.h"

#include "battle/show/skill_projectile_view.h"
#include "battle/units/character_base.h"
#include "skills/skill_hits.h"
#include "skills/skill_targets.h"
#include "skills/unit_choice.h"

bool EnemyDualChemicalStrikeSkillModuleSO::Act(SkillContext& context, const BattleUnitPtr& caster) const {
  const BattleUnitPtr primary = UnitOf(FindTarget(context));
  if (!primary) return false;
  // Keys are compared in order: of two opponents at distance 1 from the primary, the one nearer
  // the caster wins. Row offset and column only break remaining ties.
  BattleUnitList targets =
      SortedBy(Without(OpponentsOf(*caster), primary), [&](const BattleUnitRuntime& unit) {
        return std::tuple(GridDistance(*primary, unit), GridDistance(*caster, unit),
                          RowOffset(*primary, unit), SideOrderedColumn(*caster, unit));
      });
  targets.insert(targets.begin(), primary);
  StrikeChemically(context, Take(targets, 2), "EnemyDualChemicalStrike", RuntimeKeyHitTargets,
                   strikeImpactStyle);
  return true;
}

// The list must not be empty, because its first unit is read before the loop.
void StrikeChemically(SkillContext& context, const BattleUnitList& targets, Name fallbackSourceId,
                      Name hitTargetsKey, const SkillProjectileStyleSO* impactStyle) {
  HitReport report;
  report.primaryTarget = targets.front()->character;
  for (const BattleUnitPtr& unit : targets) {
    if (!unit->IsAlive()) continue;
    // A unit without a body gets no visual but is still hit.
    if (unit->body) SkillProjectileView::SpawnImpactVisual(impactStyle, unit->body->WorldPosition());
    report.Deal(unit->character,
                BuildSkillHit(context, context.ComputeFinalDamage(), DamageType::Magical, fallbackSourceId));
    AddToRuntimeList(context, hitTargetsKey, unit->character);
  }
  report.Publish(context, DamageType::Magical);
}
