/*
 * Reports each call to Unwritten by its qualified name, without reading the request, types or
 * positions passed in. GetStyle and Rise produce no value of their own.
 */
#include "battle/damage_text_popup.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void DamageTextPopup::Play(const DamagePopupRequest& request) { Unwritten("DamageTextPopup::Play"); }
DamageTextPopup::Style DamageTextPopup::GetStyle(DamagePopupType popupType, DamageType damageType) {
  Unwritten("DamageTextPopup::GetStyle");
}
void DamageTextPopup::OnDisable() { Unwritten("DamageTextPopup::OnDisable"); }
Routine DamageTextPopup::Rise(Vec2 start, Vec2 offset, float seconds) { Unwritten("DamageTextPopup::Rise"); }
