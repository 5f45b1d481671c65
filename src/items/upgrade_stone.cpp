/*
 * Defines the members of upgrade stones, of the exclusive trait config and of the forging service.
 * Each body passes its own name to Unwritten, and those with a result depend on that call not
 * returning.
 */
#include "items/upgrade_stone.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

bool UpgradeStoneData::CanUseOnClass(CharacterClass characterClass) const {
  Unwritten("UpgradeStoneData::CanUseOnClass");
}
bool UpgradeStoneData::CanUseOnEquipment(const EquipmentData* equipment, std::string& reason) const {
  Unwritten("UpgradeStoneData::CanUseOnEquipment");
}
float UpgradeStoneData::RollQualityMultiplier() const {
  Unwritten("UpgradeStoneData::RollQualityMultiplier");
}
const CharacterTraitDefinitionSO* UpgradeStoneData::GetRandomTraitDefinition(
    const std::vector<const CharacterTraitDefinitionSO*>& excluded) const {
  Unwritten("UpgradeStoneData::GetRandomTraitDefinition");
}
bool EquipmentExclusiveTraitRollConfigSO::TryGetSourceStoneItemId(ItemSubType equipmentSubType,
                                                                  std::string& sourceStoneItemId) const {
  Unwritten("EquipmentExclusiveTraitRollConfigSO::TryGetSourceStoneItemId");
}
// ItemCatalogue::CreateRuntime calls this after the affixes are rolled, and gets no result back,
// so it can't tell whether a trait was added.
void EquipmentExclusiveTraitRollConfigSO::TryRoll(EquipItemRuntime& equipment) const {
  Unwritten("EquipmentExclusiveTraitRollConfigSO::TryRoll");
}
// The parameter type admits only ForgingOreData, so a plain MaterialItemData doesn't compile here.
bool EquipmentForgingService::TryForgeExtraAffixSlot(EquipItemRuntime* equipment,
                                                     const ForgingOreData* forgingOre, std::string& reason) {
  Unwritten("EquipmentForgingService::TryForgeExtraAffixSlot");
}
