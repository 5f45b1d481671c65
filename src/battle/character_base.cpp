/*
 * Routes each call on a character to Unwritten, naming the method that was reached. Nothing is
 * read from the arguments, no member is changed, and no method here calls another, so no order of
 * calls is kept or needed. The names are written out as plain text: renaming a method means
 * changing its string too, since nothing ties the two together.
 */
#include "battle/character_base.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void CharacterBase::BindRuntime(const CharacterPtr& runtime) { Unwritten("CharacterBase::BindRuntime"); }
void CharacterBase::ReleaseRuntime() { Unwritten("CharacterBase::ReleaseRuntime"); }
void CharacterBase::Activate() { Unwritten("CharacterBase::Activate"); }
void CharacterBase::Deactivate() { Unwritten("CharacterBase::Deactivate"); }
// Declares a DamageResult but has no return statement. Running off the end of such a function is
// undefined in C++, so control must not come back from Unwritten. The same holds for the other
// methods here that have a result.
DamageResult CharacterBase::TakeDamage(const DamageInfo& info) { Unwritten("CharacterBase::TakeDamage"); }
HealingResult CharacterBase::Heal(const HealingInfo& info) { Unwritten("CharacterBase::Heal"); }
bool CharacterBase::IsDeathVisualPlaying() const { Unwritten("CharacterBase::IsDeathVisualPlaying"); }
void CharacterBase::SyncMirrorFromRuntime() { Unwritten("CharacterBase::SyncMirrorFromRuntime"); }
void CharacterBase::Die() { Unwritten("CharacterBase::Die"); }
bool CharacterBase::TryReviveInBattle(float healthPercent, const std::string& popupText) {
  Unwritten("CharacterBase::TryReviveInBattle");
}
void CharacterBase::AddEquipment(const std::shared_ptr<EquipItemRuntime>& equipment) {
  Unwritten("CharacterBase::AddEquipment");
}
void CharacterBase::SetVehicle(const VehicleDefinitionSO* vehicle, const std::string& variantId) {
  Unwritten("CharacterBase::SetVehicle");
}
void CharacterBase::DebugSetLevel(int targetLevel) { Unwritten("CharacterBase::DebugSetLevel"); }
void CharacterBase::SetRestPlace(Vec2 world, bool snap) { Unwritten("CharacterBase::SetRestPlace"); }
// The optional could express a character without a side, but no value is produced here, not even
// an empty one.
std::optional<BattleSide> CharacterBase::Side() const { Unwritten("CharacterBase::Side"); }
void CharacterBase::DelayNextAction(float seconds) { Unwritten("CharacterBase::DelayNextAction"); }
CharacterList CharacterBase::LivingOpponents() const { Unwritten("CharacterBase::LivingOpponents"); }
void CharacterBase::RequestImmediatePrimarySkillCast() {
  Unwritten("CharacterBase::RequestImmediatePrimarySkillCast");
}
void CharacterBase::ApplyVisualFromTemplate() { Unwritten("CharacterBase::ApplyVisualFromTemplate"); }
void CharacterBase::ResetBattleVisualState() { Unwritten("CharacterBase::ResetBattleVisualState"); }
void CharacterBase::HideBattleVisualImmediately() { Unwritten("CharacterBase::HideBattleVisualImmediately"); }
// This and the getters after it, down to Hud, yield no pointer, not even a null one, so a caller's
// null test is not reached through them.
BattleUnitMotion* CharacterBase::Motion() const { Unwritten("CharacterBase::Motion"); }
BattleShootView* CharacterBase::ShootView() const { Unwritten("CharacterBase::ShootView"); }
BattleUnitDeathView* CharacterBase::DeathView() const { Unwritten("CharacterBase::DeathView"); }
BattleUnitSummonSpawnView* CharacterBase::SpawnView() const { Unwritten("CharacterBase::SpawnView"); }
CharacterHudBinder* CharacterBase::Hud() const { Unwritten("CharacterBase::Hud"); }
void CharacterBase::OnCreate() { Unwritten("CharacterBase::OnCreate"); }
void CharacterBase::OnUpdate() { Unwritten("CharacterBase::OnUpdate"); }
void CharacterBase::OnDisable() { Unwritten("CharacterBase::OnDisable"); }
void CharacterBase::OnDestroy() { Unwritten("CharacterBase::OnDestroy"); }
void CharacterBase::ResolveParts() { Unwritten("CharacterBase::ResolveParts"); }
void CharacterBase::ApplyPendingReviveVisual() { Unwritten("CharacterBase::ApplyPendingReviveVisual"); }
