#include "characters/character_gear.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void CharacterGear::AddEquipment(const std::shared_ptr<EquipItemRuntime>& equipment) {
  Unwritten("CharacterGear::AddEquipment");
}
void CharacterGear::RemoveEquipmentWithSameType(const EquipItemRuntime& equipment) {
  Unwritten("CharacterGear::RemoveEquipmentWithSameType");
}
bool CharacterGear::RefreshEquippedRuntime(const std::shared_ptr<EquipItemRuntime>& equipment) {
  Unwritten("CharacterGear::RefreshEquippedRuntime");
}
bool CharacterGear::WearsWeapon() const { Unwritten("CharacterGear::WearsWeapon"); }
const EquipmentData* CharacterGear::ActiveDefaultWeapon() const {
  Unwritten("CharacterGear::ActiveDefaultWeapon");
}
void CharacterGear::ApplyDefaultWeaponModifiersIfNeeded(bool refill) {
  Unwritten("CharacterGear::ApplyDefaultWeaponModifiersIfNeeded");
}
std::shared_ptr<ItemRuntime> CharacterGear::GetEquippedCharm(CharacterCharmSlot slot) const {
  Unwritten("CharacterGear::GetEquippedCharm");
}
bool CharacterGear::TryEquipCharm(const std::shared_ptr<ItemRuntime>& charm, std::string& reason) {
  Unwritten("CharacterGear::TryEquipCharm");
}
bool CharacterGear::TryRemoveCharm(CharacterCharmSlot slot, std::shared_ptr<ItemRuntime>& removedCharm) {
  Unwritten("CharacterGear::TryRemoveCharm");
}
int CharacterGear::MaxReagentSlots() const { Unwritten("CharacterGear::MaxReagentSlots"); }
bool CharacterGear::CanApplyReagent(const ReagentItemData* reagent, std::string& reason) const {
  Unwritten("CharacterGear::CanApplyReagent");
}
bool CharacterGear::TryApplyReagent(const ReagentItemData* reagent, std::string& reason) {
  Unwritten("CharacterGear::TryApplyReagent");
}
bool CharacterGear::TryRemoveAppliedReagentAt(int index, std::string& reason) {
  Unwritten("CharacterGear::TryRemoveAppliedReagentAt");
}
bool CharacterGear::CanReplaceAppliedReagentAt(int index, const ReagentItemData* reagent,
                                               std::string& reason) const {
  Unwritten("CharacterGear::CanReplaceAppliedReagentAt");
}
bool CharacterGear::TryReplaceAppliedReagentAt(int index, const ReagentItemData* reagent,
                                               std::string& reason) {
  Unwritten("CharacterGear::TryReplaceAppliedReagentAt");
}
void CharacterGear::RestoreAppliedReagents(const std::vector<std::string>& ids) {
  Unwritten("CharacterGear::RestoreAppliedReagents");
}
void CharacterGear::AddWornModifiers() { Unwritten("CharacterGear::AddWornModifiers"); }
void CharacterGear::DropExcessReagentsAndAddModifiers() {
  Unwritten("CharacterGear::DropExcessReagentsAndAddModifiers");
}
void CharacterGear::RefreshCharmBonuses() { Unwritten("CharacterGear::RefreshCharmBonuses"); }
void CharacterGear::AddReagentModifiers() { Unwritten("CharacterGear::AddReagentModifiers"); }
void CharacterGear::RebuildReagentModifiers() { Unwritten("CharacterGear::RebuildReagentModifiers"); }
