/*
 * Turns hits into cataclysm stacks on a character and runs what those stacks do to it. A hit
 * enters through ApplyFromHit, passes a check that each event gives its stacks once, and reaches
 * Add, which may start an explosion, a freeze or armor at once. Update moves the timers on,
 * retries freeze and armor when their cooldowns end, and deals the radiation damage. Effects hurt
 * the owner through HitOwner, whose hits are marked so that they add no stacks. The view only
 * shows feedback; the effects also work without one.
 */
#include "characters/character_cataclysm.h"

#include <algorithm>

#include "characters/character_runtime.h"
#include "characters/character_view.h"
#include "engine/core/clock.h"

using namespace CataclysmResolver;

CharacterCataclysm::CharacterCataclysm(CharacterRuntime& owner) : owner_(owner) {
  // Slot and type value must stay equal, because the other methods index stacks_ by type.
  for (size_t type = 0; type < stacks_.size(); ++type)
    stacks_[type] = CataclysmStackRuntime(CataclysmType(type));
}

CataclysmSourceSnapshot CharacterCataclysm::EffectiveSource() const {
  const CataclysmSourceSnapshot& ridden = owner_.vehicle.CataclysmSource();
  // A valid source from the vehicle hides the inherited one, which counts again once the vehicle's
  // is no longer valid.
  return ridden.IsValid() ? ridden : inherited_;
}

const CataclysmStackRuntime* CharacterCataclysm::Find(CataclysmType type) const {
  const CataclysmStackRuntime& stack = stacks_[size_t(type)];
  return stack.IsActive() ? &stack : nullptr;
}
int CharacterCataclysm::ActiveCount(CataclysmType type) const {
  const CataclysmStackRuntime* stack = Find(type);
  return stack ? stack->StackCount() : 0;
}
// The pointers lead into stacks_, so they must not outlive this object, and a listed stack may
// become inactive later.
std::vector<const CataclysmStackRuntime*> CharacterCataclysm::Active() const {
  std::vector<const CataclysmStackRuntime*> active;
  for (const CataclysmStackRuntime& stack : stacks_)
    if (stack.IsActive()) active.push_back(&stack);
  return active;
}

void CharacterCataclysm::Add(CataclysmType type, int stackCount, float durationSeconds, int sourceLevel,
                             Name sourceId, const CharacterPtr& sourceRuntime) {
  // Returns before AddStacks, so a hit worth zero stacks does not touch the duration of those
  // already there.
  if (type == CataclysmType::None || stackCount <= 0) return;
  stacks_[size_t(type)].AddStacks(stackCount, durationSeconds, sourceLevel, sourceId, sourceRuntime,
                                  GetMaxStackCount(type));
  OnCataclysmStacksChanged(type);
  if (type == CataclysmType::Radiation || type == CataclysmType::Weathering) RefreshFullStackFeedbacks();
}

// True means that the type was active, not that it held stackCount stacks. Unlike Add it starts no
// effects, so paying an effect's cost cannot trigger that effect again.
bool CharacterCataclysm::TryConsume(CataclysmType type, int stackCount) {
  if (!Find(type)) return false;
  stacks_[size_t(type)].ConsumeStacks(stackCount);
  return true;
}

// The inherited source is kept; only stacks, marks and timers go. The feedbacks are refreshed last
// so that they see the emptied stacks.
void CharacterCataclysm::Clear() {
  for (CataclysmStackRuntime& stack : stacks_) stack.Clear();
  marks_.clear();
  explosionCooldownRemaining_ = 0;
  freezeRemaining_ = freezeCooldownRemaining_ = 0;
  armorRemaining_ = armorCooldownRemaining_ = 0;
  RefreshFullStackFeedbacks();
}

// Stacks from hits.

void CharacterCataclysm::ApplyFromHit(const DamageInfo& info, const DamageResult& result) {
  // Damage from HitOwner stops here: it names no source character and sets suppressCataclysm.
  // Without this, stack effects could feed new stacks.
  if (!info.sourceRuntime || info.isReflectedDamage || info.suppressCataclysm) return;
  if (result.isDodged || result.isBlocked || result.finalDamage <= 0) return;
  const CataclysmSourceSnapshot attacker = info.sourceRuntime->GetEffectiveCataclysmSource();
  const CataclysmSourceSnapshot defender = EffectiveSource();
  // Ossification stacks go to its carrier, attacking or defending; other types go to the target.
  if (attacker.type == CataclysmType::Ossification)
    ApplyOnce(Application::OssificationAttack, attacker, *info.sourceRuntime, defender.type, info);
  else if (attacker.IsValid())
    ApplyOnce(Application::Apply, attacker, owner_, defender.type, info);
  // Not an else branch: when both sides carry Ossification, one hit gives stacks to both.
  if (defender.type == CataclysmType::Ossification)
    ApplyOnce(Application::OssificationDefense, defender, owner_, attacker.type, info);
}

