/*
 * Draws a guardian's active protection with lines on a scene object of its own, registered under
 * the guardian. Play creates the view, OnUpdate advances its timers, asks the module for the
 * protected allies at short intervals and redraws, and Stop destroys or fades it. The guardian's
 * damage event only sets a flash and flow timers, which later updates turn into drawing. Each ally
 * has a bundle whose opacity follows its desired flag, so a change of targets fades lines in and
 * out instead of switching them.
 */
#include "skills/modules/hero/guardian_tether.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "battle/show/battle_show.h"
#include "battle/show/battle_temporary_objects.h"
#include "battle/units/character_base.h"
#include "engine/core/clock.h"
#include "engine/draw/line.h"
#include "skills/modules/hero/guardian_protection.h"
#include "skills/per_caster.h"
#include "skills/skill_targets.h"

namespace {

constexpr float HalfTurn = std::numbers::pi_v<float>, FullTurn = 2 * HalfTurn;
constexpr float BurstSeconds = 0.55f, FlashSeconds = 0.22f, FlowSeconds = 0.34f, TargetRefreshSeconds = 0.1f;

const PerCaster<Ref<GuardianProtectionVfxController>> ActiveViews{};

void TintLine(Line& line, Color color, float opacity) {
  line.look.startColor = line.look.endColor = color.WithAlpha(color.a * Clamp01(opacity));
}

// Dividing by one less than the point count puts the last point on the first and closes the shape:
// 7 points lie 60 degrees apart and draw a hexagon. The count must be at least 2, or the division
// is by zero.
void SetEllipse(Line& line, int pointCount, Vec2 center, Vec2 radii) {
  line.points.clear();
  for (int k = 0; k < pointCount; ++k) {
    const float angle = FullTurn * float(k) / float(pointCount - 1);
    line.points.push_back(center + Vec2{std::cos(angle), std::sin(angle)} * radii);
  }
}

}  // namespace

void GuardianProtectionVfxController::Play(const GuardianProtectionSkillModuleSO& module,
                                           const CharacterPtr& guardian) {
  if (!BodyOf(guardian) || !BattleShow::Watched()) return;
  // A recast destroys the old view at once, so its burst starts anew and two sets of tethers never
  // overlap.
  Stop(*guardian, true);
  SceneObject& object = CurrentRoot()->AddChild("GuardianProtectionVfx_" + guardian->CharacterId());
  auto& view = object.Add<GuardianProtectionVfxController>();
  view.Initialize(module, guardian);
  ActiveViews.Of(*guardian) = view;
  BattleTemporaryObjectRegistry::TrackDestroyOnBattleEnd(&object);
}

void GuardianProtectionVfxController::Stop(const CharacterRuntime& guardian, bool immediate) {
  const auto* entry = ActiveViews.Find(guardian);
  GuardianProtectionVfxController* view = entry ? entry->Get() : nullptr;
  // The entry goes before the view does. A view that fades from here on is no longer registered,
  // so a new cast can take the place while the old one finishes.
  ActiveViews.Erase(guardian);
  if (!view) return;
  if (immediate)
    view->Object().Destroy();
  else
    view->BeginFade();
}

void GuardianProtectionVfxController::Initialize(const GuardianProtectionSkillModuleSO& module,
                                                 const CharacterPtr& guardian) {
  // The module and the guardian must be set before the calls below: CreateLine reads width and
  // sorting order from the module, and RefreshTargets asks it about the guardian.
  module_ = &module;
  guardian_ = guardian;
  Listen(guardian->DamageResolved, [this](CharacterRuntime&, const DamageInfo& info,
                                          const DamageResult& result) { OnGuardianHit(info, result); });
  castRing_ = CreateLine("CastRing", module.vfxCoreColor, 1.8f, 1);
  shieldRing_ = CreateLine("ShieldFlash", module.vfxGlowColor, 1.4f, 2);
  RefreshTargets();
  // A step of zero seconds places the burst before the first update; new tethers still have
  // opacity 0.
  UpdateVisuals(0);
}

// The entry reads as missing unless a newer view has taken it.
void GuardianProtectionVfxController::OnDestroy() {
  if (const auto* entry = ActiveViews.Find(*guardian_); entry && !entry->Get()) ActiveViews.Erase(*guardian_);
}

