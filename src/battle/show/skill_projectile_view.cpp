/*
 * Flies a projectile from start to target and reports its arrival. Spawn fixes the flight time;
 * OnUpdate first uses up the launch delay, then counts the flight, places the object and at the
 * end calls Arrive, which shows the impact, destroys the object and runs the callback. An
 * unwatched battle skips the pictures but keeps the delay, the flight time and the callback. Looks
 * and impacts come from pools named in the style, with plain sprites when a pool gives nothing.
 */
#include "battle/show/skill_projectile_view.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "battle/show/battle_show.h"
#include "battle/show/battle_temporary_objects.h"
#include "battle/show/pooled_impact_tint_controller.h"
#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/core/text.h"
#include "engine/draw/line.h"
#include "engine/draw/sprite.h"
#include "kit/obj_pools.h"

namespace {

constexpr float Pi = std::numbers::pi_v<float>;

// A template is named after its pool; the caller owns the object that it takes.
SceneObject* TakeTemplate(const std::string& name) {
  // A blank name, no pools or an empty-handed pool all give null, which sends the caller on to its
  // next choice.
  ObjPools* pools = IsBlank(name) ? nullptr : ObjPools::Instance();
  return pools ? pools->GetPooledObject(name) : nullptr;
}

float ValueAt(const Curve& curve, float t, float otherwise) {
  return curve.keys.empty() ? otherwise : curve.At(t);
}

// Grows and fades, then destroys itself.
class FallbackImpactView : public Component {
 public:
  float size = 0.4f;
  Color color;

 private:
  static constexpr float Seconds = 0.16f;
  void OnUpdate() override {
    elapsed_ += Clock::Delta();
    const float age = Clamp01(elapsed_ / Seconds);
    // At half age, with size 1, the alpha is 0.425 and the scale 0.7.
    Get<Sprite>().SetTint(color.WithAlpha(0.85f * (1 - age)));
    Object().SetLocalScale(size * (0.4f + 0.6f * age));
    if (age >= 1) Object().Destroy();
  }
  float elapsed_ = 0;
};

void ShowImpact(const SkillProjectileStyleSO& style, SceneObject& impact, Vec2 place) {
  impact.SetWorldPosition(place);
  impact.SetLocalScale(impact.LocalScale() * std::max(style.impactScale, 0.01f));
  // Tinted before it is switched on, so it doesn't start in the colours of an earlier use.
  impact.FindOrAdd<PooledImpactTintController>().ApplyTint(style.impactColor);
  impact.SetActive(true);
}

void ShowPlainImpact(const SkillProjectileStyleSO& style, Vec2 place) {
  SceneObject& impact = AddTemporaryBattleObject("SkillProjectileImpact", place);
  impact.SetLocalScale(0.3f * style.impactScale);
  impact.Add<Sprite>(
      {.picture = style.fallbackSprite, .tint = style.impactColor, .order = style.sortingOrder + 1});
  auto& view = impact.Add<FallbackImpactView>();
  view.size = std::max(style.impactScale, 0.1f);
  view.color = style.impactColor;
}

}  // namespace

SkillProjectileView* SkillProjectileView::Spawn(const SkillProjectileStyleSO* style, Vec2 start, Vec2 target,
                                                std::function<void()> onImpact, float launchDelay,
                                                bool spawnImpactOnArrival) {
  if (!style) return nullptr;
  SceneObject& object = AddTemporaryBattleObject("SkillProjectileView", start);
  auto& view = object.Add<SkillProjectileView>();
  view.style_ = style;
  // Place measures its first step from lastPlace_, so that must begin at the start too.
  view.start_ = view.lastPlace_ = start;
  view.target_ = target;
  const float shortest = std::max(style->minFlightDuration, 0.01f);
  // Distance 6 at speed 12 takes 0.5 s; with a maximum of 0.4 it takes 0.4. The upper limit is
  // raised to the lower one if needed, since clamp requires them in order.
  view.flightDuration_ = std::clamp(Distance(start, target) / std::max(style->speed, 0.01f), shortest,
                                    std::max(style->maxFlightDuration, shortest));
  view.launchDelay_ = std::max(launchDelay, 0.0f);
  view.spawnImpactOnArrival_ = spawnImpactOnArrival;
  view.onImpact_ = std::move(onImpact);
  // Without a delay the look is there at once; otherwise OnUpdate builds it when the delay has run
  // out.
  if (view.launchDelay_ <= 0) view.BuildLook();
  return &view;
}

