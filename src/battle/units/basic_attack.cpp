/*
 * Plans and carries out a unit's basic attack. BuildBasicAttackContext decides between shot and
 * melee without spending anything; ExecuteBasicAttack copies the plan into a shared context, lets
 * traits see it, pays for a shot and fixes the blow's damage. Melee is awaited to its end, while a
 * shot goes on in a routine of its own. Both paths then run Hit before the follow-ups, which read
 * their requests from the same context. Since time passes at each wait, life and battle state are
 * checked again along the way.
 */
#include "battle/units/basic_attack.h"

#include <algorithm>
#include <limits>

#include "battle/battle_manager.h"
#include "battle/show/battle_shoot_view.h"
#include "battle/show/battle_show.h"
#include "battle/units/battle_unit_controller.h"
#include "battle/units/battle_unit_motion.h"
#include "battle/units/character_base.h"
#include "engine/core/text.h"
#include "items/carried_items.h"
#include "items/equipment/equip_item_runtime.h"
#include "kit/sound/audio_manager.h"

const BattleManager& BasicAttack::Manager() const { return controller_.Manager(); }
CharacterRuntime& BasicAttack::Actor() const { return *controller_.Unit()->character; }

// Planning.

const EquipmentData* BasicAttack::GetBasicAttackWeaponData(const CharacterRuntime& character,
                                                           bool& usesDefaultWeapon) {
  // An active default weapon goes before the worn one, and the flag tells which it was. Null means
  // neither exists.
  const EquipmentData* defaultWeapon = character.gear.ActiveDefaultWeapon();
  usesDefaultWeapon = defaultWeapon != nullptr;
  return defaultWeapon ? defaultWeapon : character.gear.WornWeapon();
}

BasicAttackContext BasicAttack::BuildBasicAttackContext(const BattleUnitRuntime& unit,
                                                        const BattleSettings& settings) {
  BasicAttackContext plan;
  const CharacterRuntime& character = *unit.character;
  const EquipmentData* weapon = GetBasicAttackWeaponData(character, plan.usesDefaultWeapon);
  if (!weapon) return plan;
  plan.hasWeaponAttack = true;
  plan.manaCostPerShot = std::max(weapon->manaCostPerShot, 0.0f);
  // Never below 0: a cost of 5 with a reduction of 7 makes the shot free.
  if (plan.manaCostPerShot > 0)
    plan.manaCostPerShot =
        std::max(plan.manaCostPerShot - character.GetBasicAttackManaCostFlatReduction(), 0.0f);
  // A reach below 2 is melee, so mana plays no part in the rest of the plan.
  if (unit.AttackRange() < 2) return plan;

  // A shortage leaves two ways: a player's unit with a worn weapon and an allowed mana item in the
  // bag still plans a shot and reloads first; any other falls back to melee. Nothing is consumed
  // here.
  if (character.Stats().currentMana < plan.manaCostPerShot) {
    const ICarriedItems* items = ICarriedItems::Current();
    const bool mayReload = unit.side == BattleSide::Player && !plan.usesDefaultWeapon;
    plan.tryReloadBeforeShot =
        mayReload && items &&
        items->HasAllowedManaConsumableInBag(settings.allowedManaConsumableItemIds, unit.character);
    plan.isOutOfEnergyMeleeFallback = !plan.tryReloadBeforeShot;
  }
  plan.useRangedShot = !plan.isOutOfEnergyMeleeFallback;
  if (plan.useRangedShot) plan.requiredRange = unit.AttackRange();
  return plan;
}

// The attack.