void GuardianProtectionVfxController::OnUpdate() {
  const float dt = Clock::Delta();
  castElapsed_ += dt;
  sharedDamageFlash_ = std::max(sharedDamageFlash_ - dt / FlashSeconds, 0.0f);
  // The fade is one-way: nothing clears the flag again, and a new cast brings a new view.
  if (!guardian_->IsAlive() || !guardian_->HasTimedState(GuardianProtectionSkillModuleSO::ActiveStateKey))
    BeginFade();
  if (fading_) {
    // With a fade of 0.2 seconds, a frame of 0.05 takes a quarter of the opacity.
    globalOpacity_ -= dt / module_->VfxFadeDuration();
    if (globalOpacity_ <= 0) return Object().Destroy();
  } else if ((targetRefreshRemaining_ -= dt) <= 0) {
    targetRefreshRemaining_ = TargetRefreshSeconds;
    RefreshTargets();
  }
  UpdateVisuals(dt);
}

void GuardianProtectionVfxController::OnGuardianHit(const DamageInfo& info, const DamageResult& result) {
  // Only a share that really cost the guardian health is shown. Each desired tether then plays the
  // flow, not just that of the ally who was hit, and a further hit restarts it.
  if (!info.isSharedDamage || result.appliedDamage <= 0) return;
  sharedDamageFlash_ = 1;
  for (TetherBundle& bundle : bundles_)
    if (bundle.desired) bundle.flowRemaining = FlowSeconds;
}

Line& GuardianProtectionVfxController::CreateLine(const std::string& name, Color color, float widthFactor,
                                                  int orderOffset) {
  const float width = std::max(widthFactor * module_->VfxTetherWidth(), 0.002f);
  return Object().AddChild(name).Add<Line>({.startWidth = width,
                                            .endWidth = width,
                                            .startColor = color,
                                            .endColor = color,
                                            .order = module_->vfxSortingOrder + orderOffset});
}

GuardianProtectionVfxController::TetherBundle GuardianProtectionVfxController::CreateBundle(
    const CharacterPtr& target) {
  TetherBundle bundle;
  bundle.target = target;
  // The first strand is the full-width core and the others are thinner. They start clear because
  // UpdateTether sets colour and opacity at each drawing.
  for (int i = 0; i < module_->VfxStrandCount(); ++i)
    bundle.strands.emplace_back(
        CreateLine("Tether_" + std::to_string(i), Color::Clear, i == 0 ? 1 : 0.7f, 0));
  bundle.flow = CreateLine("SharedDamageFlow", module_->vfxFlowColor.WithAlpha(0), 2.2f, 3);
  bundle.flow->SetVisible(false);
  return bundle;
}

void GuardianProtectionVfxController::RefreshTargets() {
  // All flags are dropped and then raised again for the current choice. An ally that returns
  // during its fade gets its old bundle back and brightens from the opacity it still has.
  for (TetherBundle& bundle : bundles_) bundle.desired = false;
  for (const CharacterPtr& target : module_->CollectProtectedTargetsForVfx(guardian_)) {
    const auto found = std::ranges::find(bundles_, target, &TetherBundle::target);
    if (found == bundles_.end())
      bundles_.push_back(CreateBundle(target));
    else
      found->desired = true;
  }
}

void GuardianProtectionVfxController::BeginFade() {
  fading_ = true;
  for (TetherBundle& bundle : bundles_) bundle.desired = false;
}

void GuardianProtectionVfxController::UpdateVisuals(float dt) {
  UpdateCastBurst();
  // Erasing returns the next bundle, so the loop steps forward by itself only when the bundle
  // stays.
  for (auto bundle = bundles_.begin(); bundle != bundles_.end();)
    bundle = UpdateBundle(*bundle, dt) ? bundle + 1 : bundles_.erase(bundle);
}

void GuardianProtectionVfxController::UpdateCastBurst() {
  CharacterBase* body = BodyOf(guardian_);
  const float age = castElapsed_ / BurstSeconds, rest = 1 - age;
  const bool shown = body && age < 1;
  castRing_->SetVisible(shown);
  shieldRing_->SetVisible(shown);
  if (!shown) return;
  const Vec2 place = body->Object().WorldPosition();
  // The ring grows fast and then slows: halfway through, rest is 0.5, the growth is 1 - 0.25 =
  // 0.75, and the factor is 0.12 + 0.93 * 0.75, about 0.82 of its final range up to 1.05.
  SetEllipse(*castRing_, 40, place - Vec2{0, 0.2f}, Vec2{1, 0.38f} * (0.12f + 0.93f * (1 - rest * rest)));
  TintLine(*castRing_, module_->vfxCoreColor, rest * globalOpacity_);
  SetEllipse(*shieldRing_, 7, place + Vec2{0, 0.28f}, Vec2{1, 1.15f} * (0.32f + 0.2f * age));
  TintLine(*shieldRing_, module_->vfxGlowColor, rest * globalOpacity_ * 0.85f);
}

