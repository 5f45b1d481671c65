/*
 * Runs a character through a battle. Start and end both wipe the passing battle state and then
 * inform the primary skill's modules before the traits, while the tick lets modifiers and timed
 * states run out before vehicle, traits and cataclysm act. The attack hooks hand one context to
 * modules and traits, and the after hooks also decide whether a death counts as a kill. Call order
 * matters, since later listeners see what earlier ones changed.
 */
#include <algorithm>

#include "characters/abilities/basic_attack_trait_context.h"
#include "characters/abilities/skill_context.h"
#include "characters/character_runtime.h"
#include "characters/character_view.h"
#include "engine/core/text.h"

// CharacterRuntime's battle session: start, tick, attack hooks and end.

// The modules of an unlearned skill are not called.
template <class Interface, class Call>
void CharacterRuntime::InvokePrimarySkillModules(Call call) {
  // Resolved once before the loop, so the modules of one round get the same data even if one of
  // them changes the skill level.
  const SkillResolvedData data = ResolvePrimarySkill();
  if (data.skillLevel <= 0) return;
  // A null entry in the list is skipped too, as dynamic_cast turns null into null.
  for (const SkillModuleSO* module : template_.primarySkillConfig.definition->modules)
    if (const auto* listener = dynamic_cast<const Interface*>(module)) call(*listener, data);
}

std::optional<BattleSide> CharacterRuntime::Side() const { return view_ ? view_->Side() : std::nullopt; }
bool CharacterRuntime::IsOnSideOf(const CharacterRuntime& other) const {
  // Two empty optionals compare equal, so without the first Side() test two characters outside a
  // battle would be allies.
  return this == &other || (Side() && Side() == other.Side());
}
bool CharacterRuntime::IsEnemyOf(const CharacterRuntime& other) const {
  // An empty optional differs from a filled one, so both must be tested before they are compared.
  return Side() && other.Side() && Side() != other.Side();
}

// Clears before it notifies, so that states and stacks added by the listeners at the start
// survive.
void CharacterRuntime::BeginBattleSession() {
  battleKillCount_ = 0;
  isInBattleSession_ = true;
  ClearBattleState();
  InvokePrimarySkillModules<ISkillBattleSessionListener>(
      [&](const auto& module, const auto& data) { module.OnBattleStarted(*this, data); });
  traits.BattleStarted();
}

void CharacterRuntime::EndBattleSession() {
  isInBattleSession_ = false;
  ClearBattleState();
  // With 100 of 200 health and a battle bonus of 100 on the maximum, the character leaves with 50
  // of 100. Clamping alone would leave it at full health.
  ApplyPassiveResourceRatioSync(
      [this] { stats_.RemoveModifiersByCleanupPolicy(StatModCleanupPolicy::BattleEnd); });
  InvokePrimarySkillModules<ISkillBattleSessionListener>(
      [&](const auto& module, const auto& data) { module.OnBattleEnded(*this, data); });
  traits.BattleEnded();
}

void CharacterRuntime::ClearExplorationSessionModifiers() {
  ApplyPassiveResourceRatioSync(
      [this] { stats_.RemoveModifiersByCleanupPolicy(StatModCleanupPolicy::ExplorationEnd); });
}

void CharacterRuntime::ClearBattleState() {
  timedStates.Clear();
  hits.ForgetBlockedCasts();
  vehicle.ResetBattleState();
  cataclysm.Clear();
}

void CharacterRuntime::UpdateTemporaryModifiers(float deltaTime) {
  if (!isAlive_) return;
  ApplyPassiveResourceRatioSync([&] {
    stats_.UpdateTemporaryModifiers(deltaTime);
    // A negative delta counts as zero and so can't lengthen a state.
    timedStates.CountDown(std::max(deltaTime, 0.0f));
  });
  // A separate sync, so that a maximum changed above doesn't undo this tick's healing or damage.
  if (isInBattleSession_)
    ApplyPassiveResourceRatioSync([&] {
      vehicle.Tick(deltaTime);
      traits.BattleTick(deltaTime);
    });
  // Life is tested again because the ticks above may have ended it.
  if (isAlive_) cataclysm.Update(deltaTime);
}

