/*
 * Looks item definitions up, draws random ones that may drop, and turns a definition into an owned
 * stack. Lookups and draws read the one list that GetAllItemDefinitions picks, so a filled
 * database hides itemList entirely. The public factories differ only in the flags they hand to
 * CreateRuntime, which goes by the definition's class to build either a plain stack or a piece of
 * equipment.
 */
#include "items/item_catalogue.h"

#include "engine/core/random.h"
#include "engine/core/text.h"

namespace {

template <class Allowed>
const ItemData* Draw(const std::vector<const ItemData*>& items, Allowed allowed) {
  std::vector<const ItemData*> candidates;
  // CanDrop runs first and turns null entries away, so allowed can take a reference. It gets no
  // map id here, so items limited to listed maps are never drawn, while items that exclude listed
  // maps can be.
  for (const ItemData* item : items)
    if (ItemCatalogue::CanDrop(item) && allowed(*item)) candidates.push_back(item);
  return Random::Pick(candidates);
}

}  // namespace

const std::vector<const ItemData*>& ItemCatalogue::GetAllItemDefinitions() const {
  return itemDatabase && itemDatabase->HasItems() ? itemDatabase->items : itemList;
}

const ItemData* ItemCatalogue::FindItemById(std::string_view itemId) const {
  if (IsBlank(itemId)) return nullptr;
  for (const ItemData* item : GetAllItemDefinitions())
    if (item && EqualsIgnoreCase(item->itemID, itemId)) return item;
  return nullptr;
}

bool ItemCatalogue::IsRandomDropAllowed(const ItemData* item, std::string_view mapId) {
  // Finished reagents are barred from random drops whatever their map rule says.
  return item && item->itemSubType != ItemSubType::ReagentFinished && item->IsRandomDropAllowedOnMap(mapId);
}

bool ItemCatalogue::CanDrop(const ItemData* item, std::string_view mapId) {
  return IsRandomDropAllowed(item, mapId) && ItemUnlockUtility::IsUnlocked(item);
}

const ItemData* ItemCatalogue::GetRandomItem() const {
  return Draw(GetAllItemDefinitions(), [](const ItemData&) { return true; });
}

const ItemData* ItemCatalogue::GetRandomItem(ItemType type) const {
  return Draw(GetAllItemDefinitions(), [&](const ItemData& item) { return item.itemType == type; });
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
  // The cast also gives null for a null item, which therefore ends up as a plain stack without a
  // definition.
  if (!dynamic_cast<const EquipmentData*>(item)) return std::make_shared<ItemRuntime>(item, 1);
  auto piece = std::make_shared<EquipItemRuntime>(item);
  // Without an affix pool the piece is still made, only with no affixes rolled here.
  if (rollEquipmentAffixes && affixPool) piece->RollAffixes(affixPool, true, fillEquipmentAffixSlots);
  // Last, so that it only takes a slot that the affixes left free.
  if (allowRandomExclusiveTraitRoll && equipmentExclusiveTraitRollConfig)
    equipmentExclusiveTraitRollConfig->TryRoll(*piece);
  return piece;
}