Routine BasicAttack::ExecuteBasicAttack(BattleUnitPtr target, BasicAttackContext plan) {
  const BattleUnitPtr unit = controller_.Unit();
  // Shared, because the routine of a shot still uses it after this one has ended.
  const auto context = std::make_shared<BasicAttackTraitContext>();
  context->battleManager = &controller_.Manager();
  context->attackerUnit = unit;
  context->targetUnit = target;
  context->targetRuntime = target->character;
  context->hasWeaponAttack = plan.hasWeaponAttack;
  context->usesDefaultWeapon = plan.usesDefaultWeapon;
  context->useRangedShot = plan.useRangedShot;
  context->isOutOfEnergyMeleeFallback = plan.isOutOfEnergyMeleeFallback;
  context->manaCostPerShot = plan.manaCostPerShot;
  // Comes before payment and damage, as both read the context: cost, multiplier or override are
  // taken as they stand after this call.
  Actor().NotifyBeforeBasicAttack(*context);

  if (plan.useRangedShot) co_await PayForShot(context, plan.tryReloadBeforeShot);
  // PayForShot may have turned the shot into melee, which has no chain.
  if (!context->useRangedShot) context->requestChainShot = false;
  // The reload may have taken time, in which either unit could die or the battle end.
  if (!unit->IsAlive() || !target->IsAlive() || !controller_.BattleIsRunning()) co_return;
  // Melee reaches one cell. A unit that planned a shot from 3 cells away and couldn't pay ends its
  // attack here without a hit.
  if (!context->useRangedShot && !BattleGrid::IsTargetInRange(unit.get(), target.get(), 1)) co_return;

  // Damage, type and crit values are fixed now, so a change of stats during the flight doesn't
  // alter the main hit.
  Blow blow;
  blow.baseDamage = ResolveBasicAttackBaseDamage(*context);
  blow.type = Actor().CurrentBasicAttackDamageType();
  if (context->canCrit) {
    blow.critChance = Actor().GetEffectiveCriticalRate();
    blow.critMultiplier = Actor().GetEffectiveCriticalDamageMultiplier();
  }
  if (!context->useRangedShot) {
    blow.sourceId =
        context->isOutOfEnergyMeleeFallback ? BasicAttackSource::MeleeFallback : BasicAttackSource::Melee;
    co_await Strike(context, blow);
    co_return;
  }
  blow.sourceId = BasicAttackSource::Ranged;
  // Chosen before firing, because the chain shots fly together with the main one.
  if (context->requestChainShot) blow.chainTargets = ResolveChainShotTargets(*context);
  Actor().NotifyBasicAttackFired(*context);
  // Not awaited: the attack is over for the caller once the shot is fired, and the hit follows
  // when it lands.
  controller_.StartRoutine(ResolveRangedBasicAttackOnImpact(context, blow));
}

// Pays at once if it can. Otherwise it waits out the reload, uses an item and tries again; if that
// fails too, it marks the context as a melee fallback.
Routine BasicAttack::PayForShot(Context context, bool tryReload) {
  const float cost = context->manaCostPerShot;
  if (cost <= 0 || Actor().Stats().ConsumeMana(cost)) co_return;
  if (tryReload) {
    if (Manager().ReloadDuration() > 0) co_await Wait(Manager().ReloadDuration());
    // Both must succeed: the item may restore less than the shot costs.
    if (TryReloadMana() && Actor().Stats().ConsumeMana(cost)) co_return;
  }
  context->useRangedShot = false;
  context->isOutOfEnergyMeleeFallback = true;
}

// An attacker that died meanwhile uses no potion.
bool BasicAttack::TryReloadMana() {
  const BattleUnitPtr& unit = controller_.Unit();
  ICarriedItems* items = ICarriedItems::Current();
  // The order matters: life is checked before the call that uses up an item.
  return items && unit->IsAlive() &&
         items->TryConsumeBestAllowedManaConsumableInBag(Manager().AllowedManaConsumableItemIds(),
                                                         unit->character);
}

float BasicAttack::ResolveBasicAttackBaseDamage(const BasicAttackTraitContext& context) const {
  // An override replaces the whole calculation, so neither the fallback penalty nor the multiplier
  // applies to it.
  if (context.hasBaseDamageOverride) return std::max(context.baseDamageOverride, 0.0f);
  const float penalty = context.isOutOfEnergyMeleeFallback ? Manager().OutOfManaMeleeDamageMultiplier() : 1;
  // Attack 40 with a penalty of 0.5 and a multiplier of 1.5 gives 30.
  return Actor().Stats().attack.GetValue() * penalty * std::max(context.damageMultiplier, 0.0f);
}

// The damage falls after the attack motion, and the target's hit motion comes last, after any
// follow-ups.
Routine BasicAttack::Strike(Context context, Blow blow) {
  PlayMeleeAttackSfx();
  co_await PlayAttackMotion(context->targetUnit);
  Hit(*context, blow);
  co_await ExecuteTraitFollowUpAttacks(context, blow);
  co_await PlayHitMotion(context->targetUnit);
}

Routine BasicAttack::ResolveRangedBasicAttackOnImpact(Context context, Blow blow) {
  co_await PlayShootEffects(context->targetUnit, blow.chainTargets, context->chainShotStyle);
  // The target may have died during the flight; then hit, chain and other follow-ups are all
  // dropped.
  if (!controller_.BattleIsRunning() || !context->targetUnit->IsAlive()) co_return;
  Hit(*context, blow);
  co_await ExecuteTraitFollowUpAttacks(context, blow);
  co_await PlayHitMotion(context->targetUnit);
}

