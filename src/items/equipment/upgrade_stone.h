#pragma once
#include <string>
#include <vector>

#include "items/equipment/affix_pool.h"
#include "items/equipment/equipment_data.h"

class EquipItemRuntime;

enum class UpgradeStoneCategory { General, ClassSpecific };
ENUM_NAMES(UpgradeStoneCategory, General, ClassSpecific)

enum class UpgradeStoneWarehouseSortGroup {
  GeneralAffix = 0,
  GeneralTrait = 10,
  EquipmentExclusive = 20,
  CharacterExclusive = 30,
  Other = 100
};
ENUM_NAMES(UpgradeStoneWarehouseSortGroup, GeneralAffix, GeneralTrait, EquipmentExclusive, CharacterExclusive,
           Other)

struct StoneQualityScale {
  Rarity rarity = Rarity::Common;
  float minMultiplier = 1, maxMultiplier = 1;

  FIELDS(rarity, minMultiplier, maxMultiplier)
};

// Adds one affix to a piece: a trait while its trait pool has any, else one from its affix pool.
struct UpgradeStoneData : ItemData {
  UpgradeStoneCategory category = UpgradeStoneCategory::General;
  CharacterClass targetClass = CharacterClass::None;  // None: every class
  UpgradeStoneWarehouseSortGroup warehouseSortGroup = UpgradeStoneWarehouseSortGroup::GeneralAffix;
  int warehouseSortOrder = 0;
  const AffixPoolSO* affixPool = nullptr;
  std::vector<const CharacterTraitDefinitionSO*> traitPool;
  std::vector<ItemSubType> allowedEquipmentSubTypes;  // empty: all
  std::vector<StoneQualityScale> qualityScales;

  bool CanUseOnClass(CharacterClass characterClass) const;
  bool CanUseOnEquipment(const EquipmentData* equipment, std::string& reason) const;
  float RollQualityMultiplier() const;
  const CharacterTraitDefinitionSO* GetRandomTraitDefinition(
      const std::vector<const CharacterTraitDefinitionSO*>& excluded = {}) const;

  FIELDS_AFTER(ItemData, category, targetClass, warehouseSortGroup, warehouseSortOrder, affixPool, traitPool,
               allowedEquipmentSubTypes, qualityScales)
};

struct EquipmentExclusiveTraitRollEntry {
  ItemSubType equipmentSubType = ItemSubType::None;
  std::string sourceStoneItemId;

  FIELDS(equipmentSubType, sourceStoneItemId)
};

// The chance that a new piece rolls a trait from the stone of its slot.
struct EquipmentExclusiveTraitRollConfigSO : Definition {
  float rollChance = 0.015f;
  Rarity minimumRarity = Rarity::Uncommon;
  int maxRuntimeTraitAffixCount = 1;
  std::vector<EquipmentExclusiveTraitRollEntry> entries;

  bool IsEligibleRarity(Rarity rarity) const { return rarity >= minimumRarity; }
  bool TryGetSourceStoneItemId(ItemSubType equipmentSubType, std::string& sourceStoneItemId) const;
  void TryRoll(EquipItemRuntime& equipment) const;

  FIELDS(rollChance, minimumRarity, maxRuntimeTraitAffixCount, entries)
};

namespace EquipmentForgingService {

// Opens the piece's extra affix slot for one ore from the inventory.
bool TryForgeExtraAffixSlot(EquipItemRuntime* equipment, const ForgingOreData* forgingOre,
                            std::string& reason);

}  // namespace EquipmentForgingService
