/*
 * Shows what happens to a character: a flash on its body sprite, popups above it and pooled
 * effects at its position. Damage and status popups share one path, which takes an object from the
 * pool, tracks it for the battle's end and spreads quick successions over three lanes. In an
 * unwatched battle nothing is shown.
 */
#include "battle/show/hit_feedback.h"

#include <algorithm>

#include "battle/show/battle_show.h"
#include "battle/show/battle_temporary_objects.h"
#include "battle/units/character_base.h"
#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "engine/draw/sprite.h"
#include "kit/obj_pools.h"

// The flash.

void HitFeedback::PlayHitFlash() {
  const CharacterPtr& character = character_.Runtime();
  if (!enableHitFlash || !BattleShow::Watched() || !character_.BodySprite()) return;
  if (character && character->IsPendingRevive()) return;
  // A new hit starts again at full strength, and only one routine may write the flash values.
  flash_.Stop();
  flash_ = character_.StartLook(FadeFlash());
}

Routine HitFeedback::FadeFlash() {
  const Ref<Sprite> picture = character_.BodySprite();
  const float seconds = std::max(hitFlashDuration, 0.01f);
  // The sprite can disappear between two frames, so it is checked before each step and once more
  // after the loop.
  for (float elapsed = 0; elapsed < seconds && picture;) {
    elapsed += Clock::Delta();
    picture->effects.flashColor = hitFlashColor;
    picture->effects.flashStrength = 1 - Clamp01(elapsed / seconds);
    co_await NextFrame();
  }
  if (picture) picture->effects.flashStrength = 0;
}

void HitFeedback::Reset() {
  flash_.Stop();
  Sprite* picture = character_.BodySprite();
  if (!picture) return;
  picture->effects.flashStrength = 0;
  // The flash never touches the tint; this clears what other effects have left there.
  picture->SetTint(Color::White);
}

// Numbers and words.

void HitFeedback::ShowDamagePopup(const DamageResult& result) {
  if (!result.ShouldShowPopup() || !BattleShow::Watched()) return;
  // A dodge shows its word in place of the number.
  Popup(result.isDodged ? "闪避" : std::to_string(RoundToInt(result.finalDamage)), result.PopupType(),
        result.type);
}

void HitFeedback::ShowStatusPopup(const std::string& content) {
  if (IsBlank(content) || !BattleShow::Watched()) return;
  Popup(content, DamagePopupType::Status, DamageType::Physical);
}

static float RiseOf(DamagePopupType type) {
  switch (type) {
    case DamagePopupType::CriticalDamage:
      return 1.15f;
    case DamagePopupType::Dodge:
      return 0.85f;
    case DamagePopupType::Status:
      return 0.75f;
    case DamagePopupType::None:
    case DamagePopupType::NormalDamage:
      break;
  }
  return 1;
}

void HitFeedback::Popup(std::string content, DamagePopupType type, DamageType damageType) {
  ObjPools* pools = ObjPools::Instance();
  SceneObject* object = pools ? pools->GetPooledObject(damagePopupPoolTag) : nullptr;
  if (!object) return;
  auto* popup = object->Find<DamageTextPopup>();
  // An object without the component cannot play or release itself, so it goes straight back.
  if (!popup) return pools->ReturnToPool(damagePopupPoolTag, *object);
  BattleTemporaryObjectRegistry::TrackPoolReturnOnBattleEnd(object, damagePopupPoolTag);

  // The lane sets both the starting place and the drift, so neighbours move further apart. The
  // third number in quick succession has sequence 2 and lane 1, to the right.
  const float lane = GetDamagePopupLane(AllocateDamagePopupSequence(type));
  const float lift = type == DamagePopupType::Status ? statusPopupLift : 0;
  popup->Play({.content = std::move(content),
               .popupType = type,
               .damageType = damageType,
               .worldPosition = character_.Object().WorldPosition() + damagePopupOffset +
                                Vec2{lane * damagePopupHorizontalSpread, lift},
               .moveOffset = {lane * damagePopupHorizontalMove,
                              RiseOf(type) * std::max(damagePopupVerticalMove, 0.01f)}});
}

int HitFeedback::AllocateDamagePopupSequence(DamagePopupType type) {
  // Words and numbers are counted apart, so a status word does not push the next number out of the
  // centre.
  RecentPopups& recent = type == DamagePopupType::Status ? recentWords_ : recentNumbers_;
  const double now = Clock::Now();
  // The window runs from the latest popup, not the first, so a steady stream keeps changing lanes
  // and only a long enough break returns to the centre.
  if (now - recent.lastTime > std::max(damagePopupRecentWindow, 0.01f)) recent.count = 0;
  recent.lastTime = now;
  return recent.count++;
}

// Centre, left, right, and again.
float HitFeedback::GetDamagePopupLane(int sequence) {
  // The sequence must not be negative, as the remainder is used as an index.
  constexpr float Lanes[] = {0, -1, 1};
  return Lanes[sequence % 3];
}

// Effects from the pools.

void HitFeedback::TryPlayHealImpact(float appliedHealing) {
  if (appliedHealing <= 0 || Clock::Now() - lastHealImpactTime_ < healImpactRecentWindow) return;
  // The time is noted only when an effect really started, so a failed attempt does not hold back
  // the next heal.
  if (PlayPooledEffect(healImpactPoolTag, healImpactOffset)) lastHealImpactTime_ = Clock::Now();
}

bool HitFeedback::PlayPooledEffect(const std::string& poolTag, Vec2 offset) {
  if (!character_.ActiveBattleRuntime() || !character_.Working()) return false;
  SceneObject* effect = TakePooledBattleEffect(poolTag, character_.Object().WorldPosition() + offset);
  if (!effect) return false;
  // A reused object may already have the component, so it is looked up before one is added. The
  // tag tells it which pool to return to.
  effect->FindOrAdd<PooledParticleAutoReturn>().Begin(poolTag);
  return true;
}
