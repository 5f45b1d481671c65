#pragma once
#include "engine/core/object.h"
#include "inventory/collectible_stock.h"
#include "inventory/inventory_capacity.h"
#include "inventory/inventory_containers.h"
#include "inventory/item_marks.h"
#include "inventory/item_sales.h"
#include "items/building_material_data.h"
#include "items/carried_items.h"
#include "items/inventory_access.h"
#include "items/item_catalogue.h"

// Facade for all owned items that aren't equipped; the public members at the end do the work. Screens observe
// it through its events.
class InventoryManager : public Singleton<InventoryManager>, public IInventoryAccess, public ICarriedItems {
 public:
  Event<> OnBagChanged, OnPortableMedicalBagChanged, OnWarehouseChanged;

  // Containers. A load replaces the grids: fetch them again on their change event.
  const GridPtr& BagInventoryData() const { return containers.bag; }
  const GridPtr& PortableMedicalBagData() const { return containers.portableMedicalBag; }
  const GridList& GetInventoryList(ItemType type) const { return containers.Pages(type); }
  bool IsWarehouseGrid(const InventoryGridData* grid) const;
  bool IsBagGridData(const InventoryGridData* grid) const { return grid == containers.bag.get(); }
  bool IsPortableMedicalBagGridData(const InventoryGridData* grid) const {
    return grid == containers.portableMedicalBag.get();
  }

  // Storing moves the stack to the first free cell, out of any grid that held it. Without space it returns
  // false and changes nothing.
  bool TryStoreInBag(const ItemPtr& item);
  bool TryStoreInPortableMedicalBag(const ItemPtr& item);  // consumables only
  bool TryStoreInWarehouse(const ItemPtr& item);
  void KeepInWarehouse(const ItemPtr& item);  // never fails: adds a page if needed
  bool CanStoreInBag(const ItemPtr& item) const;
  bool CanStoreInPortableMedicalBag(const ItemPtr& item) const;
  int TryStoreAllBagItemsToWarehouse(int& failedCount);

  // Counting and consuming.
  const ItemData* FindItemById(std::string_view itemId) const override {
    return catalogue.FindItemById(itemId);
  }
  int GetItemCount(const ItemData& item) const override;
  int GetBagItemCount(const ItemData& item) const;
  int GetMaterialWarehouseItemCount(const ItemData& item) const;
  bool HasMaterialWarehouseItem(const ItemData& item, int count) const {
    return GetMaterialWarehouseItemCount(item) >= count;
  }
  int GetWarehouseMaterialAmount(MaterialKind kind) const;
  bool TryConsumeItem(const ItemData& item, int count) override;  // the warehouse first, then the bags
  bool TryConsumeBagItem(const ItemData& item, int count);
  bool TryConsumeMaterialWarehouseItem(const ItemData& item, int count);
  bool TryConsumeWarehouseMaterial(MaterialKind kind, int amount);
  bool TryConsumeRuntime(const ItemPtr& item, int count);  // from this stack only

  // Using a consumable applies it and takes one unit of its stack; a refusal takes nothing.
  bool TryUseConsumable(ItemPtr stack, CharacterRuntime* target, std::string& reason);
  // These choose from the medical bag first, then from the bag. Quick recovery takes what fits the missing
  // amount best; a reload in battle takes the smallest allowed item.
  enum class QuickRecoveryKind { Heal, Mana };
  bool HasQuickRecoveryConsumableForCharacter(const CharacterPtr& target, QuickRecoveryKind kind) const;
  bool TryConsumeBestQuickRecoveryConsumableForCharacter(const CharacterPtr& target, QuickRecoveryKind kind);
  bool HasAllowedManaConsumableInBag(const std::vector<std::string>& allowedItemIds,
                                     const CharacterPtr& target) const override;
  bool TryConsumeBestAllowedManaConsumableInBag(const std::vector<std::string>& allowedItemIds,
                                                const CharacterPtr& target) override;

  // Paying with any collectibles from the warehouse; see CollectibleStock.
  int GetCollectibleWarehouseItemCount() const;
  bool HasCollectibleWarehouseItems(int count) const { return GetCollectibleWarehouseItemCount() >= count; }
  bool TryPreviewCollectibleWarehouseConsumption(int count, CollectibleUnits* previewItems) const;
  bool TryConsumeCollectibleWarehouseItems(int count, CollectibleUnits* consumedItems);

  // Collects an item or raises its collection level, paid with any of its copies in the warehouse.
  bool TryCollectFromWarehouse(std::string_view itemID, std::string& reason);
  bool TryCollectFromWarehouse(const ItemPtr& stack, std::string& reason);
  bool TryImproveCollectionFromWarehouse(const BuildingMaterialItemData* item, std::string& reason);

  // Sorting and selling.
  int SortWarehouse(ItemType type);
  SaleResult TrySellAllBagItems(bool includeLocked);
  SaleResult TrySellAllPortableMedicalBagItems(bool includeLocked);
  SaleResult TrySellWarehouseItems(const ItemSelection& selected, bool includeLocked);

  // Capacity. Refreshed automatically when the roster, buildings or collection change.
  void RefreshBagCapacity();
  void RefreshPortableMedicalBagCapacity();
  void RefreshWarehouseCapacity();
  int AddWarehousePages(int additionalPageCount);  // to every type; returns the base page count
  bool TryPurchaseWarehousePageWithGold(ItemType type, int& spentGold, std::string& reason);
  bool CompleteWarehousePageAdPurchase(ItemType type, std::string& reason);

  // Call after changing a grid directly. Grids that aren't the player's are ignored.
  void NotifyGridDataChanged(const InventoryGridData* grid);
  void RefreshTutorialBagViews() { OnBagChanged.Raise(); }
  void ClearBagInventory() override;  // after a failed run
  void ClearPortableMedicalBagInventory();
  BagValueSummary BuildBagValueSummary() const override;

  // Applies a loaded save. Restore `marks` and `capacity.purchases` first.
  void LoadInventoryState(InventoryContainers loaded);

  InventoryContainers containers;
  InventoryCapacity capacity;
  ItemCatalogue catalogue;
  ItemMarks marks;

 protected:
  void OnCreated() override;
  void OnEnable() override;
  void OnStart() override;

 private:
  void ListenToCapacitySources();
  void AddPurchasedPage(ItemType type);
  void RefreshAllCapacities();
  template <class Place>
  bool Store(ItemPtr item, Place place);
  void NotifyGridsChanged(const InventoryGridData* grid, const InventoryGridData* other);
  void Resize(InventoryGridData& grid, Vec2Int size, const char* name);
};
