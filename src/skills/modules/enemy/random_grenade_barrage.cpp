/*
 * Throws a volley at opponents in random order and spreads the skill's damage over time. The first
 * share is the volley's own hit; its callback stuns the target and schedules the remaining shares.
 * Those reuse the first hit's numbers, with the critical outcome already settled.
 */
#include "skills/modules/enemy/random_grenade_barrage.h"

#include <algorithm>

#include "engine/core/random.h"
#include "engine/core/text.h"
#include "skills/skill_hits.h"
#include "skills/timed_effects.h"
#include "skills/unit_choice.h"

static BattleUnitList ShuffledOpponents(const BattleUnitRuntime& caster) {
  BattleUnitList opponents = OpponentsOf(caster);
  Random::Shuffle(opponents);
  return opponents;
}

// Later ticks repeat the first one's critical outcome and can't be dodged.
static DamageInfo LaterGrenadeTick(DamageInfo tick, bool firstWasCritical) {
  tick.canCrit = tick.forceCritical = firstWasCritical;
  tick.critChance = 0;
  tick.ignoreDodgeRatePercent = 1;
  return tick;
}

BattleUnitPtr EnemyRandomGrenadeBarrageSkillModuleSO::ChooseTarget(const BattleUnitPtr& caster) const {
  return FirstOrNull(ShuffledOpponents(*caster));
}

bool EnemyRandomGrenadeBarrageSkillModuleSO::Act(SkillContext& context, const BattleUnitPtr& caster) const {
  const float interval = std::max(damageTickIntervalSeconds, 0.1f);
  // Rounded up, so 4 seconds at an interval of 1.5 give 3 ticks, and each deals a third of the
  // damage.
  const int ticks = std::max(CeilToInt(std::max(damageDurationSeconds, 0.1f) / interval), 1);
  const DamageInfo firstTick = BuildSkillHit(context, context.ComputeFinalDamage() / float(ticks), damageType,
                                             "EnemyRandomGrenadeBarrage");
  const auto stunAndBurn = [=, this](SkillContext&, const CharacterPtr& target, const DamageResult& result) {
    if (stunDurationSeconds > 0) target->ApplyStun(stunDurationSeconds, stunPopupText);
    if (!target->IsAlive()) return;
    // The volley's hit was the first tick, so one fewer remains: 4 ticks a second apart leave 3
    // seconds of ticking.
    TickWhileAlive(target, float(ticks - 1) * interval, interval,
                   [target, tick = LaterGrenadeTick(firstTick, result.isCritical)](float) {
                     target->ReceiveDamage(tick);
                   });
  };
  // The opponents are shuffled again here, independently of the unit ChooseTarget picked.
  return FireVolley(context, LimitTargets(ShuffledOpponents(*caster)), firstTick, RuntimeKeyHitTargets,
                    stunAndBurn);
}