bool GuardianProtectionVfxController::UpdateBundle(TetherBundle& bundle, float dt) {
  CharacterBase *guardian = BodyOf(guardian_), *target = BodyOf(bundle.target);
  const bool valid = guardian && target && bundle.target->IsAlive(), wanted = valid && bundle.desired;
  bundle.opacity = Clamp01(bundle.opacity + (wanted ? dt : -dt) / module_->VfxFadeDuration());
  if (!wanted && bundle.opacity <= 0) {
    // The lines are children of the view's object, not of the bundle, so erasing the bundle alone
    // would leave them in the scene.
    for (const Ref<Line>& strand : bundle.strands) strand->Object().Destroy();
    bundle.flow->Object().Destroy();
    return false;
  }
  if (!valid) return true;  // keeps its last drawing
  const Vec2 lift{0, module_->vfxAnchorHeight};
  const Vec2 start = guardian->Object().WorldPosition() + lift, end = target->Object().WorldPosition() + lift;
  UpdateTether(bundle, start, end);
  UpdateFlow(bundle, start, end, dt);
  return true;
}

void GuardianProtectionVfxController::UpdateTether(const TetherBundle& bundle, Vec2 start, Vec2 end) const {
  const Vec2 span = end - start;
  // Anchors that almost coincide have no usable direction, so the wave then swings straight up and
  // down.
  const Vec2 side = span.Length() > 0.01f ? Vec2{-span.y, span.x}.Normalized() : Vec2{0, 1};
  const float time = float(Clock::Now());
  // At rest the pulse moves between 0.76 and 0.92. A fresh hit lifts it to at least 1.11, and
  // TintLine caps the resulting opacity at 1.
  const float pulse = 0.84f + 0.08f * std::sin(1.8f * time) + 0.35f * sharedDamageFlash_;
  const int pointCount = module_->VfxPointCount();
  for (size_t i = 0; i < bundle.strands.size(); ++i) {
    Line& strand = *bundle.strands[i];
    // Each strand starts a fraction of a turn later, with three strands at 0, 1/3 and 2/3, so that
    // they weave around each other.
    const float phase = float(i) / float(bundle.strands.size()) + time * module_->VfxWaveSpeed();
    strand.points.clear();
    for (int k = 0; k < pointCount; ++k) {
      const float along = float(k) / float(pointCount - 1);
      // The first sine is 0 at both ends and 1 in the middle, which pins the strands to the
      // anchors while the second one travels.
      const float wave = std::sin(HalfTurn * along) * std::sin(FullTurn * (phase + along));
      strand.points.push_back(start + span * along + side * (wave * module_->VfxWaveAmplitude()));
    }
    TintLine(strand, i == 0 ? module_->vfxCoreColor : module_->vfxGlowColor,
             bundle.opacity * globalOpacity_ * pulse);
  }
}

void GuardianProtectionVfxController::UpdateFlow(TetherBundle& bundle, Vec2 guardianAnchor, Vec2 targetAnchor,
                                                 float dt) const {
  Line& flow = *bundle.flow;
  flow.SetVisible(bundle.flowRemaining > 0);
  if (bundle.flowRemaining <= 0) return;
  bundle.flowRemaining = std::max(bundle.flowRemaining - dt, 0.0f);
  // The dash runs from the ally to the guardian, the way the damage goes. With 0.17 of 0.34
  // seconds left, the head is at 0.5 and the tail at 0.4.
  const float head = 1 - bundle.flowRemaining / FlowSeconds, tail = std::max(head - 0.1f, 0.0f);
  flow.points = {Lerp(targetAnchor, guardianAnchor, tail), Lerp(targetAnchor, guardianAnchor, head)};
  TintLine(flow, module_->vfxFlowColor, std::sin(HalfTurn * head) * bundle.opacity * globalOpacity_);
  // This must follow TintLine, which gives both ends the same alpha; clearing the start makes the
  // tail fade out.
  flow.look.startColor.a = 0;
}
