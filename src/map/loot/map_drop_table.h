#pragma once
#include <algorithm>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/text.h"
#include "items/equipment/charm.h"
#include "items/item_database.h"
#include "map/loot/rarity_tier_table.h"

// A weighted item type of a drop table.
struct MapDropTypeBucket {
  ItemType itemType = ItemType::Equipment;
  bool useSubTypeFilter = false;
  ItemSubType itemSubType = ItemSubType::None;
  bool useEquipmentLevelRange = false;  // when set, only equipment matches
  int minEquipmentLevel = 1, maxEquipmentLevel = 999;
  int typeWeight = 1;

  int MinEquipmentLevel() const { return std::max(std::min(minEquipmentLevel, maxEquipmentLevel), 1); }
  int MaxEquipmentLevel() const {
    return std::max({minEquipmentLevel, maxEquipmentLevel, MinEquipmentLevel()});
  }
  int TypeWeight() const { return std::max(typeWeight, 0); }

  FIELDS(itemType, useSubTypeFilter, itemSubType, useEquipmentLevelRange, minEquipmentLevel,
         maxEquipmentLevel, typeWeight)
};

struct MapDropSubTypeBucket {
  ItemSubType itemSubType = ItemSubType::BuildingCommon;
  int subTypeWeight = 1;

  int SubTypeWeight() const { return std::max(subTypeWeight, 0); }

  FIELDS(itemSubType, subTypeWeight)
};

// Constraints on a roll.
struct MapDropWish {
  std::optional<ItemType> type;
  std::string mapId;
  bool restrictFallbackToForcedType = false;
};

// A search's drop table. Rolls the drop chance, then type, rarity and item, falling back to the nearest
// match. Items locked by the game phase or barred from the map never drop.
struct MapDropTableSO : Definition {
  using ItemKeySet = std::set<std::string, LessIgnoreCase>;

  const ItemDatabaseSO* itemDatabase = nullptr;
  std::vector<const ItemData*> itemPool;  // used when the database is missing or empty
  float baseDropChance = 1;
  std::vector<MapDropTypeBucket> typeBuckets;
  std::vector<MapDropSubTypeBucket> buildingMaterialSubTypeBuckets;
  std::vector<const CharacterCharmSetSO*> charmSetPool;
  const RarityTierTableSO* rarityTierTable = nullptr;
  int baseRarityTierLevel = 1;

  struct Drop {
    const ItemData* item;
    Rarity rarity;  // as rolled; a fallback item's own rarity may differ
  };
  std::optional<Drop> TryRollDrop(int luckTierOffset = 0, const MapDropWish& wish = {}) const;
  // Succeeds whenever the table has an item of at least minimumRarity. Charms drop only as the forced type.
  std::optional<Drop> TryRollGuaranteedDrop(int luckTierOffset, std::optional<ItemType> forcedType,
                                            Rarity minimumRarity, const ItemKeySet& excludedItemKeys = {},
                                            std::string_view mapId = {}) const;
  // The tier's percentages, not normalised to 100. Empty when it has none.
  std::map<Rarity, float> TryGetRarityPreviewPercents(int luckTierOffset) const;

  const std::vector<const ItemData*>& GetItemSource() const;
  float BaseDropChance() const { return Clamp01(baseDropChance); }
  int BaseRarityTierLevel() const { return std::max(baseRarityTierLevel, 1); }

  // Identifies an item in the exclusion sets that prevent duplicate drops.
  static std::string GetStableItemKey(const ItemData* item);
  static ItemKeySet BuildDroppedItemKeySet(const std::vector<const ItemData*>& items);

  FIELDS(itemDatabase, itemPool, baseDropChance, typeBuckets, buildingMaterialSubTypeBuckets, charmSetPool,
         rarityTierTable, baseRarityTierLevel)
};
