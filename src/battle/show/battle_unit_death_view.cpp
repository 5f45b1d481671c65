/*
 * Fades a dead unit's sprites out through their dissolve effect, in a routine that runs after an
 * optional delay. isPlaying_ blocks a second start until the routine ends or a reset clears it.
 */
#include "battle/show/battle_unit_death_view.h"

#include <algorithm>

#include "battle/show/battle_show.h"
#include "battle/show/character_hud.h"
#include "battle/units/battle_unit_motion.h"
#include "engine/core/clock.h"
#include "engine/draw/sprite.h"

void BattleUnitDeathView::PlayDeathSequence(bool snapToOrigin) {
  if (!Working() || isPlaying_ || dissolveRenderers.empty()) return;
  if (auto* motion = Find<BattleUnitMotion>(); motion && snapToOrigin) motion->SnapToOrigin();
  if (auto* hud = Find<CharacterHudBinder>()) hud->SetHudVisible(false);
  isPlaying_ = true;
  routine_ = StartRoutine(Dissolve());
}

Routine BattleUnitDeathView::Dissolve() {
  // Shows the intact picture during the delay, with the edge settings already in place.
  Apply(0);
  if (dissolveDelay > 0) co_await Wait(dissolveDelay);
  const float seconds = std::max(dissolveDuration, 0.01f);
  for (float elapsed = 0; elapsed < seconds;) {
    elapsed += Clock::Delta();
    // Time runs on unwatched too, so the sequence keeps its length and only the drawing is
    // skipped.
    if (BattleShow::Watched()) Apply(elapsed / seconds);
    co_await NextFrame();
  }
  for (const Ref<Sprite>& picture : dissolveRenderers)
    if (picture) picture->SetVisible(false);
  isPlaying_ = false;
}

void BattleUnitDeathView::ResetToAliveState() {
  routine_.Stop();
  isPlaying_ = false;
  // Also makes the sprites visible again, which the end of a dissolve has hidden.
  Apply(0);
  if (auto* hud = Find<CharacterHudBinder>()) hud->SetHudVisible(true);
}

void BattleUnitDeathView::Apply(float amount) {
  for (const Ref<Sprite>& picture : dissolveRenderers) {
    if (!picture) continue;
    picture->SetVisible(true);
    picture->effects.dissolveAmount = Clamp01(amount);
    picture->effects.dissolveEdgeWidth = std::max(dissolveEdgeWidth, 0.0001f);
    picture->effects.dissolveEdgeColor = dissolveEdgeColor;
    picture->effects.dissolveNoiseScale = std::max(dissolveNoiseScale, 0.0f);
  }
}
