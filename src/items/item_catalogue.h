#pragma once
#include <string_view>
#include <vector>

#include "items/equipment/equip_item_runtime.h"
#include "items/equipment/upgrade_stone.h"
#include "items/item_database.h"

// All item definitions, and the only factory for owned stacks.
class ItemCatalogue {
 public:
  const ItemDatabaseSO* itemDatabase = nullptr;
  std::vector<const ItemData*> itemList;  // fallback when the database is empty
  const AffixPoolSO* affixPool = nullptr;
  const EquipmentExclusiveTraitRollConfigSO* equipmentExclusiveTraitRollConfig = nullptr;

  const std::vector<const ItemData*>& GetAllItemDefinitions() const;
  const ItemData* FindItemById(std::string_view itemId) const;  // case-insensitive; first match

  static bool IsRandomDropAllowed(const ItemData* item, std::string_view mapId = {});
  static bool CanDrop(const ItemData* item, std::string_view mapId = {});  // allowed there, and unlocked
  const ItemData* GetRandomItem() const;                                   // among those that can drop
  const ItemData* GetRandomItem(ItemType type) const;

  // A new stack of one. Without a definition it can't be stored.
  ItemPtr CreateRuntimeForDrop(const ItemData* item) const;
  ItemPtr CreateRuntimeForShopOffer(const ItemData* item, bool fillEquipmentAffixSlots) const;
  // For saves, crafted and granted items: never an exclusive trait.
  ItemPtr CreateRuntimeFromDefinition(const ItemData* item, bool rollEquipmentAffixes,
                                      bool fillEquipmentAffixSlots) const;

 private:
  ItemPtr CreateRuntime(const ItemData* item, bool rollEquipmentAffixes, bool fillEquipmentAffixSlots,
                        bool allowRandomExclusiveTraitRoll) const;
};