void CharacterCataclysm::ApplyOnce(Application application, const CataclysmSourceSnapshot& source,
                                   CharacterRuntime& bearer, CataclysmType defender, const DamageInfo& info) {
  // The affected character is the one hit, even when the attacker bears the stacks. An
  // Ossification attacker whose cast strikes three targets therefore gets stacks three times, once
  // for each target.
  EventMark mark{.application = application,
                 .type = source.type,
                 .source = info.sourceRuntime->InstanceNumber(),
                 .affected = owner_.InstanceNumber()};
  // The most specific identity wins: an event id, then a cast id, then the frame. Several hits of
  // one cast on one target share a mark and give stacks once.
  if (info.cataclysmEventId > 0) {
    mark.kind = EventMark::Kind::Event;
    mark.number = info.cataclysmEventId;
  } else if (info.skillCastId > 0) {
    mark.kind = EventMark::Kind::Skill;
    mark.label = info.skillId.IsBlank() ? info.sourceId : info.skillId;
    mark.number = info.skillCastId;
  } else {
    mark.kind = EventMark::Kind::Damage;
    mark.label = info.sourceId;
    mark.number = Clock::Frame();
  }

  // Without a label, two plain hits in the same frame cannot be told apart, so each gives its
  // stacks.
  const bool canRepeat = mark.kind == EventMark::Kind::Damage && mark.label.IsBlank();
  // The mark is kept by whoever receives the stacks, which may be the attacker rather than this
  // object's owner.
  if (!canRepeat && !bearer.cataclysm.TryMark(mark)) return;
  // Stacks are credited to the side whose cataclysm gave them: the character that was hit when it
  // defends, otherwise the attacker.
  const bool defends = application == Application::OssificationDefense;
  bearer.cataclysm.Add(source.type, GetStackCount(source.level, source.type, defender),
                       GetStackDuration(source.level), source.level, source.sourceId,
                       defends ? owner_.shared_from_this() : info.sourceRuntime);
}

// False when the event has already given its stacks.
bool CharacterCataclysm::TryMark(const EventMark& event) {
  // Compares the event without its remaining time. Once Update drops the mark, the same event
  // could give stacks again.
  if (std::ranges::find(marks_, event, &MarkedEvent::event) != marks_.end()) return false;
  marks_.push_back({event, EventMarkSeconds});
  return true;
}

// Time.

// Whether a running timer ends now.
static bool RunsOut(float& remaining, float deltaTime) {
  // A stopped timer reports nothing, so each end is seen once. With 0.3 left and a step of 0.5 the
  // timer becomes 0 and returns true; the next call returns false.
  if (remaining <= 0) return false;
  remaining = std::max(remaining - deltaTime, 0.0f);
  return remaining == 0;
}

void CharacterCataclysm::Update(float deltaTime) {
  // A negative step counts as zero, so it cannot lengthen a timer.
  deltaTime = std::max(deltaTime, 0.0f);
  RunsOut(explosionCooldownRemaining_, deltaTime);

  // The new cooldown is shortened by this same step on the next line. TryFreeze runs when it ends
  // because stacks that filled up meanwhile were refused and would otherwise wait for the next
  // Add.
  if (RunsOut(freezeRemaining_, deltaTime)) freezeCooldownRemaining_ = FrostbiteFreezeCooldownAfterFreeze;
  if (RunsOut(freezeCooldownRemaining_, deltaTime)) TryFreeze();

  // Remembered rather than acted on at once. If armor and cooldown end in the same step, the old
  // armor must first stop and pay its stacks; an earlier TryArmor would be refused because armor
  // was still running.
  const bool armorIsReady = RunsOut(armorCooldownRemaining_, deltaTime);
  if (RunsOut(armorRemaining_, deltaTime))
    TryConsume(CataclysmType::Ossification, OssificationArmorStackCost);
  if (armorIsReady) TryArmor();

  // Burn reads the stack count before Tick gets to change it, and the feedbacks follow once both
  // are done.
  Burn(deltaTime);
  for (CataclysmStackRuntime& stack : stacks_) stack.Tick(deltaTime);
  RefreshFullStackFeedbacks();
  std::erase_if(marks_, [&](MarkedEvent& mark) { return (mark.remaining -= deltaTime) <= 0; });
}

// Stack effects.

void CharacterCataclysm::OnCataclysmStacksChanged(CataclysmType type) {
  if (type == CataclysmType::PyroErosion) TryExplode();
  if (type == CataclysmType::Frostbite) TryFreeze();
  if (type == CataclysmType::Ossification) TryArmor();
}

