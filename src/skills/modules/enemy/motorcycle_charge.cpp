/*
 * Turns the caster into a projectile that damages one opponent and then kills its rider. Act marks
 * the charge as used and launches; on landing, Ram deals the damage and SelfDestruct follows. The
 * mark is a timed state on the caster, which CanUseSkill reads to refuse a second charge.
 */
#include "skills/modules/enemy/motorcycle_charge.h"

#include <algorithm>

#include "battle/units/battle_unit_runtime.h"
#include "battle/units/character_base.h"
#include "engine/core/text.h"
#include "skills/skill_hits.h"
#include "skills/skill_targets.h"
#include "skills/traits/death/death_spawn.h"

bool EnemyMotorcycleChargeSkillModuleSO::CanUseSkill(BattleUnitRuntime& caster,
                                                     const SkillResolvedData&) const {
  return caster.IsAlive() && !caster.character->HasTimedState(ChargeConsumedStateKey);
}

bool EnemyMotorcycleChargeSkillModuleSO::Act(SkillContext& context, const BattleUnitPtr& caster) const {
  const BattleUnitPtr target = TargetAtImpact(context, caster);
  if (!target) return false;
  // Set after the target check, so a cast without a target doesn't use up the charge, and before
  // the launch, so it is spent even while the projectile is in flight.
  context.caster->AddTimedState(ChargeConsumedStateKey, TimedState::WholeBattle);
  Volley(context).Launch(target->character, Shot(0, false), [this, target](SkillContext& cast) {
    // The ram comes first, so its hit is built before the rider's own end changes anything. It is
    // dealt even if the rider died during the flight.
    Ram(cast, target->character);
    SelfDestruct(cast, *target);
  });
  return true;
}

void EnemyMotorcycleChargeSkillModuleSO::Ram(SkillContext& context, const CharacterPtr& target) const {
  // With the default 0.3, a target with 2000 maximum health is hit for 600, however much it has
  // left. The clamp keeps the share between none and all.
  const float amount = target->Stats().maxHealth.GetValue() * Clamp01(targetMaxHealthDamagePercent);
  DamageInfo hit = BuildSkillHit(context, amount, damageType, "EnemyMotorcycleCharge");
  // All three values are reset, so nothing of the caster's critical stats stays in the hit.
  if (!canCrit) {
    hit.canCrit = false;
    hit.critChance = 0;
    hit.critMultiplier = 1;
  }
  HitReport report;
  report.primaryTarget = target;
  report.Deal(target, hit);
  report.Publish(context, damageType);
}

void EnemyMotorcycleChargeSkillModuleSO::SelfDestruct(const SkillContext& context,
                                                      const BattleUnitRuntime& target) const {
  CharacterRuntime& rider = *context.caster;
  if (!rider.IsAlive()) return;
  // The place must be set before the damage below, because the death it causes uses the spawn
  // origin.
  if (CharacterBase* body = BodyOf(context.caster); body && target.body) {
    const Vec2 crashSite = target.body->WorldPosition();
    body->SetRestPlace(crashSite, true);
    EnemyDeathSpawnTraitSO::SetSpawnOrigin(rider, target.GridPosition(), crashSite);
  }
  rider.AddTimedState(TimedState::InstantDeathVisualHidden, TimedState::WholeBattle);
  rider.RemoveTimedState(TimedState::DamageImmune);  // or it would survive, drawn on top of its target

  // On the model only: the number would cover the target's and read as its damage.
  const CharacterStats& stats = rider.Stats();
  // The amount exceeds both measures of health: 500 maximum gives 5000, but with 8000 current
  // health it is 8001. The inner minimum of 1 keeps it positive when the maximum is 0.
  rider.TakeDamage(
      {.baseDamage = std::max(10 * std::max(stats.maxHealth.GetValue(), 1.0f), stats.currentHealth + 1),
       .type = selfDestructDamageType,
       .critMultiplier = 1,
       .sourceRuntime = context.caster,
       .sourceId =
           IsBlank(selfDestructSourceId) ? Name(DefaultSelfDestructSourceId) : Name(selfDestructSourceId),
       .skillId = context.SkillId(),
       .skillCastId = context.castId,
       .isPrimarySkill = true});
  rider.ShowDeathIfMissed();
}
