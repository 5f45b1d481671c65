/*
 * Plays a pooled number or word. Play styles and places it, shifts it sideways into the camera's
 * view, lifts the popups it would cover, and starts the rise that ends with its return to the
 * pool. start_ ties these together: the rise is computed from it each frame, and a push by another
 * popup changes it.
 */
#include "battle/show/damage_text_popup.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/curve.h"
#include "engine/draw/camera.h"
#include "engine/draw/world_text.h"
#include "kit/obj_pools.h"

DamageTextPopup::Style DamageTextPopup::GetStyle(DamagePopupType popupType, DamageType damageType) {
  const bool isChemical = damageType == DamageType::Magical;
  switch (popupType) {
    case DamagePopupType::CriticalDamage:
      // Scale and duration are factors: a critical hit is 1.35 times as large and lasts 0.8 × 1.1
      // = 0.88 seconds by default.
      return {isChemical ? Color::Hex(0x3f7dff) : Color::Hex(0xff0000), 1.35f, 1.1f};
    case DamagePopupType::Dodge:
      return {Color::Hex(0xbff2ff), 1.15f, 0.9f};
    case DamagePopupType::Status:
      return {Color::Hex(0xffd138), 1.1f, 0.85f};
    case DamagePopupType::None:
    case DamagePopupType::NormalDamage:
      break;
  }
  return {isChemical ? Color::Hex(0x8ce6ff) : Color::White, 1, 1};
}

void DamageTextPopup::Play(const DamagePopupRequest& request) {
  auto* text = Object().FindInChildren<WorldText>(SceneObject::Which::All);
  if (!text) return;
  routine_.Stop();
  // Read once, so that a style's factor is never taken for part of the base scale when the object
  // is reused.
  if (!hasBaseScale_) baseScale_ = Object().LocalScale();
  hasBaseScale_ = true;

  const Style style = GetStyle(request.popupType, request.damageType);
  text->SetText(request.content);
  text->SetColor(style.color);
  text->SetAlpha(1);
  // Text, place and scale must be set before the shift and the push below, which measure the
  // text's bounds in the world.
  Object().SetWorldPosition(request.worldPosition);
  Object().SetLocalScale(baseScale_ * style.scale);
  Object().SetActive(true);
  const Vec2 offset = request.moveOffset.Length() > 0.01f ? request.moveOffset : moveOffset;
  start_ = request.worldPosition + Vec2{ShiftIntoView(offset), 0};
  Object().SetWorldPosition(start_);
  PushUpCovered(Object().Parent()->FindAllInChildren<DamageTextPopup>());
  routine_ = StartRoutine(Rise(offset, std::max(duration * style.duration, 0.01f)));
}

float DamageTextPopup::ShiftIntoView(Vec2 offset) const {
  const Camera* camera = Camera::Main();
  if (!camera) return 0;
  const Rect seen = camera->Seen(), text = GlyphBounds();
  // Counts the sideways drift as well. With the view's edge at -8, the text's at -8.3 and a drift
  // of -0.2, the text moves 0.5 to the right. If both sides stick out, the left one wins.
  const float beyondLeft = seen.min.x - text.min.x - std::min(offset.x, 0.0f);
  const float beyondRight = text.Max().x + std::max(offset.x, 0.0f) - seen.Max().x;
  return beyondLeft > 0 ? beyondLeft : -std::max(beyondRight, 0.0f);
}

// The text's bounds without the empty space above and below its glyphs. A margin at each side keeps
// two numbers from reading as one.
Rect DamageTextPopup::GlyphBounds() const {
  constexpr float GlyphShareOfLine = 0.8f, SideMargin = 0.1f;
  const Rect line = Object().FindInChildren<WorldText>()->WorldBounds();
  const Vec2 size{line.size.x + 2 * SideMargin, line.size.y * GlyphShareOfLine};
  return {line.Center() - size * 0.5f, size};
}

void DamageTextPopup::PushUpCovered(const std::vector<DamageTextPopup*>& popups) const {
  constexpr float Gap = 0.01f;
  for (DamageTextPopup* other : popups) {
    if (other == this || !GlyphBounds().Overlaps(other->GlyphBounds())) continue;
    const Vec2 lift{0, GlyphBounds().Max().y + Gap - other->GlyphBounds().min.y};
    // Moving the object alone would not last, because its rise sets the position from start_ in
    // the next frame.
    other->start_ += lift;
    other->Object().SetWorldPosition(other->Object().WorldPosition() + lift);
    // The lifted popup may now cover another, which is pushed up in turn.
    other->PushUpCovered(popups);
  }
}

Routine DamageTextPopup::Rise(Vec2 offset, float seconds) {
  // The text stays opaque for the first half of its rise and fades in the second.
  static const Curve rise = Curve::EaseInOut(0, 0, 1, 1), fade{{{0, 1}, {0.5f, 1}, {1, 0}}};
  auto& text = *Object().FindInChildren<WorldText>();
  for (float elapsed = 0; elapsed < seconds;) {
    elapsed += Clock::Delta();
    const float age = Clamp01(elapsed / seconds);
    Object().SetWorldPosition(start_ + offset * rise.At(age));
    text.SetAlpha(fade.At(age));
    co_await NextFrame();
  }
  ObjPools::Release(poolTag, Object());
}

void DamageTextPopup::OnDisable() {
  routine_.Stop();
  if (hasBaseScale_) Object().SetLocalScale(baseScale_);
}
