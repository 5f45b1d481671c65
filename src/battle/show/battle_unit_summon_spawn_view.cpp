/*
 * Grows a summoned unit to its rest scale, either on the spot or during a hop from a given world
 * position. Both ways begin with ResetVisual, so a replay never starts from a half-grown size.
 */
#include "battle/show/battle_unit_summon_spawn_view.h"

#include <algorithm>

#include "battle/show/battle_show.h"
#include "battle/units/battle_unit_motion.h"

void BattleUnitSummonSpawnView::PlaySpawnAnimation() {
  ResetVisual();
  if (!BattleShow::Watched()) return;
  Object().SetLocalScale(restScale_ * std::clamp(startScaleMultiplier, 0.01f, 1.0f));
  motion_ = Motions::Scale(Object(), restScale_, std::max(duration, 0.01f)).With(Ease::OutBack);
}

float BattleUnitSummonSpawnView::PlaySpawnAnimationFrom(Vec2 sourceWorldPosition, float durationMultiplier) {
  ResetVisual();
  const float seconds = std::max(std::max(durationMultiplier, 0.01f) * duration, 0.01f);
  // Unwatched, the same time is returned without motion: a duration of 0.22 with a multiplier of 2
  // gives 0.44 seconds.
  if (!BattleShow::Watched()) return seconds;
  SceneObject& body = Object();
  // The unit already stands at its destination, which must be read before it is moved to the
  // source.
  const Vec2 end = body.WorldPosition();
  body.SetWorldPosition(sourceWorldPosition);
  body.SetLocalScale(restScale_ * std::clamp(startScaleMultiplier, 0.01f, 1.0f));
  const Motion hop = Motions::Hop(body, end, std::max(jumpHeight, 0.0f), seconds);
  const Motion growth = Motions::Scale(body, restScale_, seconds);
  // A unit that was pushed meanwhile lands on its current cell.
  hop.OnDone([this] {
    if (auto* motion = Find<BattleUnitMotion>()) motion->SnapToOrigin();
  });
  motion_ = Motions::Together({hop.With(Ease::OutQuad), growth.With(Ease::OutBack)});
  return seconds;
}

void BattleUnitSummonSpawnView::ResetVisual() {
  // Read only once, because later the scale may be that of a growth in progress.
  if (!hasRestScale_) restScale_ = Object().LocalScale();
  hasRestScale_ = true;
  motion_.Stop();
  Object().SetLocalScale(restScale_);
}
