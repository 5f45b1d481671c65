#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "items/item_data.h"

// A value of raw materials, paid with whatever of it lies in the warehouse.
struct BuildingMaterialRequirement {
  MaterialKind materialKind = MaterialKind::None;
  int requiredAmount = 1;

  bool Counts() const { return materialKind != MaterialKind::None && requiredAmount > 0; }

  FIELDS(materialKind, requiredAmount)
};

struct BuildingUpgradeMaterialCost {
  const ItemData* item = nullptr;
  int count = 1;

  bool Counts() const { return item && count > 0; }

  FIELDS(item, count)
};

// What it takes to reach a level, and what that level offers.
struct BuildingLevelConfig {
  int level = 0;
  int64_t goldCost = 0;
  std::vector<BuildingMaterialRequirement> materialRequirements;
  std::vector<BuildingUpgradeMaterialCost> materialCosts;
  int collectibleCapacity = 0;  // places for collectibles; below 0: no limit
  Picture levelSprite;
  std::vector<const ItemData*> unlockItems;

  FIELDS(level, goldCost, materialRequirements, materialCosts, collectibleCapacity, levelSprite, unlockItems)
};

// A building of the base. Level 0 is its empty plot.
struct BuildingDefinitionSO : Definition {
  std::string buildingId;
  std::string displayName;
  int initialLevel = 0;
  ItemSubType collectibleSubType = ItemSubType::None;  // what it houses
  std::vector<BuildingLevelConfig> levels;             // 1, 2, 3 …

  const std::string& DisplayName() const;
  int InitialLevel() const;  // one that there is
  int MaxLevel() const { return int(levels.size()); }
  const BuildingLevelConfig* GetLevelConfig(int level) const;  // null for level 0 and beyond the last
  const BuildingLevelConfig* GetNextLevelConfig(int currentLevel) const;

  void OnLoaded(const std::function<void(std::string complaint)>& complain) override;

  FIELDS(buildingId, displayName, initialLevel, collectibleSubType, levels)
};
