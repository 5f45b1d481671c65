#include "items/item_catalogue.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

const std::vector<const ItemData*>& ItemCatalogue::GetAllItemDefinitions() const {
  return itemDatabase && itemDatabase->HasItems() ? itemDatabase->items : itemList;
}
const ItemData* ItemCatalogue::FindItemById(std::string_view itemId) const {
  Unwritten("ItemCatalogue::FindItemById");
}
bool ItemCatalogue::IsRandomDropAllowed(const ItemData* item, std::string_view mapId) {
  Unwritten("ItemCatalogue::IsRandomDropAllowed");
}
const ItemData* ItemCatalogue::GetRandomItem() const { Unwritten("ItemCatalogue::GetRandomItem"); }
const ItemData* ItemCatalogue::GetRandomItem(ItemType type) const {
  Unwritten("ItemCatalogue::GetRandomItem");
}
ItemPtr ItemCatalogue::CreateRuntimeForDrop(const ItemData* item) const {
  return CreateRuntime(item, true, false, true);
}
ItemPtr ItemCatalogue::CreateRuntimeForShopOffer(const ItemData* item, bool fillEquipmentAffixSlots) const {
  return CreateRuntime(item, true, fillEquipmentAffixSlots, true);
}
ItemPtr ItemCatalogue::CreateRuntimeFromDefinition(const ItemData* item, bool rollEquipmentAffixes,
                                                   bool fillEquipmentAffixSlots) const {
  return CreateRuntime(item, rollEquipmentAffixes, fillEquipmentAffixSlots, false);
}
ItemPtr ItemCatalogue::CreateRuntime(const ItemData* item, bool rollEquipmentAffixes,
                                     bool fillEquipmentAffixSlots, bool allowRandomExclusiveTraitRoll) const {
  Unwritten("ItemCatalogue::CreateRuntime");
}
