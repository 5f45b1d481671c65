/*
 * Looks up the tutorial's items by id and puts missing ones into the player's bag. A search covers
 * the bag, worn equipment or the stored grids, depending on the question. Supplying tries the
 * cheapest source first: an item already at hand, then one from the warehouse, then a new one from
 * the catalogue. Repeated calls are harmless, since an item in the bag or worn ends the attempt.
 */
#include "tutorial/tutorial_items.h"

#include <algorithm>

#include "basics/resources.h"
#include "characters/player_manager.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "inventory/inventory_manager.h"
#include "kit/ui_manager.h"
#include "screens/forge/equip_upgrade_panel.h"

namespace TutorialItems {
namespace {

ItemPtr FindIn(const GridList& grids, std::string_view itemId) {
  for (const GridPtr& grid : grids)
    for (const ItemPtr& item : grid->Items())
      if (HasId(item.get(), itemId)) return item;
  return nullptr;
}

ItemPtr FindWorn(std::string_view itemId) {
  for (const CharacterPtr& character : PlayerManager::Require().PlayerCharacterList())
    for (const EquipItemPtr& piece : character->Equipments())
      if (HasId(piece.get(), itemId)) return piece;
  return nullptr;
}

ItemPtr CreateWithoutAffixes(std::string_view itemId) {
  const ItemCatalogue& catalogue = InventoryManager::Require().catalogue;
  if (const ItemData* definition = catalogue.FindItemById(itemId))
    return catalogue.CreateRuntimeFromDefinition(definition, false, false);
  Log::Warning("TutorialManager", "Tutorial item not found: {}", itemId);
  return nullptr;
}

}  // namespace

bool HasId(const ItemRuntime* item, std::string_view itemId) {
  // An item without data matches no id.
  return item && item->Data() && EqualsIgnoreCase(item->Data()->itemID, itemId);
}

bool IsInBag(std::string_view itemId) {
  return FindIn({InventoryManager::Require().BagInventoryData()}, itemId) != nullptr;
}

bool IsWornBy(const CharacterRuntime& character, std::string_view itemId) {
  return std::ranges::any_of(character.Equipments(),
                             [&](const EquipItemPtr& piece) { return HasId(piece.get(), itemId); });
}

bool CanForge(std::string_view weaponId) {
  // A worn weapon takes precedence over a stored copy, so with both it is the worn one whose
  // affixes decide.
  ItemPtr owned = FindWorn(weaponId);
  if (!owned) owned = FindIn(InventoryManager::Require().containers.EnumerateAllGrids(), weaponId);
  const auto* weapon = dynamic_cast<const EquipItemRuntime*>(owned.get());
  const int fee = RequirePanel<EquipUpgradePanel>().prices.upgradeGoldCost;
  // A weapon that isn't owned passes the first test, as one can still be supplied, but the fee
  // must be affordable in either case.
  return (!weapon || weapon->CanAddAffix()) && ResourceService::Require().CanAfford(ResourceType::Gold, fee);
}

bool SupplyToBag(std::string_view itemId) {
  // False here means that nothing had to change; the same result further down means failure.
  // Callers can't tell the two apart.
  if (IsInBag(itemId) || FindWorn(itemId)) return false;
  InventoryManager& inventory = InventoryManager::Require();
  ItemPtr item = FindIn(inventory.containers.EnumerateWarehouseGrids(), itemId);
  if (!item) item = CreateWithoutAffixes(itemId);
  if (!item) return false;
  if (inventory.TryStoreInBag(item)) return true;
  Log::Warning("TutorialManager", "Failed to store tutorial item in bag: {}", itemId);
  return false;
}

bool SupplyStone(std::string_view stoneId, std::string_view weaponId) {
  EquipUpgradePanel* forge = EquipUpgradePanel::ActivePanel();
  // Without an open forge there is nothing to load, and the stone just goes to the bag.
  if (!forge) return SupplyToBag(stoneId);
  // Loading also succeeds while the stone is being consumed, so no second one is granted then.
  if (!forge->IsShowingEquipItemId(weaponId) || forge->TryLoadStoneFromBag(stoneId)) return false;
  // The first loading attempt found no stone, so one is supplied and loading is tried again. The
  // result reports the change to the bag, whether or not the second attempt succeeds.
  const bool supplied = SupplyToBag(stoneId);
  forge->TryLoadStoneFromBag(stoneId);
  return supplied;
}

}  // namespace TutorialItems
