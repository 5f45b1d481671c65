/*
 * Turns each request for feedback into a call to Unwritten that carries the method's name. The
 * methods do not call each other: a popup request does not reach Popup, and no sequence number or
 * lane is worked out. FadeFlash, AllocateDamagePopupSequence and GetDamagePopupLane have no return
 * statement, so they depend on Unwritten not returning.
 */
#include "battle/hit_feedback.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void HitFeedback::PlayHitFlash() { Unwritten("HitFeedback::PlayHitFlash"); }
void HitFeedback::ShowDamagePopup(const DamageResult& result) { Unwritten("HitFeedback::ShowDamagePopup"); }
void HitFeedback::ShowStatusPopup(const std::string& content) { Unwritten("HitFeedback::ShowStatusPopup"); }
void HitFeedback::TryPlayHealImpact(float appliedHealing) { Unwritten("HitFeedback::TryPlayHealImpact"); }
void HitFeedback::Reset() { Unwritten("HitFeedback::Reset"); }
void HitFeedback::PlayPooledEffect(const std::string& poolTag, Vec2 offset) {
  Unwritten("HitFeedback::PlayPooledEffect");
}
Routine HitFeedback::FadeFlash() { Unwritten("HitFeedback::FadeFlash"); }
void HitFeedback::Popup(std::string content, DamagePopupType type, DamageType damageType) {
  Unwritten("HitFeedback::Popup");
}
int HitFeedback::AllocateDamagePopupSequence() { Unwritten("HitFeedback::AllocateDamagePopupSequence"); }
float HitFeedback::GetDamagePopupLane(int sequence) { Unwritten("HitFeedback::GetDamagePopupLane"); }
