#pragma once
#include <string>
#include <vector>

#include "engine/data/definitions.h"
#include "inventory/warehouse_purchases.h"

struct BagLevelLayout {
  int level = 1, width = 4, height = 4;

  FIELDS(level, width, height)
};

// The containers' sizes. The game reads them from its content; the defaults here are for inventories without
// content.
struct InventoryCapacitySettings : Definition {
  int baseBagLevel = 1, maxBagLevel = 9;
  std::vector<BagLevelLayout> bagLevelLayouts = {{1, 4, 4}, {2, 5, 4}, {3, 5, 5}, {4, 6, 5}, {5, 6, 6},
                                                 {6, 7, 6}, {7, 8, 6}, {8, 8, 7}, {9, 8, 8}};
  int basePortableMedicalBagLevel = 1, maxPortableMedicalBagLevel = 5;
  std::vector<BagLevelLayout> portableMedicalBagLevelLayouts = {
      {1, 4, 1}, {2, 5, 1}, {3, 6, 1}, {4, 7, 2}, {5, 8, 2}};
  int basePageCount = 3;  // of each type
  std::string warehouseBuildingId = "B_002";
  int warehousePageBonusUnlockLevel = 1, warehousePageBonusPerType = 1;
  int warehouseBagLevelBonusUnlockLevel = 2, warehouseBagLevelBonus = 1;

  FIELDS(baseBagLevel, maxBagLevel, bagLevelLayouts, basePortableMedicalBagLevel, maxPortableMedicalBagLevel,
         portableMedicalBagLevelLayouts, basePageCount, warehouseBuildingId, warehousePageBonusUnlockLevel,
         warehousePageBonusPerType, warehouseBagLevelBonusUnlockLevel, warehouseBagLevelBonus)
};

// Bags grow with characters gained since the start, the collection and the warehouse building; the warehouse
// grows with the building, the collection and purchased pages.
class InventoryCapacity {
 public:
  InventoryCapacitySettings settings;
  WarehousePurchases purchases;

  int ResolveCurrentBagLevel() const;
  int ResolveCurrentPortableMedicalBagLevel() const;
  Vec2Int GetCurrentBagSize() const;
  Vec2Int GetCurrentPortableMedicalBagSize() const;
  int GetEffectiveWarehousePageCount(ItemType type) const;
  bool IsWarehouseBuilding(std::string_view buildingId) const;

  // Characters owned at startup don't count as gained. Captured once per process, never saved.
  void CaptureInitialOwnedCharacterCountIfNeeded();

 private:
  int ResolveContainerLevel(int baseLevel, int maxLevel, int extraLevels) const;
  static Vec2Int ResolveContainerSize(const std::vector<BagLevelLayout>& layouts, int level);
  int initialOwnedCharacterCount_ = -1;
};
