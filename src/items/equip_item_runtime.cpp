/*
 * Gives members of EquipItemRuntime bodies that only pass their own qualified name to Unwritten;
 * they read no argument, leave reason as it was and touch no affix. The value-returning ones have
 * no return statement, so control must not come back from Unwritten: running off their end would
 * be undefined behaviour.
 */
#include "items/equip_item_runtime.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

std::shared_ptr<EquipItemRuntime> EquipItemRuntime::From(const ItemPtr& item) {
  Unwritten("EquipItemRuntime::From");
}
int EquipItemRuntime::GetMaxAffixCount(const EquipmentData* equipment) {
  Unwritten("EquipItemRuntime::GetMaxAffixCount");
}
int EquipItemRuntime::GetMaxAffixCountByRarity(Rarity rarity) {
  Unwritten("EquipItemRuntime::GetMaxAffixCountByRarity");
}
int EquipItemRuntime::MaxAffixCount() const { Unwritten("EquipItemRuntime::MaxAffixCount"); }
bool EquipItemRuntime::TryForgeExtraAffixSlot(std::string& reason) {
  Unwritten("EquipItemRuntime::TryForgeExtraAffixSlot");
}
bool EquipItemRuntime::TryAddAffix(AffixRuntime affix, std::string& reason, bool allowRepeatedStat) {
  Unwritten("EquipItemRuntime::TryAddAffix");
}
bool EquipItemRuntime::TryAddTraitAffix(TraitAffixRuntime traitAffix, std::string& reason) {
  Unwritten("EquipItemRuntime::TryAddTraitAffix");
}
bool EquipItemRuntime::DebugForceAddTraitAffix(TraitAffixRuntime traitAffix, std::string& reason) {
  Unwritten("EquipItemRuntime::DebugForceAddTraitAffix");
}
bool EquipItemRuntime::TryAddAffixFromStone(const UpgradeStoneData* stone, CharacterClass targetClass,
                                            std::string& reason) {
  Unwritten("EquipItemRuntime::TryAddAffixFromStone");
}
bool EquipItemRuntime::TryRemoveAffix(std::string_view affixId) {
  Unwritten("EquipItemRuntime::TryRemoveAffix");
}
// Both overloads pass the same name, so the text alone doesn't tell a removal by stat from one by
// id.
bool EquipItemRuntime::TryRemoveAffix(StatType targetStat) { Unwritten("EquipItemRuntime::TryRemoveAffix"); }
bool EquipItemRuntime::TryRemoveTraitAffix(std::string_view affixId) {
  Unwritten("EquipItemRuntime::TryRemoveTraitAffix");
}
void EquipItemRuntime::ClearAffixes() { Unwritten("EquipItemRuntime::ClearAffixes"); }
void EquipItemRuntime::ApplyCopiedAffixes(const std::vector<AffixRuntime>& affixes,
                                          const std::vector<TraitAffixRuntime>& traits, bool clearExisting) {
  Unwritten("EquipItemRuntime::ApplyCopiedAffixes");
}
int EquipItemRuntime::RollAffixes(const AffixPoolSO* pool, bool clearExisting, bool fillAllSlots) {
  Unwritten("EquipItemRuntime::RollAffixes");
}
float EquipItemRuntime::NormalizeRolledAffixValue(const AffixDefinition& definition, float value) {
  Unwritten("EquipItemRuntime::NormalizeRolledAffixValue");
}
bool EquipItemRuntime::ShouldKeepDecimalAffixValue(StatType type, StatModType modType) {
  Unwritten("EquipItemRuntime::ShouldKeepDecimalAffixValue");
}
bool EquipItemRuntime::IsRatioLikeStat(StatType type) { Unwritten("EquipItemRuntime::IsRatioLikeStat"); }
std::vector<ItemStatBonus> EquipItemRuntime::GetAllBonuses() const {
  Unwritten("EquipItemRuntime::GetAllBonuses");
}
std::vector<const CharacterTraitDefinitionSO*> EquipItemRuntime::GetAllTraitDefinitions() const {
  Unwritten("EquipItemRuntime::GetAllTraitDefinitions");
}
int EquipItemRuntime::RequiredLevelReduction() const {
  Unwritten("EquipItemRuntime::RequiredLevelReduction");
}
int EquipItemRuntime::GetEffectiveRequiredLevel(int globalOffset) const {
  Unwritten("EquipItemRuntime::GetEffectiveRequiredLevel");
}
