#include "battle/show/damage_text_popup.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/curve.h"
#include "engine/draw/world_text.h"
#include "kit/obj_pools.h"

DamageTextPopup::Style DamageTextPopup::GetStyle(DamagePopupType popupType, DamageType damageType) {
  const bool isChemical = damageType == DamageType::Magical;
  switch (popupType) {
    case DamagePopupType::CriticalDamage:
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
  if (!hasBaseScale_) baseScale_ = Object().LocalScale();
  hasBaseScale_ = true;

  const Style style = GetStyle(request.popupType, request.damageType);
  text->SetText(request.content);
  text->SetColor(style.color);
  text->SetAlpha(1);
  Object().SetWorldPosition(request.worldPosition);
  Object().SetLocalScale(baseScale_ * style.scale);
  Object().SetActive(true);
  routine_ = StartRoutine(Rise(request.worldPosition,
                               request.moveOffset.Length() > 0.01f ? request.moveOffset : moveOffset,
                               std::max(duration * style.duration, 0.01f)));
}

Routine DamageTextPopup::Rise(Vec2 start, Vec2 offset, float seconds) {
  static const Curve rise = Curve::EaseInOut(0, 0, 1, 1), fade{{{0, 1}, {0.5f, 1}, {1, 0}}};
  auto& text = *Object().FindInChildren<WorldText>();
  for (float elapsed = 0; elapsed < seconds;) {
    elapsed += Clock::Delta();
    const float age = Clamp01(elapsed / seconds);
    Object().SetWorldPosition(start + offset * rise.At(age));
    text.SetAlpha(fade.At(age));
    co_await NextFrame();
  }
  ObjPools::Release(poolTag, Object());
}

void DamageTextPopup::OnDisable() {
  routine_.Stop();
  if (hasBaseScale_) Object().SetLocalScale(baseScale_);
}
