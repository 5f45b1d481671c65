/*
 * Sends the calls on the view and on its binder to Unwritten under their own names. Nothing here
 * writes the view's fields, so both shares keep their initial 1 and the cataclysm stays None.
 * WorldBounds has no return statement and relies on Unwritten not returning.
 */
#include "battle/character_hud.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void CharacterHudView::SetBars(float health, float mana) { Unwritten("CharacterHudView::SetBars"); }
void CharacterHudView::SetBattleBadges(const CharacterRuntime& character) {
  Unwritten("CharacterHudView::SetBattleBadges");
}
Rect CharacterHudView::WorldBounds() const { Unwritten("CharacterHudView::WorldBounds"); }
void CharacterHudView::Paint(Painter& painter) const { Unwritten("CharacterHudView::Paint"); }
void CharacterHudBinder::Initialize(CharacterBase& target) { Unwritten("CharacterHudBinder::Initialize"); }
void CharacterHudBinder::SetHudVisible(bool visible) { Unwritten("CharacterHudBinder::SetHudVisible"); }
void CharacterHudBinder::OnLateUpdate() { Unwritten("CharacterHudBinder::OnLateUpdate"); }
void CharacterHudBinder::OnDisable() { Unwritten("CharacterHudBinder::OnDisable"); }
