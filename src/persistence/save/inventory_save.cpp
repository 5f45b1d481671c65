/*
 * Copies the player's item marks, bags and warehouse pages into a save and builds them again from
 * one. CaptureInventory reads the live InventoryManager grid by grid and appends to the save's
 * lists, so it expects them to be empty. ApplyInventory goes the other way: it fills a separate
 * InventoryContainers, collects the items that found no cell, and hands the finished set to the
 * manager at the end. Marks and purchased page counts don't wait for that and go straight to the
 * manager. Both directions walk the same table of warehouse types, which ties each type to its
 * save fields.
 */
#include "persistence/save/inventory_save.h"

#include <algorithm>

#include "inventory/inventory_manager.h"

namespace {

using Pages = std::vector<InventoryPageSaveData>;

// The save fields of one warehouse type: its pages and the number purchased.
constexpr struct {
  // The last two members are pointers to members, so one loop body serves each warehouse type:
  // `saved.*pages` picks the page list and `data.progress.*purchased` the count.
  ItemType type;
  Pages InventorySaveData::*pages;
  int GameProgressSaveData::*purchased;
} WarehouseFields[] = {
    {ItemType::Consumable, &InventorySaveData::consumablePages,
     &GameProgressSaveData::consumableWarehousePurchasedPageCount},
    {ItemType::Equipment, &InventorySaveData::equipmentPages,
     &GameProgressSaveData::equipmentWarehousePurchasedPageCount},
    {ItemType::Material, &InventorySaveData::materialPages,
     &GameProgressSaveData::materialWarehousePurchasedPageCount},
    {ItemType::BuildingMaterial, &InventorySaveData::buildingMaterialPages,
     &GameProgressSaveData::buildingMaterialWarehousePurchasedPageCount},
    {ItemType::QuestItem, &InventorySaveData::questItemPages,
     &GameProgressSaveData::questItemWarehousePurchasedPageCount},
    {ItemType::Miscellaneous, &InventorySaveData::miscellaneousPages,
     &GameProgressSaveData::miscellaneousWarehousePurchasedPageCount},
    {ItemType::Reagent, &InventorySaveData::reagentPages,
     &GameProgressSaveData::reagentWarehousePurchasedPageCount},
    {ItemType::Charm, &InventorySaveData::charmPages,
     &GameProgressSaveData::charmWarehousePurchasedPageCount},
};
// A type added to WarehouseTypes without a row above stops the build here, instead of its pages
// being left out of the save.
static_assert(std::size(WarehouseFields) == WarehouseTypes.size());

InventoryPageSaveData CapturePage(const InventoryGridData& grid) {
  InventoryPageSaveData page{grid.Width(), grid.Height(), {}};
  for (const ItemPtr& item : grid.Items()) {
    InventoryItemSaveData& saved = page.items.emplace_back();
    saved.itemId = item->Data()->itemID;
    saved.count = item->Count();
    saved.isLocked = item->IsLocked();
    saved.rotated = item->Rotated();
    saved.x = item->GridX();
    saved.y = item->GridY();
    // Only equipment has affixes; for other items the cast gives null and the affix lists stay
    // empty.
    if (const auto* piece = dynamic_cast<const EquipItemRuntime*>(item.get())) {
      saved.hasForgedExtraAffixSlot = piece->HasForgedExtraAffixSlot();
      CaptureAffixes(*piece, saved.affixes, saved.traitAffixes);
    }
  }
  return page;
}

// The forge's stones are saved on the last material page without a cell; a load gives them a free one.
void CaptureStoneSlot(const InventoryGridData& slot, Pages& materialPages) {
  InventoryPageSaveData page = CapturePage(slot);
  for (InventoryItemSaveData& stones : page.items) {
    // No grid has a cell at -1, so placing the stones there fails on load and BuildGridFromPage
    // looks for a free cell. They stand last on the page, after the items that have cells of their
    // own.
    stones.x = stones.y = -1;
    // Without a material page there is nothing to append to, so a default one of 1 by 1 is made to
    // carry the stones.
    if (materialPages.empty()) materialPages.emplace_back();
    materialPages.back().items.push_back(std::move(stones));
  }
}

ItemPtr BuildInventoryItemRuntime(const InventoryItemSaveData& saved, const SaveRestorer& restorer) {
  // Null tells the caller to drop the record. A blank id is dropped silently, an unknown one is
  // reported through the restorer.
  if (IsBlank(saved.itemId)) return nullptr;
  const ItemData* definition = restorer.FindItem(saved.itemId);
  if (!definition) {
    restorer.Skip("Missing item definition: {}", saved.itemId);
    return nullptr;
  }
  const ItemPtr item =
      InventoryManager::Require().catalogue.CreateRuntimeFromDefinition(definition, false, false);
  item->SetCount(saved.count);
  item->SetRotated(saved.rotated);
  restorer.ApplySavedLockState(*item, saved.isLocked);
  if (auto* piece = dynamic_cast<EquipItemRuntime*>(item.get())) {
    piece->RestoreForgedExtraAffixSlot(saved.hasForgedExtraAffixSlot);  // first, so that all affixes fit
    restorer.ApplyAffixes(*piece, saved.affixes, saved.traitAffixes);
  }
  return item;
}

// Places each item at its saved cell, or else at the first free one. Items that don't fit are added to
// `unplaced`.
void BuildGridFromPage(InventoryGridData& grid, const InventoryPageSaveData& page,
                       const SaveRestorer& restorer, std::vector<ItemPtr>& unplaced) {
  for (const InventoryItemSaveData& saved : page.items) {
    const ItemPtr item = BuildInventoryItemRuntime(saved, restorer);
    // The order of the tests matters: a null item is neither placed nor counted as unplaced, and
    // the search for a free cell runs only after the saved cell was refused.
    if (item && !grid.AddItemData(item, saved.x, saved.y, saved.rotated) && !grid.TryAddItem(item))
      unplaced.push_back(item);
  }
}

// The saved size, with the fallback for each side that no grid of the game can have.
Vec2Int SizeOf(const InventoryPageSaveData& page, Vec2Int fallback) {
  // Each side is judged alone: a saved 0 by 12 with a fallback of 10 by 8 gives 10 by 12. A side
  // of 64 is kept, 65 is replaced.
  constexpr int LongestSide = 64;
  const auto side = [](int saved, int otherwise) {
    return saved > 0 && saved <= LongestSide ? saved : otherwise;
  };
  return {side(page.width, fallback.x), side(page.height, fallback.y)};
}

// A bag never gets smaller than its current size here, so its items find their final places.
void ResizeBag(InventoryGridData& bag, const InventoryPageSaveData& page, Vec2Int currentSize) {
  // The larger value wins on each side: saved 8 by 5 and current 6 by 7 give 8 by 7.
  const Vec2Int saved = SizeOf(page, currentSize);
  bag.Resize(std::max(saved.x, currentSize.x), std::max(saved.y, currentSize.y));
}

void ApplyMarks(const InventorySaveData& saved) {
  ItemMarks& marks = InventoryManager::Require().marks;
  if (!saved.hasItemMarkSourceData) return marks.LoadMarkedItemIds(saved.markedItemIds);
  ItemMarks::Sources sources;
  // Indexing by item id merges records that repeat an id, and their sources are joined.
  for (const ItemMarkSourceSaveData& mark : saved.itemMarkSources)
    sources[mark.itemId].insert(mark.sourceIds.begin(), mark.sourceIds.end());
  marks.LoadItemMarkSources(sources);
}

}  // namespace

