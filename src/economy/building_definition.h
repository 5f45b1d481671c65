#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "items/item_data.h"

// An amount of a raw material, paid with any warehouse items that contribute to it.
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

// The costs and benefits of one building level.
struct BuildingLevelConfig {
  int level = 0;
  int64_t goldCost = 0;
  std::vector<BuildingMaterialRequirement> materialRequirements;
  std::vector<BuildingUpgradeMaterialCost> materialCosts;
  int collectibleCapacity = 0;  // collectible slots; negative: unlimited
  Picture levelSprite;
  std::vector<const ItemData*> unlockItems;

  FIELDS(level, goldCost, materialRequirements, materialCosts, collectibleCapacity, levelSprite, unlockItems)
};

// A building of the camp. Level 0 is its empty plot.
struct BuildingDefinitionSO : Definition {
  std::string buildingId;
  std::string displayName;
  int initialLevel = 0;
  ItemSubType collectibleSubType = ItemSubType::None;  // the collectibles that it holds
  std::vector<BuildingLevelConfig> levels;             // 1, 2, 3 …

  const std::string& DisplayName() const;
  int InitialLevel() const;  // clamped to the defined levels
  int MaxLevel() const { return int(levels.size()); }
  const BuildingLevelConfig* GetLevelConfig(int level) const;  // null for level 0 and beyond the last
  const BuildingLevelConfig* GetNextLevelConfig(int currentLevel) const;

  void OnLoaded(const std::function<void(std::string complaint)>& complain) override;

  FIELDS(buildingId, displayName, initialLevel, collectibleSubType, levels)
};