void BasicAttack::Hit(BasicAttackTraitContext& context, const Blow& blow) {
  const BattleUnitPtr& unit = context.attackerUnit;
  const DamageResult result =
      context.targetRuntime->ReceiveDamage({.baseDamage = blow.baseDamage,
                                            .type = blow.type,
                                            .canCrit = context.canCrit,
                                            .critChance = blow.critChance,
                                            .critMultiplier = blow.critMultiplier,
                                            .sourceRuntime = unit->character,
                                            .sourceId = blow.sourceId,
                                            .cataclysmEventId = context.cataclysmEventId});
  ApplySummonOnHitEffects(*unit->character, *context.targetRuntime, result);
  // Comes before the follow-ups read the context, so a request set during this call still counts.
  // A chain needs targets in the blow, though, and those were chosen earlier.
  unit->character->NotifyAfterBasicAttack(context, result);
}

// Follow-ups.

Routine BasicAttack::ExecuteTraitFollowUpAttacks(Context context, Blow blow) {
  const BattleUnitPtr target = context->targetUnit;
  const bool isRanged = context->useRangedShot;
  // A target killed by the main hit gets no repeat. One that dies during the delay is caught by
  // the check in DealFollowUpAttack.
  if (context->requestRepeatShot && target->IsAlive()) {
    if (Manager().DoubleShotFollowUpDelay() > 0) co_await Wait(Manager().DoubleShotFollowUpDelay());
    if (isRanged) {
      const BattleUnitList noChainTargets;
      co_await PlayShootEffects(target, noChainTargets, nullptr);
    } else {
      PlayMeleeAttackSfx();
      co_await PlayAttackMotion(target);
    }
    co_await PlayHitMotion(target);
    DealFollowUpAttack(*context, *target->character, blow, context->repeatShotDamageMultiplier,
                       isRanged ? BasicAttackSource::RangedDoubleShot : BasicAttackSource::MeleeDoubleShot);
  }
  // No shots are played here, since they already flew with the main one. The chain also goes on
  // when the main target is dead.
  if (context->requestChainShot)
    for (const BattleUnitPtr& next : blow.chainTargets)
      DealFollowUpAttack(*context, *next->character, blow, context->chainShotDamageMultiplier,
                         BasicAttackSource::RangedChainShot);
  Vec2 destination;
  // Pushes at least one cell, whatever distance the context holds; the resulting destination isn't
  // used here.
  if (context->requestKnockback && target->IsAlive())
    controller_.Manager().TryKnockbackUnitAwayFrom(context->attackerUnit, target,
                                                   std::max(context->knockbackDistance, 1), destination);
}

void BasicAttack::DealFollowUpAttack(const BasicAttackTraitContext& context, CharacterRuntime& target,
                                     const Blow& blow, float damageMultiplier, Name sourceId) {
  // Works from the current attack and crit values, not from the blow, which gives only the damage
  // type; an override or damageMultiplier in the context has no effect. Attack 40 with a follow-up
  // multiplier of 0.5 gives 20. No trait is notified, so a follow-up can't set off another through
  // that call.
  if (!target.IsAlive()) return;
  const CharacterPtr& actor = context.attackerUnit->character;
  const float penalty = context.isOutOfEnergyMeleeFallback ? Manager().OutOfManaMeleeDamageMultiplier() : 1;
  const DamageResult result = target.ReceiveDamage(
      {.baseDamage = std::max(damageMultiplier, 0.0f) * actor->Stats().attack.GetValue() * penalty,
       .type = blow.type,
       .canCrit = true,
       .critChance = actor->GetEffectiveCriticalRate(),
       .critMultiplier = actor->GetEffectiveCriticalDamageMultiplier(),
       .sourceRuntime = actor,
       .sourceId = sourceId,
       .cataclysmEventId = context.cataclysmEventId});
  ApplySummonOnHitEffects(*actor, target, result);
}

// The targets that traits named; without any, the opponent nearest to the target.
BattleUnitList BasicAttack::ResolveChainShotTargets(const BasicAttackTraitContext& context) const {
  const auto isValid = [&](const BattleUnitPtr& unit) {
    return unit && unit != context.targetUnit && unit->IsAlive();
  };
  BattleUnitList targets;
  // A list of overrides is final: if none of its units is valid, the result is empty and no
  // nearest opponent is sought.
  if (!context.ChainShotTargetOverrides().empty()) {
    std::ranges::copy_if(context.ChainShotTargetOverrides(), std::back_inserter(targets), isValid);
    return targets;
  }
  // An invalid single override, unlike an invalid list, falls through to the nearest opponent.
  if (isValid(context.chainShotTargetOverride)) return {context.chainShotTargetOverride};
  if (const BattleUnitPtr nearest = FindChainShotTarget(context.targetUnit)) targets.push_back(nearest);
  return targets;
}