void CaptureInventory(GameSaveData& data) {
  const InventoryManager& inventory = InventoryManager::Require();
  InventorySaveData& saved = data.inventory;
  saved.markedItemIds = inventory.marks.CreateMarkedItemIdSnapshot();
  saved.hasItemMarkSourceData = true;
  for (const auto& [itemId, sources] : inventory.marks.CreateItemMarkSourceSnapshot())
    saved.itemMarkSources.push_back({itemId, {sources.begin(), sources.end()}});
  saved.bag = CapturePage(*inventory.BagInventoryData());
  saved.portableMedicalBag = CapturePage(*inventory.PortableMedicalBagData());
  for (const auto& [type, pages, purchased] : WarehouseFields) {
    data.progress.*purchased = inventory.capacity.purchases.GetPurchasedWarehousePageCount(type);
    for (const GridPtr& page : inventory.GetInventoryList(type)) (saved.*pages).push_back(CapturePage(*page));
  }
  // This has to follow the loop: the stones go on the last material page, which the loop has only
  // just added.
  CaptureStoneSlot(*inventory.containers.stoneSlot, saved.materialPages);
}

void ApplyInventory(const GameSaveData& data, const SaveRestorer& restorer) {
  InventoryManager& inventory = InventoryManager::Require();
  const InventorySaveData& saved = data.inventory;
  ApplyMarks(saved);

  // Everything is built in `loaded` first, so the manager's containers aren't touched while items
  // are still being placed.
  InventoryContainers loaded;
  std::vector<ItemPtr> unplaced;
  ResizeBag(*loaded.bag, saved.bag, inventory.capacity.GetCurrentBagSize());
  BuildGridFromPage(*loaded.bag, saved.bag, restorer, unplaced);
  ResizeBag(*loaded.portableMedicalBag, saved.portableMedicalBag,
            inventory.capacity.GetCurrentPortableMedicalBagSize());
  BuildGridFromPage(*loaded.portableMedicalBag, saved.portableMedicalBag, restorer, unplaced);
  for (const auto& [type, pages, purchased] : WarehouseFields) {
    inventory.capacity.purchases.SetPurchasedWarehousePageCount(type, data.progress.*purchased);
    for (const InventoryPageSaveData& page : saved.*pages)
      BuildGridFromPage(loaded.AddPage(type, SizeOf(page, inventory.containers.pageSize)), page, restorer,
                        unplaced);
  }
  // Leftovers wait until all saved pages are filled; placed earlier, they could take cells that
  // belong to items of a later page.
  for (const ItemPtr& item : unplaced) loaded.KeepInWarehouse(item);
  inventory.LoadInventoryState(std::move(loaded));
}
