#pragma once
#include <string>
#include <vector>

#include "items/item_data.h"

struct ItemDatabaseSO : Definition {
  std::vector<const ItemData*> items;

  bool HasItems() const { return !items.empty(); }

  FIELDS(items)
};

struct RarityData {
  Rarity rarity = Rarity::Common;
  Color color;
  std::string displayName;

  FIELDS(rarity, color, displayName)
};

struct RarityConfig : Definition {
  std::vector<RarityData> raritySettings;

  Color GetColor(Rarity rarity) const;  // white when it isn't listed

  FIELDS(raritySettings)
};

namespace ItemUnlockUtility {

// Whether the game's phase and the camp's buildings allow the item to be offered.
bool IsUnlocked(const ItemData* item);

}  // namespace ItemUnlockUtility

// From the game's RarityConfig; white without one.
Color RarityColor(Rarity rarity);