BattleUnitPtr BasicAttack::FindChainShotTarget(const BattleUnitPtr& primaryTarget) const {
  BattleUnitPtr nearest;
  int least = std::numeric_limits<int>::max();
  for (const BattleUnitPtr& unit : controller_.Opponents()) {
    const int distance = BattleGrid::GetGridDistance(primaryTarget.get(), unit.get());
    // Equal distances don't replace the find, so the earlier opponent wins: of 3, 2, 2 the second
    // is taken.
    if (unit == primaryTarget || !unit->IsAlive() || distance >= least) continue;
    least = distance;
    nearest = unit;
  }
  return nearest;
}

void BasicAttack::ApplySummonOnHitEffects(const CharacterRuntime& actor, CharacterRuntime& target,
                                          const DamageResult& result) {
  // A dodged hit neither weakens the target nor gives the owner mana.
  if (result.isDodged) return;
  if (actor.SummonHitDodgeDebuffDuration() > 0 && !Approximately(actor.SummonHitDodgeDebuffPercent(), 0)) {
    CharacterStat& dodge = target.Stats().dodgeRate;
    const std::string source = BattleSource::SummonHitDodgeDownPrefix + actor.CharacterId();
    // Removing the old modifier first makes repeated hits renew the duration instead of adding up.
    // The id in the source keeps the effects of different summons apart.
    dodge.RemoveAllModifiersFromSource(source);
    dodge.AddModifier({.value = actor.SummonHitDodgeDebuffPercent(),
                       .type = StatModType::Percent,
                       .duration = StatModDuration::Temporary,
                       .sourceType = StatModSourceType::Debuff,
                       .sourceID = source,
                       .remainingDuration = actor.SummonHitDodgeDebuffDuration(),
                       .cleanupPolicy = StatModCleanupPolicy::BattleEnd});
  }
  const CharacterPtr owner = actor.SummonOwnerRuntime();
  if (owner && owner->IsAlive()) owner->Stats().RestoreMana(actor.SummonOwnerManaRestoreOnHit());
}

// Visuals. They last as long in an unwatched battle.

static BattleUnitMotion* MotionOf(const BattleUnitRuntime& unit) {
  // Null for a unit without a body or with a motion that isn't working, so callers have one check
  // to make.
  BattleUnitMotion* motion = unit.body ? unit.body->Motion() : nullptr;
  return motion && motion->Working() ? motion : nullptr;
}

Routine BasicAttack::PlayShootEffects(BattleUnitPtr target, BattleUnitList chainTargets,
                                      const SkillProjectileStyleSO* chainStyle) {
  const CharacterBase* body = controller_.Unit()->body.Get();
  BattleShootView* view = body ? body->ShootView() : nullptr;
  // Without a working view there is no flight to wait for, and the caller goes on to the hit at
  // once.
  if (!view || !view->Working()) co_return;
  // The list is a copy, so adding the main target doesn't touch the blow's chain targets, which
  // get damage of their own later.
  chainTargets.insert(chainTargets.begin(), target);
  // All shots start together and the loop below waits for the last of them, so the damage of the
  // whole volley follows the slowest. Units without a body are left out.
  std::vector<RoutineHandle> shots;
  for (const BattleUnitPtr& unit : chainTargets)
    if (unit->body)
      shots.push_back(controller_.StartRoutine(
          view->PlayShot(unit->body->WorldPosition(), unit == target ? nullptr : chainStyle)));
  while (std::ranges::any_of(shots, &RoutineHandle::Running)) co_await NextFrame();
}

Routine BasicAttack::PlayAttackMotion(BattleUnitPtr target) {
  BattleUnitMotion* motion = MotionOf(*controller_.Unit());
  if (!motion || !target->body) co_return;
  co_await motion->PlayAttackMotion(target->body->WorldPosition());
}

Routine BasicAttack::PlayHitMotion(BattleUnitPtr target) {
  BattleUnitMotion* motion = MotionOf(*target);
  const CharacterRuntime& character = *target->character;
  const CharacterBase* attacker = controller_.Unit()->body.Get();
  // A dead target, or one in a state that suppresses or hides its reaction, doesn't flinch. The
  // attacker's body is needed for the position that the motion receives.
  if (!motion || !attacker || !character.IsAlive() || character.HasTimedState(TimedState::IgnoreHitMotion) ||
      character.HasTimedState(TimedState::InstantDeathVisualHidden))
    co_return;
  co_await motion->PlayHitMotion(attacker->WorldPosition());
}

void BasicAttack::PlayMeleeAttackSfx() {
  if (AudioManager* audio = BattleShow::Audio()) audio->PlayBattleMeleeAttackSfx();
}
