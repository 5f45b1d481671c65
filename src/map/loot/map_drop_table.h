#pragma once
#include <algorithm>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/text.h"
#include "items/charm.h"
#include "items/item_database.h"
#include "map/loot/rarity_tier_table.h"

// One kind of thing that a table yields.
struct MapDropTypeBucket {
  ItemType itemType = ItemType::Equipment;
  bool useSubTypeFilter = false;
  ItemSubType itemSubType = ItemSubType::None;
  bool useEquipmentLevelRange = false;  // then nothing but equipment fits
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

// What a roll is wanted for.
struct MapDropWish {
  std::optional<ItemType> type;
  std::string mapId;
  bool restrictFallbackToForcedType = false;
};

// What searches find: first whether anything, then its kind, its rarity, and the thing itself; where nothing
// fits exactly, the nearest that does. What the game's phase or the map doesn't allow never drops.
struct MapDropTableSO : Definition {
  using ItemKeySet = std::set<std::string, LessIgnoreCase>;

  const ItemDatabaseSO* itemDatabase = nullptr;
  std::vector<const ItemData*> itemPool;  // when there is no database, or an empty one
  float baseDropChance = 1;
  std::vector<MapDropTypeBucket> typeBuckets;
  std::vector<MapDropSubTypeBucket> buildingMaterialSubTypeBuckets;
  std::vector<const CharacterCharmSetSO*> charmSetPool;
  const RarityTierTableSO* rarityTierTable = nullptr;
  int baseRarityTierLevel = 1;

  struct Drop {
    const ItemData* item;
    Rarity rarity;  // as rolled; the thing may be another
  };
  std::optional<Drop> TryRollDrop(int luckTierOffset = 0, const MapDropWish& wish = {}) const;
  // Succeeds whenever the table holds anything that rare. Charms only when asked for.
  std::optional<Drop> TryRollGuaranteedDrop(int luckTierOffset, std::optional<ItemType> forcedType,
                                            Rarity minimumRarity, const ItemKeySet& excludedItemKeys = {},
                                            std::string_view mapId = {}) const;
  // As written: they needn't add up to 100. Empty when there are none.
  std::map<Rarity, float> TryGetRarityPreviewPercents(int luckTierOffset) const;

  const std::vector<const ItemData*>& GetItemSource() const;
  float BaseDropChance() const { return Clamp01(baseDropChance); }
  int BaseRarityTierLevel() const { return std::max(baseRarityTierLevel, 1); }

  // Tells things apart where none should come twice.
  static std::string GetStableItemKey(const ItemData* item);
  static ItemKeySet BuildDroppedItemKeySet(const std::vector<const ItemData*>& items);

  FIELDS(itemDatabase, itemPool, baseDropChance, typeBuckets, buildingMaterialSubTypeBuckets, charmSetPool,
         rarityTierTable, baseRarityTierLevel)
};