void CharacterCataclysm::Burn(float deltaTime) {
  CataclysmStackRuntime& radiation = stacks_[size_t(CataclysmType::Radiation)];
  const int ticks = radiation.ConsumeEffectTicks(deltaTime, RadiationTickInterval);
  // Several ticks in one long step become a single larger hit: at 0.02 for each tick and 1000
  // maximum health, two ticks deal 40. With no ticks the amount is 0 and HitOwner does nothing.
  HitOwner(CataclysmType::Radiation, GetRadiationDamagePercent(radiation.StackCount()) * float(ticks),
           DamageType::Magical, "Cataclysm.Radiation");
}

void CharacterCataclysm::TryExplode() {
  const int count = ActiveCount(CataclysmType::PyroErosion);
  if (count < PyroErosionMaxStacks || !owner_.IsAlive() || explosionCooldownRemaining_ > 0) return;
  // Set before the hit, so stacks added while the damage is handled cannot start a second
  // explosion.
  explosionCooldownRemaining_ = PyroErosionExplosionCooldown;
  if (ICharacterView* view = owner_.OwnerCharacter()) view->PlayPyroErosionExplosionFeedback();
  HitOwner(CataclysmType::PyroErosion, GetPyroErosionExplosionDamagePercent(count), DamageType::Magical,
           "Cataclysm.PyroErosionExplosion");
  // Paid after the hit, because HitOwner reads the source to credit from this same stack.
  TryConsume(CataclysmType::PyroErosion, PyroErosionExplosionStackCost);
}

void CharacterCataclysm::TryFreeze() {
  const int count = ActiveCount(CataclysmType::Frostbite);
  if (count < FrostbiteMaxStacks || !owner_.IsAlive()) return;
  if (freezeRemaining_ > 0 || freezeCooldownRemaining_ > 0) return;
  // The cooldown starts only when this timer ends, so the shortest gap between two freezes is the
  // duration plus the cooldown. Setting it before the hit also keeps TryFreeze from starting again
  // while the damage is handled.
  freezeRemaining_ = FrostbiteFreezeDuration;
  HitOwner(CataclysmType::Frostbite, GetFrostbiteBurstDamagePercent(count), DamageType::Physical,
           "Cataclysm.FrostbiteBurst");
  owner_.ApplyStun(FrostbiteFreezeDuration, "");
  if (ICharacterView* view = owner_.OwnerCharacter()) view->PlayFrostbiteFreezeFeedback();
  TryConsume(CataclysmType::Frostbite, FrostbiteFreezeStackCost);
}

void CharacterCataclysm::TryArmor() {
  if (ActiveCount(CataclysmType::Ossification) < OssificationMaxStacks || !owner_.IsAlive()) return;
  if (armorRemaining_ > 0 || armorCooldownRemaining_ > 0) return;
  armorRemaining_ = OssificationArmorDuration;
  // Unlike the freeze cooldown, this one runs alongside the effect. The stacks also stay until the
  // armor ends, when Update takes their cost.
  armorCooldownRemaining_ = OssificationArmorCooldown;
  owner_.AddTimedState(TimedState::DamageImmune, OssificationArmorDuration);
  if (ICharacterView* view = owner_.OwnerCharacter()) view->PlayOssificationArmorFeedback();
}

// The hit has no attacker, but is credited to the side that applied the stacks.
void CharacterCataclysm::HitOwner(CataclysmType cause, float maxHealthPercent, DamageType type,
                                  Name sourceId) {
  // The percentage is a fraction: 200 maximum health at 0.1 gives 20. Negative maximum health
  // counts as zero.
  const float amount = std::max(owner_.Stats().maxHealth.GetValue(), 0.0f) * maxHealthPercent;
  if (amount <= 0) return;
  const CharacterPtr source = stacks_[size_t(cause)].LastSourceRuntime();
  // If the source no longer exists or has no side, hasSourceSide is false and the Player value
  // below is only a filler.
  const auto side = source ? source->Side() : std::nullopt;
  owner_.ReceiveDamage({.baseDamage = amount,
                        .type = type,
                        .critMultiplier = 1,
                        .ignoreDodgeRatePercent = 1,
                        .suppressCataclysm = true,
                        .sourceKind = DamageSourceKind::Cataclysm,
                        .cataclysmType = cause,
                        .hasSourceSide = side.has_value(),
                        .sourceSide = side.value_or(BattleSide::Player),
                        .sourceId = sourceId});
}

void CharacterCataclysm::RefreshFullStackFeedbacks() {
  ICharacterView* view = owner_.OwnerCharacter();
  if (!view) return;
  const auto isFull = [&](CataclysmType type) {
    // A dead character shows no full stack, whatever it still holds. The maximum must be above
    // zero for these types, or an empty stack would count as full.
    return owner_.IsAlive() && ActiveCount(type) >= GetMaxStackCount(type);
  };
  view->SetWeatheringFullStackFeedbackActive(isFull(CataclysmType::Weathering));
  view->SetRadiationFullStackFeedbackActive(isFull(CataclysmType::Radiation));
}
