#pragma once
#include <string>

#include "engine/core/service.h"
#include "items/building_material_data.h"

// Collects an item or raises its collection level. It takes no items: the inventory pays the copies.
class ICollectionUpgrades : public Service<ICollectionUpgrades> {
 public:
  virtual ~ICollectionUpgrades() = default;

  virtual int GetRequiredCopiesForNextLevel(
      const BuildingMaterialItemData* item) const = 0;  // 0: no next level
  virtual bool CanImproveCollection(const BuildingMaterialItemData* item, std::string& reason) const = 0;
  virtual bool TryImproveCollection(const BuildingMaterialItemData* item, int& newLevel,
                                    std::string& reason) = 0;
};
