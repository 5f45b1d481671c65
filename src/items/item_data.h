#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "basics/character_types.h"
#include "engine/data/definitions.h"

// One list of warehouse pages each.
enum class ItemType {
  Consumable,
  Equipment,
  Material,
  QuestItem,
  Miscellaneous,
  BuildingMaterial,
  Reagent,
  Charm
};
ENUM_NAMES(ItemType, Consumable, Equipment, Material, QuestItem, Miscellaneous, BuildingMaterial, Reagent,
           Charm)

// Equipment slots, the building that a building material serves, and the stage of a reagent.
enum class ItemSubType {
  None,
  Weapon,
  Helmet,
  Vest,
  Bag,
  Belt,
  Accessory,
  BuildingCommon,
  BuildingMedicalRoom,
  BuildingResidence,
  BuildingInventory,
  BuildingElectric,
  Buildingxlc,
  BuildingLib,
  ReagentMaterial,
  ReagentFinished
};
ENUM_NAMES(ItemSubType, None, Weapon, Helmet, Vest, Bag, Belt, Accessory, BuildingCommon, BuildingMedicalRoom,
           BuildingResidence, BuildingInventory, BuildingElectric, Buildingxlc, BuildingLib, ReagentMaterial,
           ReagentFinished)

enum class Rarity { Common, Uncommon, Rare, Epic, Legendary };
ENUM_NAMES(Rarity, Common, Uncommon, Rare, Epic, Legendary)

enum class RandomDropMapRule { AllMaps, IncludeOnlyListedMaps, ExcludeListedMaps, Disabled };
ENUM_NAMES(RandomDropMapRule, AllMaps, IncludeOnlyListedMaps, ExcludeListedMaps, Disabled)

// A stat bonus of an item. Percent values are fractions.
struct ItemStatBonus {
  StatType targetStat = StatType::MaxHealth;
  float value = 0;
  StatModType statModType = StatModType::Flat;

  FIELDS(targetStat, value, statModType)
};

// An item definition. Code tells kinds apart by class; itemType only selects the warehouse pages.
struct ItemData : Definition {
  // Omitted fields default from the definition's name: "Ore_001", "Ore_001" and "Ore_001_desc".
  std::string itemID;  // case-insensitive
  std::string itemNameKey;
  std::string descriptionKey;
  ItemType itemType = ItemType::Consumable;
  ItemSubType itemSubType = ItemSubType::None;
  Rarity rarity = Rarity::Common;
  int price = 0;
  int requiredGamePhase = 1;
  bool requiresBuildingUnlock = false;
  std::string unlockBuildingId;
  int unlockBuildingLevel = 1;
  int width = 1, height = 1;  // in cells, unrotated
  Picture itemIcon;
  RandomDropMapRule randomDropMapRule = RandomDropMapRule::AllMaps;
  std::vector<std::string> randomDropMapIds;
  bool allowBlackMarketSale = true;

  std::string DisplayName() const;  // the name shown to the player

  bool IsRandomDropAllowedOnMap(std::string_view mapId) const;
  bool ContainsRandomDropMapId(std::string_view mapId) const;

  void OnLoaded(const std::function<void(std::string complaint)>& complain) override;

  FIELDS(itemID, itemNameKey, descriptionKey, itemType, itemSubType, rarity, price, requiredGamePhase,
         requiresBuildingUnlock, unlockBuildingId, unlockBuildingLevel, width, height, itemIcon,
         randomDropMapRule, randomDropMapIds, allowBlackMarketSale)
};

enum class MaterialKind { None, Iron, Wood, Fiber, Chemical };
ENUM_NAMES(MaterialKind, None, Iron, Wood, Fiber, Chemical)
const char* MaterialKindDisplayName(MaterialKind kind);

struct MaterialContribution {
  MaterialKind materialKind = MaterialKind::None;
  int amount = 1;

  FIELDS(materialKind, amount)
};

// Counts towards recipes that ask for an amount of a raw material.
struct MaterialItemData : ItemData {
  std::vector<MaterialContribution> contributions;

  int GetContribution(MaterialKind kind) const;

  FIELDS_AFTER(ItemData, contributions)
};

// Opens a piece's extra affix slot.
struct ForgingOreData : MaterialItemData {};

// A reagent with a permanent effect on a character, or an ingredient of one.
struct ReagentItemData : ItemData {
  ItemStatBonus statBonus;

  bool IsFinishedReagent() const { return itemSubType == ItemSubType::ReagentFinished; }
  bool HasValidStatBonus() const;

  FIELDS_AFTER(ItemData, statBonus)
};

const ReagentItemData* AsFinishedReagent(const ItemData* item);  // null for any other item
