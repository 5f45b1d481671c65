/*
 * Sweeps a glow up the character's picture while the picture swells and shrinks back. Play starts
 * the routine through the character, replacing a running one; EnsureSweep makes the glow once, as
 * a child of the picture, and keeps it for later plays. Reset hides the glow and restores the
 * scale to 1.
 */
#include "battle/show/skill_telegraph.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "battle/show/battle_show.h"
#include "battle/units/character_base.h"
#include "engine/core/clock.h"
#include "engine/draw/sprite.h"

float SkillTelegraph::GetDuration() const {
  if (!enabled) return 0;
  const float longest = std::max(duration, 0.01f), windup = character_.cast.WindupTime();
  // With a duration of 0.28, a wind-up of 0.2 gives 0.2, one of 1 gives 0.28, and no wind-up also
  // gives 0.28.
  return windup > 0 ? std::max(std::min(windup, longest), 0.01f) : longest;
}

void SkillTelegraph::Play(float seconds) {
  if (seconds <= 0 || !enabled || !BattleShow::Watched() || !EnsureSweep()) return;
  routine_.Stop();
  routine_ = character_.StartLook(Run(seconds));
}

Sprite* SkillTelegraph::EnsureSweep() {
  Sprite* picture = character_.BodySprite();
  if (!picture) return nullptr;
  if (!sweep_)
    sweep_ = picture->Object().AddChild("SkillTelegraphSweep").Add<Sprite>({.picture = "effects/fx-glow"});
  sweep_->SetOrder(picture->Order() + 2);
  return sweep_.Get();
}

Routine SkillTelegraph::Run(float seconds) {
  const Ref<Sprite> sweep = sweep_, picture = character_.BodySprite();
  const Vec2 size = picture->LocalSize();
  const float height = std::max(size.y * std::clamp(sweepHeight, 0.05f, 1.0f), 0.05f);
  // For a picture 1 high and a glow 0.26 high this is 0.63, so at the end the glow's lower edge
  // lies on the picture's upper edge at 0.5.
  const float top = (size.y + height) / 2;  // just above the picture; it begins just below
  sweep->SetSize({std::max(size.x * std::max(sweepWidth, 1.0f), 0.1f), height});
  sweep->SetVisible(true);
  for (float elapsed = 0; elapsed < seconds;) {
    elapsed += Clock::Delta();
    // The pulse goes from 0 to 1 and back to 0, so glow and scale begin and end without a jump.
    const float age = Clamp01(elapsed / seconds), pulse = std::sin(age * std::numbers::pi_v<float>);
    sweep->Object().SetLocalPosition({0, Lerp(-top, top, age)});
    sweep->SetTint(sweepColor.WithAlpha(sweepColor.a * pulse));
    picture->Object().SetLocalScale(1 + std::max(scaleBoost, 0.0f) * pulse);
    co_await NextFrame();
  }
  Reset();
}

void SkillTelegraph::Reset() {
  routine_.Stop();
  if (sweep_) sweep_->SetVisible(false);
  if (Sprite* picture = character_.BodySprite()) picture->Object().SetLocalScale(1);
}
