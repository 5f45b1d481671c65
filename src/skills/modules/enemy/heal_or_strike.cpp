/*
 * Settles each cast at the impact by trying to heal and, when Heal finds no patients, striking.
 * The two helpers in the base fill the context for their own outcome and return whether they had a
 * target, which lets the derived modules chain them. The medic looks at the allies' health first;
 * the boss command summons before either.
 */
#include "skills/modules/enemy/heal_or_strike.h"

#include <algorithm>

#include "skills/modules/enemy/dual_chemical_strike.h"
#include "skills/skill_hits.h"
#include "skills/skill_summons.h"
#include "skills/skill_targets.h"
#include "skills/unit_choice.h"

int EnemyHealOrStrikeModuleSO::RangeTo(const BattleUnitRuntime& caster, const BattleUnitRuntime&) const {
  return caster.AttackRange();
}

bool EnemyHealOrStrikeModuleSO::Heal(SkillContext& context, const BattleUnitList& patients,
                                     Name healTargetsKey) {
  // Leaves before changing the context, so a Strike that follows still sees the cast's original
  // target.
  if (patients.empty()) return false;
  context.healedPrimaryTarget = true;
  context.healedTarget = patients.front()->character;
  // Must be read before the loop below, since it records the health the first patient had before
  // the healing.
  context.healedTargetHealthRatio = HealthRatio(*context.healedTarget);
  // The cast's target becomes the caster even when the patients are others; those are found under
  // healedTarget and the key.
  context.target = context.caster;
  const HealingInfo heal = context.BuildHealingInfo(context.ComputeFinalHeal());
  for (const BattleUnitPtr& unit : patients) {
    unit->character->ReceiveHealing(heal);
    AddToRuntimeList(context, healTargetsKey, unit->character);
  }
  return true;
}

// The primary target, then the opponents nearest to it.
bool EnemyHealOrStrikeModuleSO::Strike(SkillContext& context, const BattleUnitRuntime& caster, int count,
                                       Name fallbackSourceId, Name damageTargetsKey) const {
  // Set before the search for a target, so it holds even when Strike returns false.
  context.skipDefaultImpact = true;
  BattleUnitPtr primary = UnitOf(context.target);
  // The cast's target may be missing, dead or on the caster's side; then an opponent within attack
  // range takes its place.
  if (!primary || !primary->IsAlive() || primary->side == caster.side)
    primary = SelectOpponent(caster, caster.AttackRange());
  if (!primary) return false;
  BattleUnitList targets =
      SortedBy(Without(OpponentsOf(caster), primary), [&](const BattleUnitRuntime& unit) {
        // Nearness to the primary decides, and nearness to the caster breaks ties: pairs (1,3),
        // (2,1), (1,2) are struck in the order (1,2), (1,3), (2,1).
        return std::pair(GridDistance(*primary, unit), GridDistance(caster, unit));
      });
  targets.insert(targets.begin(), primary);
  // The primary counts towards the limit: a count of 3 means it and two others.
  StrikeChemically(context, Take(targets, std::max(count, 1)), fallbackSourceId, damageTargetsKey,
                   strikeImpactStyle);
  return true;
}

bool EnemyDualTargetConditionalMedicSkillModuleSO::Act(SkillContext& context,
                                                       const BattleUnitPtr& caster) const {
  // The whole side is sorted, not just the wounded. With a threshold of 0.7, a targetCount of 2
  // and allies at 0.5, 0.9 and 1, one ally below it is enough for two to be healed.
  const BattleUnitList allies = WeakestFirst(AlliesOf(*caster, includeSelfWhenHealing), *caster);
  const bool anyWounded = !BelowHealthRatio(allies, healThreshold).empty();
  if (anyWounded && Heal(context, Take(allies, targetCount), RuntimeKeyHealTargets)) return true;
  // The cap of two applies to the strike alone: a targetCount of 5 heals up to five but strikes at
  // most two.
  return Strike(context, *caster, std::min(targetCount, 2), "EnemyDualTargetConditionalMedic",
                RuntimeKeyDamageTargets);
}

bool EnemyDungeonBossCommandSkillModuleSO::Act(SkillContext& context, const BattleUnitPtr& caster) const {
  const int spawned = SummonMinions(caster);
  context.SetRuntime(RuntimeKeySpawnedCount, spawned);
  const BattleUnitList wounded =
      WeakestFirst(BelowHealthRatio(AlliesOf(*caster, includeSelfWhenHealing), healThreshold), *caster);
  // The order matters, as each step runs only if the one before returned false. The last term lets
  // a cast that only summoned return true.
  return Heal(context, Take(wounded, healTargetCount), RuntimeKeyHealTargets) ||
         Strike(context, *caster, damageTargetCount, "EnemyDungeonBossCommand", RuntimeKeyDamageTargets) ||
         spawned > 0;
}

int EnemyDungeonBossCommandSkillModuleSO::SummonMinions(const BattleUnitPtr& caster) const {
  // The limit is checked once, before the loop, and not for each minion: with a limit of 6 and a
  // base count of 2, six living summons can become eight.
  if (!summonTemplate || CountLivingSummonsOf(*caster) > std::max(maxLivingSummonCountForSpawn, 0)) return 0;
  const float intelligence = caster->character->Stats().intelligence.GetValue();
  // A negative ratio gives an attack of 0, and the health scale never falls below 0.1.
  const SummonStats stats{.attack = intelligence * std::max(summonAttackFromIntelligenceRatio, 0.0f),
                          .healthScale = std::max(summonHealthScale, 0.1f),
                          .attackDamageType = summonAttackDamageType,
                          .physicalResistBonus = summonPhysicalResistBonus,
                          .magicResistBonus = summonMagicResistBonus,
                          .bonusSourcePrefix = "DungeonBossSummon"};
  int spawned = 0;
  for (int i = 0; i < std::max(baseSummonCount, 1); ++i)
    if (AddSummon(CreateSummon(*summonTemplate, caster->character, stats), caster)) ++spawned;
  return spawned;
}