void CharacterRuntime::ApplyStun(float durationSeconds, const std::string& popupText) {
  if (!isAlive_ || durationSeconds <= 0) return;
  AddTimedState(TimedState::Stunned, durationSeconds);
  if (!view_) return;
  view_->DelayNextAction(durationSeconds);
  if (!IsBlank(popupText)) view_->ShowStatusPopup(popupText);
}

// Summons.

void CharacterRuntime::BindSummonOwner(const CharacterPtr& owner) {
  summonOwner_ = owner;
  // The owner's source is read at this moment. Without an owner a default snapshot is inherited.
  cataclysm.Inherit(owner ? owner->GetEffectiveCataclysmSource() : CataclysmSourceSnapshot());
}

void CharacterRuntime::ConfigureSummonOnHitEffects(float dodgeDebuffPercent, float dodgeDebuffDuration,
                                                   float ownerManaRestoreOnHit) {
  summonHitDodgeDebuffPercent_ = dodgeDebuffPercent;
  // Negative durations and mana amounts become 0, while the percentage above is kept with its
  // sign.
  summonHitDodgeDebuffDuration_ = std::max(dodgeDebuffDuration, 0.0f);
  summonOwnerManaRestoreOnHit_ = std::max(ownerManaRestoreOnHit, 0.0f);
}

// Casts and basic attacks.

// A target that died of something else meanwhile counts too.
static bool IsKill(const CharacterPtr& target, const DamageResult& result) {
  return target && (result.targetDied || !target->IsAlive());
}

void CharacterRuntime::NotifyBeforePrimarySkillCast(SkillContext& context) {
  traits.BeforePrimarySkillCast(context);
}

void CharacterRuntime::NotifyAfterPrimarySkillCast(SkillContext& context, const DamageResult& result) {
  vehicle.AfterPrimarySkillCast(context, result);
  traits.AfterPrimarySkillCast(context, result);
  // Copied after the hooks, so a target they put into the context is the one judged, and the copy
  // keeps it alive during the kill hook.
  const CharacterPtr target = context.target;
  if (!IsKill(target, result) || IsOnSideOf(*target)) return;  // a healed ally that died is no kill
  ++battleKillCount_;
  traits.KilledTarget(*target, context, result);
}

void CharacterRuntime::NotifyBeforeBasicAttack(BasicAttackTraitContext& context) {
  InvokePrimarySkillModules<ISkillBasicAttackListener>(
      [&](const auto& module, const auto& data) { module.OnBeforeBasicAttack(*this, data, context); });
  traits.BeforeBasicAttack(context);
}

void CharacterRuntime::NotifyBasicAttackFired(BasicAttackTraitContext& context) {
  InvokePrimarySkillModules<ISkillBasicAttackFireListener>(
      [&](const auto& module, const auto& data) { module.OnBasicAttackFired(*this, data, context); });
}

void CharacterRuntime::NotifyAfterBasicAttack(BasicAttackTraitContext& context, const DamageResult& result) {
  traits.AfterBasicAttack(context, result);
  InvokePrimarySkillModules<ISkillBasicAttackListener>(
      [&](const auto& module, const auto& data) { module.OnAfterBasicAttack(*this, data, context, result); });
  const CharacterPtr target = context.targetRuntime;
  if (!IsKill(target, result)) return;
  // Counted before the kill listeners run, so BattleKillCount already includes this kill for them.
  ++battleKillCount_;
  InvokePrimarySkillModules<ISkillBasicAttackListener>([&](const auto& module, const auto& data) {
    module.OnKilledTargetByBasicAttack(*this, data, *target, context, result);
  });
  traits.KilledTargetByBasicAttack(*target, context, result);
}
