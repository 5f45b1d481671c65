/*
 * Aims and fires by the same ordering of opponents, farthest first. Act sorts again at the impact
 * instead of using the aimed target, so units that moved since the aiming may change who is hit.
 * The poison is worked out once, before the launches, and every spear carries a copy of it.
 */
#include "skills/modules/enemy/farthest_dual_chemical_spear.h"

#include "skills/skill_hits.h"
#include "skills/timed_effects.h"
#include "skills/unit_choice.h"

static BattleUnitList FarthestOpponentsFirst(const BattleUnitRuntime& caster) {
  return SortedBy(OpponentsOf(caster), [&](const BattleUnitRuntime& unit) {
    // Keys compare in turn, and negated ones put larger values first: distance 4 comes before 3,
    // equal distances go to the larger column offset, and the last key settles what is still tied.
    return std::tuple(-GridDistance(caster, unit), -ColumnOffset(caster, unit),
                      SideOrderedColumn(caster, unit));
  });
}

BattleUnitPtr EnemyFarthestDualChemicalSpearSkillModuleSO::ChooseTarget(const BattleUnitPtr& caster) const {
  return FirstOrNull(FarthestOpponentsFirst(*caster));
}

bool EnemyFarthestDualChemicalSpearSkillModuleSO::Act(SkillContext& context,
                                                      const BattleUnitPtr& caster) const {
  const CharacterList targets = CharactersOf(LimitTargets(FarthestOpponentsFirst(*caster)));
  if (targets.empty()) return false;
  // The skill's final damage is used as a rate per second, not as a total to be spread over the
  // duration.
  const DamageOverTime poison{.damagePerSecond = context.ComputeFinalDamage(),
                              .durationSeconds = durationSeconds,
                              .tickIntervalSeconds = tickIntervalSeconds,
                              .type = damageType,
                              .sourceId = SkillSourceId(context, "EnemyFarthestDualChemicalSpear")};
  for (size_t i = 0; i < targets.size(); ++i) {
    const CharacterPtr target = targets[i];
    // Targets are listed at the launch, so the list doesn't show which spears have landed.
    AddToRuntimeList(context, RuntimeKeyHitTargets, target);
    LaunchOrApply(context, target, ShotNumber(i),
                  [target, poison](SkillContext& cast) { ApplyDamageOverTime(cast, target, poison); });
  }
  context.target = context.damagedTarget = targets.front();
  context.damageType = damageType;
  context.damagedPrimaryTarget = false;
  return true;
}
