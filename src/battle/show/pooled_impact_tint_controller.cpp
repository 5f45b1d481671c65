/*
 * Tints the particles, sprites and trails below its object. The first ApplyTint stores their
 * colours, and each call computes from that store, so an object used again with another tint
 * doesn't mix the two. The stored references are checked on each pass, since a child may be gone
 * by then.
 */
#include "battle/show/pooled_impact_tint_controller.h"

#include "engine/draw/line.h"
#include "engine/draw/sprite.h"

void PooledImpactTintController::ApplyTint(Color tint) {
  if (!cached_) CacheOriginalState();
  cached_ = true;
  for (const auto& [effect, original] : particles_)
    if (effect) effect->look.startColor = Retint(original, tint);
  for (const auto& [sprite, original] : sprites_)
    if (sprite) sprite->SetTint(RetintColor(original, tint));
  for (const auto& [trail, original] : trails_) {
    if (!trail) continue;
    trail->look.startColor = RetintColor(original.start, tint);
    trail->look.endColor = RetintColor(original.end, tint);
  }
}

void PooledImpactTintController::CacheOriginalState() {
  constexpr auto All = SceneObject::Which::All;
  for (auto* effect : Object().FindAllInChildren<Particles>(All))
    particles_.emplace_back(effect, effect->look.startColor);
  for (auto* sprite : Object().FindAllInChildren<Sprite>(All))
    sprites_.emplace_back(sprite, sprite->Look().tint);
  for (auto* trail : Object().FindAllInChildren<Trail>(All))
    trails_.emplace_back(trail, TrailColors{trail->look.startColor, trail->look.endColor});
}

// The tint gives the hue and most of the saturation; light, dark and alpha stay the effect's own.
Color PooledImpactTintController::RetintColor(Color source, Color tint) {
  if (tint.a <= 0) return tint.WithAlpha(0);
  const float alpha = source.a * tint.a;
  // White has no saturation, so the mix below would turn the effect almost grey; here only the
  // alpha changes.
  if (tint.r >= 0.999f && tint.g >= 0.999f && tint.b >= 0.999f) return source.WithAlpha(alpha);
  // Saturation 1 under a tint of 0.5 gives 0.35 * 0.15 + 0.5 * 0.85 = 0.4775. Brightness is scaled
  // by 0.8 for a black tint up to 1.15 for a full one.
  const Hsv from = ToHsv(source), to = ToHsv(tint);
  return FromHsv({.h = to.h,
                  .s = Clamp01(Lerp(0.35f * from.s, to.s, 0.85f)),
                  .v = Clamp01(from.v * Lerp(0.8f, 1.15f, Clamp01(to.v)))},
                 alpha);
}

StartColor PooledImpactTintController::Retint(const StartColor& source, Color tint) {
  StartColor result = source;
  result.color = RetintColor(source.color, tint);
  result.secondColor = RetintColor(source.secondColor, tint);
  for (Gradient* gradient : {&result.gradient, &result.secondGradient})
    for (Gradient::Key& key : gradient->keys) key.color = RetintColor(key.color, tint);
  return result;
}
