/*
 * Summons drones for the caster up to a limit on living summons. Act resolves the stats once, so
 * all drones of a cast share them, then creates each drone, gives it the on-hit effects from the
 * cast's store and adds it to the battle. Stats combine the level's values, the module's defaults,
 * the cast's store and the charms of the whole team.
 */
#include "skills/modules/hero/summon_drone.h"

#include <algorithm>

#include "battle/battle_manager.h"
#include "items/equipment/charm.h"

static CharacterCharmSummonBonuses ResolveTeamCharmSummonBonuses(const BattleUnitRuntime& caster) {
  CharacterCharmSummonBonuses sum;
  for (const BattleUnitPtr& ally : BattleManager::Require().GetAlliedUnits(caster.side))
    if (!ally->isSummon)
      sum.Add(CharacterCharmService::GetCumulativeSummonBonuses(ally->character->EquippedCharms()));
  return sum;
}

bool SummonDroneSkillModuleSO::Act(SkillContext& context, const BattleUnitPtr& caster) const {
  if (!summonTemplate) return false;
  const SummonStats stats = ResolveStats(context, *caster);
  int spawned = 0;
  for (int left = CountToSpawn(context, *caster); left > 0; --left) {
    const CharacterPtr drone = CreateSummon(*summonTemplate, context.caster, stats);
    drone->ConfigureSummonOnHitEffects(StoredOr(context, RuntimeKeyHitDodgeDebuffPercent, 0.0f),
                                       StoredOr(context, RuntimeKeyHitDodgeDebuffDuration, 0.0f),
                                       StoredOr(context, RuntimeKeyOwnerManaRestoreOnHit, 0.0f));
    // Only drones that were really added are counted. The cast succeeds even with a count of 0,
    // for example when the limit is already reached.
    if (AddSummon(drone, caster)) ++spawned;
  }
  context.target = context.caster;
  context.SetRuntime(RuntimeKeySpawnedCount, spawned);
  return true;
}

int SummonDroneSkillModuleSO::CountToSpawn(const SkillContext& context,
                                           const BattleUnitRuntime& caster) const {
  const int count = std::max(StoredOr(context, RuntimeKeySummonCount, baseSummonCount), 1);
  // The limit is never below the count, and equals it when none is stored.
  const int limit = std::max(StoredOr(context, RuntimeKeyMaxLivingSummonCount, count), count);
  // With a count of 2, a limit of 3 and 2 living summons, one drone is spawned; with 4 living, the
  // negative difference becomes 0.
  return std::clamp(limit - CountLivingSummonsOf(caster), 0, count);
}

SummonStats SummonDroneSkillModuleSO::ResolveStats(const SkillContext& context,
                                                   const BattleUnitRuntime& caster) const {
  const auto added = [&](Name key) { return StoredOr(context, key, 0.0f); };
  const CharacterCharmSummonBonuses charms = ResolveTeamCharmSummonBonuses(caster);
  const float attackFactor = std::max(StoredOr(context, RuntimeKeyAttackScaleMultiplier, 1.0f), 0.0f);
  // The stored bonus is added before the multiplier, and the charms multiply last: (1 + 0.2) * 1.5
  // * (1 + 0.1) gives 1.98. With a ratio of 0.5 and 100 intelligence, the attack is 99.
  const float attackScale = std::max((1 + added(RuntimeKeyAttackScaleAdd)) * attackFactor, 0.0f) *
                            (1 + std::max(charms.attackPercentBonus, 0.0f));
  const float attackRatio =
      context.intelligenceRatio > 0 ? context.intelligenceRatio : attackFromIntelligenceRatio;
  const float healthScale = context.summonHealthScale > 0 ? context.summonHealthScale : baseHealthScale;
  // The health scale stays at 0.1 or more and negative charm health is ignored, while the
  // resistance bonuses are plain sums that may fall below zero.
  return {
      .attack = attackScale * std::max(attackRatio, 0.0f) * context.caster->Stats().intelligence.GetValue(),
      .healthScale = std::max(healthScale * (1 + added(RuntimeKeyHealthScaleAdd)), 0.1f),
      .healthBonus = std::max(charms.maxHealthFlatBonus, 0.0f),
      .attackDamageType = summonAttackDamageType,
      .physicalResistBonus =
          basePhysicalResistBonus + added(RuntimeKeyPhysicalResistBonus) + charms.physicalResistBonus,
      .magicResistBonus = baseMagicResistBonus + added(RuntimeKeyMagicResistBonus) + charms.magicResistBonus,
      .bonusSourcePrefix = "SummonDrone"};
}