void SkillProjectileView::BuildLook() {
  launched_ = true;
  if (!BattleShow::Watched()) return;
  if (SceneObject* look = TakeTemplate(style_->projectilePrefab)) {
    // As a child it moves and turns with this object; its own transform is reset so that nothing
    // is added to the path.
    look->SetParent(Object());
    look->SetLocalPosition({});
    look->SetLocalRotation(0);
    look->SetLocalScale(1);
    look->SetActive(true);
    return;
  }
  SceneObject& body = Object().AddChild("Body");
  body.SetLocalScale({std::max(style_->bodyLength, 0.01f), std::max(style_->bodyThickness, 0.01f)});
  body.Add<Sprite>(
      {.picture = style_->fallbackSprite, .tint = style_->bodyColor, .order = style_->sortingOrder});
  if (!style_->runtimeTrailEnabled) return;
  const float width = style_->bodyThickness * std::max(style_->trailStartWidthMultiplier, 0.0f);
  Object().Add<Trail>({.time = std::max(style_->trailTime, 0.01f),
                       .startWidth = std::max(width, 0.001f),
                       .endWidth = std::max(style_->trailEndWidth, 0.001f),
                       .startColor = style_->trailColor,
                       .endColor = style_->trailColor.WithAlpha(0),
                       .order = style_->sortingOrder - 1});
}

void SkillProjectileView::OnUpdate() {
  if (!launched_) {
    launchDelay_ -= Clock::Delta();
    if (launchDelay_ > 0) return;
    BuildLook();
  }
  elapsed_ += Clock::Delta();
  const float t = Clamp01(elapsed_ / flightDuration_);
  if (BattleShow::Watched()) Place(t);
  if (t >= 1) Arrive();
}

void SkillProjectileView::Place(float t) {
  // Without a curve the arc is half a sine wave: nothing at both ends, the full arcHeight at t
  // 0.5.
  const float arc = ValueAt(style_->arcCurve, t, std::sin(Pi * t)) * style_->arcHeight;
  const Vec2 place = Lerp(start_, target_, ValueAt(style_->travelCurve, t, t)) + Vec2{0, arc};
  Object().SetWorldPosition(place);
  if (style_->rotateAlongPath || std::abs(style_->spinAngleAmplitude) > 0.01f) {
    Vec2 way = place - lastPlace_;
    // A step too short to have a clear direction uses the line from start to target, and angle 0
    // if that is short as well.
    if (way.Length() <= 0.01f) way = target_ - start_;
    const float angle = way.Length() > 0.01f ? way.AngleInDegrees() : 0;
    // The swing is 0 at both ends and largest in mid-flight. It is added to the path's angle, also
    // when only the swing is asked for.
    Object().SetLocalRotation(angle + std::sin(Pi * t) * style_->spinAngleAmplitude);
  }
  lastPlace_ = place;
}

void SkillProjectileView::Arrive() {
  if (spawnImpactOnArrival_) SpawnImpactVisual(style_, target_);
  Object().Destroy();
  // Moved to a local first, so the callback no longer depends on this object, which is already
  // marked for destruction.
  if (const auto onImpact = std::exchange(onImpact_, {})) onImpact();
}

// A pooled one, else one of its own, else a plain burst.
void SkillProjectileView::SpawnImpactVisual(const SkillProjectileStyleSO* style, Vec2 place) {
  if (!style || !BattleShow::Watched()) return;
  if (SceneObject* pooled = TakeTemplate(style->impactPoolTag)) {
    // If the battle ends before the particles do, the registry returns the object to its pool;
    // otherwise PooledParticleAutoReturn does.
    BattleTemporaryObjectRegistry::TrackPoolReturnOnBattleEnd(pooled, style->impactPoolTag);
    ShowImpact(*style, *pooled, place);
    pooled->FindOrAdd<PooledParticleAutoReturn>().Begin(style->impactPoolTag);
  } else if (SceneObject* own = TakeTemplate(style->impactPrefab)) {
    // This one has no way back to a pool, so at the end of the battle it is destroyed instead.
    BattleTemporaryObjectRegistry::TrackDestroyOnBattleEnd(own);
    ShowImpact(*style, *own, place);
  } else if (style->impactScale > 0) {
    ShowPlainImpact(*style, place);
  }
}
