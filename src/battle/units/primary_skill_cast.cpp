/*
 * Runs the primary skill as one routine through wind-up, cast, impact and recovery, calling the
 * skill's modules on the way. Use checks and pays for the cast, then stores its context in
 * context_, which tells a running routine whether it is still the active one. The cooldown lives
 * both here and in the battle unit's timer, so the methods that change it pass the change on.
 * ApplyConfig has to come first, as Use refuses without a skill.
 */
#include "battle/units/primary_skill_cast.h"

#include <algorithm>

#include "battle/show/battle_show.h"
#include "battle/units/battle_unit_runtime.h"
#include "battle/units/character_base.h"
#include "characters/abilities/skill_context.h"
#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "kit/sound/audio_manager.h"

// Configuration.

void PrimarySkillCast::ApplyConfig(const PrimarySkillConfig* config) {
  skill_ = config ? config->definition : nullptr;
  // Reads skill_, so the definition must be set first.
  data_ = ResolveData();
  manaCost_ = std::max(data_.manaCost, 0.0f);
  lastCooldown_ = std::max(data_.cooldown, 0.0f);
}

SkillResolvedData PrimarySkillCast::ResolveData() const {
  return skill_ && caster_.Runtime() ? caster_.Runtime()->ResolvePrimarySkill() : SkillResolvedData();
}

PrimarySkillCast::Context PrimarySkillCast::BuildContext(const CharacterPtr& target, bool applyTraits) {
  data_ = ResolveData();
  // A skill level of 0 or less means there is nothing to cast, and callers must expect the null.
  if (data_.skillLevel <= 0) return nullptr;
  const CharacterPtr caster = caster_.Runtime();
  auto context = std::make_shared<SkillContext>(skill_, data_, caster, target);
  // The hook gets the context itself and may change it, so callers read cost, cooldown and target
  // from the context rather than from data_.
  if (applyTraits) caster->NotifyBeforePrimarySkillCast(*context);
  return context;
}

// Casting.

bool PrimarySkillCast::Use(const CharacterPtr& target) {
  const double now = Clock::Now();
  if (!skill_ || !target || now < nextReadyTime_) return false;
  const Context context = BuildContext(target);
  if (!context || !context->target) return false;
  const float cost = std::max(context->manaCost, 0.0f);
  // Paying is the last check, so that a cast refused for another reason costs no mana.
  if (cost > 0 && !context->caster->Stats().ConsumeMana(cost)) return false;

  // Only a cast that will really start may end the running one. A refused call leaves it alone.
  Interrupt();
  lastCooldown_ = std::max(context->cooldown, 0.0f);
  // Counted from the start of the cast: with a cooldown of 5 used at time 10, the skill is ready
  // at 15, wind-up and recovery included.
  if (lastCooldown_ > 0) nextReadyTime_ = now + lastCooldown_;
  if (const auto unit = caster_.ActiveBattleRuntime()) unit->MarkPrimarySkillUsed(now, GetCooldown());

  // Must be set before the routine starts, because its first steps already compare their context
  // with it.
  context_ = context;
  RoutineHandle routine = caster_.StartRoutine(Cast(context));
  // The first step may have ended or interrupted it already.
  if (context_ == context)
    routine_ = routine;
  else
    routine.Stop();
  return true;
}

Routine PrimarySkillCast::Cast(Context context) {
  co_await Perform(context);
  // Only the active cast may clear the shared fields. An interrupted one would otherwise wipe out
  // the cast that replaced it.
  if (context_ != context) co_return;
  context_.reset();
  routine_ = {};
}

template <class Action>
static void InvokePrimarySkillModules(SkillContext& context, Action action) {
  for (const SkillModuleSO* module : context.definition->modules)
    if (module) (module->*action)(context);
}

static void PlayCastAudio(const SkillContext& context) {
  const std::string& sound = context.definition->castSfxId;
  if (AudioManager* audio = BattleShow::Audio(); audio && !IsBlank(sound)) audio->PlaySfx(sound);
}

// Any hook may interrupt the cast, for example by killing the caster. A stopped routine still runs up to its
// next wait, so each step checks that the cast is still the active one.
Routine PrimarySkillCast::Perform(Context context) {
  caster_.PlaySkillTelegraph(caster_.GetSkillTelegraphDuration());
  InvokePrimarySkillModules(*context, &SkillModuleSO::OnWindup);
  if (context->windupTime > 0) co_await Wait(context->windupTime);
  if (context_ != context) co_return;

  PlayCastAudio(*context);
  InvokePrimarySkillModules(*context, &SkillModuleSO::OnCast);
  if (context_ != context) co_return;
  // A module may defer the impact, so this result can come back before the damage is dealt. The
  // loop then checks once a frame until the impact is marked as resolved.
  const DamageResult direct = ResolveImpact(*context);
  while (!context->IsDeferredImpactResolved()) co_await NextFrame();
  if (context_ != context) co_return;

  // A hit recorded in the context takes precedence over the direct result, since it may have
  // landed during the wait.
  context->caster->NotifyAfterPrimarySkillCast(
      *context, context->hasExecutedDamageResult ? context->executedDamageResult : direct);
  if (context->recoverTime > 0) co_await Wait(context->recoverTime);
  if (context_ != context) co_return;
  InvokePrimarySkillModules(*context, &SkillModuleSO::OnRecover);
}

void PrimarySkillCast::Interrupt() {
  // The fields are emptied before the hooks run, so a hook that interrupts again finds no cast and
  // can't recurse. The local pointer keeps the context alive meanwhile.
  const Context context = std::exchange(context_, nullptr);
  std::exchange(routine_, {}).Stop();
  caster_.telegraph.Reset();
  if (!context) return;
  InvokePrimarySkillModules(*context, &SkillModuleSO::OnInterrupted);
  // Whoever still waits for the impact would otherwise wait for a cast that is over.
  if (!context->IsDeferredImpactResolved()) context->CompleteDeferredImpact();
}

// Impact.

DamageResult PrimarySkillCast::ResolveImpact(SkillContext& context) {
  DamageResult result;
  // Modules are asked in order, and the first executor that returns true settles the impact. The
  // default hit follows only if none did, a target exists and the context doesn't skip it.
  for (const SkillModuleSO* module : context.definition->modules)
    if (const auto* executor = dynamic_cast<const ISkillCustomImpactExecutor*>(module))
      if (executor->ExecuteImpact(context, result)) return result;
  return context.skipDefaultImpact || !context.target ? result : DealDefaultHit(context);
}

DamageResult PrimarySkillCast::DealDefaultHit(SkillContext& context) {
  const CharacterRuntime& caster = *context.caster;
  // The default hit spares the caster's own side. The context then records no hit.
  if (caster.IsOnSideOf(*context.target)) return {};
  const DamageInfo hit = context.BuildDamageInfo(
      context.ComputeFinalDamage(), context.damageType, true, caster.GetEffectiveCriticalRate(),
      caster.GetEffectiveCriticalDamageMultiplier(), context.definition->skillId);
  // Stored in the context so that Perform and the modules' later hooks can read what the hit did.
  context.executedDamageResult = context.target->ReceiveDamage(hit);
  context.damagedTarget = context.target;
  context.damagedPrimaryTarget = true;
  context.hasExecutedDamageResult = true;
  return context.executedDamageResult;
}

// Previews.

float PrimarySkillCast::GetCooldown() {
  if (!skill_) return 0;
  // The stored value wins. Only when it is 0 is a context built without a target, which also
  // refreshes data_ for the fallback below.
  if (lastCooldown_ > 0) return lastCooldown_;
  const Context context = BuildContext(nullptr);
  return std::max(context ? context->cooldown : data_.cooldown, 0.0f);
}

float PrimarySkillCast::GetManaCostPreview() {
  if (!skill_) return 0;
  const Context context = BuildContext(nullptr);
  return context ? std::max(context->manaCost, 0.0f) : manaCost_;
}

float PrimarySkillCast::GetExecutionDuration() const {
  // Waiting for a deferred impact isn't included, so a cast can take longer than this.
  return std::max(data_.windupTime, 0.0f) + std::max(data_.recoverTime, 0.0f);
}

// The cooldown.

// Exactly what the unit computes for its own timer: a rounded value would refuse a skill that the unit chose.
double PrimarySkillCast::RemainingCooldown() const { return std::max(nextReadyTime_ - Clock::Now(), 0.0); }

void PrimarySkillCast::ResetCooldown() {
  nextReadyTime_ = 0;
  if (const auto unit = caster_.ActiveBattleRuntime()) unit->ResetPrimarySkillCooldown();
}

void PrimarySkillCast::ReduceCooldownRemaining(float percent) {
  // Written this way round, the test also rejects NaN.
  if (!(percent > 0)) return;
  percent = std::min(percent, 1.0f);
  // With 10 seconds left, 0.3 leaves 7, and 1 or more makes the skill ready now.
  nextReadyTime_ = Clock::Now() + (1 - percent) * RemainingCooldown();
  if (const auto unit = caster_.ActiveBattleRuntime()) unit->ReducePrimarySkillCooldownRemaining(percent);
}

bool PrimarySkillCast::ExtendCooldownRemaining(float percent) {
  if (!(percent > 0)) return false;
  const float whole = GetCooldown();
  const double remaining = RemainingCooldown();
  // A running cooldown grows by a share of what remains, a finished one restarts with a share of
  // the whole. At 0.5, 4 seconds left become 6, while a finished cooldown of 8 starts again at 4.
  const double extra = percent * (remaining > 0 ? remaining : whole);
  if (extra > 0) nextReadyTime_ = Clock::Now() + remaining + extra;
  const auto unit = caster_.ActiveBattleRuntime();
  // Kept apart from the return expression, where a true left side would skip the call and leave
  // the unit's timer behind.
  const bool unitExtended = unit && unit->ExtendPrimarySkillCooldownRemaining(percent, whole);
  return extra > 0 || unitExtended;
}
