#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "engine/core/text.h"
#include "items/building_material_data.h"

// A consumable that is only counted and takes no space, such as a beast-trap cage.
struct ToolResourceDefinitionSO : Definition {
  std::string toolId;
  std::string displayName;
  std::string description;
  Picture icon;

  const std::string& DisplayName() const { return IsBlank(displayName) ? toolId : displayName; }

  FIELDS(toolId, displayName, description, icon)
};

enum class ToolCraftMaterialCostType { ExactMaterial, AnyCollectible };
ENUM_NAMES(ToolCraftMaterialCostType, ExactMaterial, AnyCollectible)

// One cost line of a recipe; ignored unless its count is positive.
struct ToolCraftMaterialCost {
  ToolCraftMaterialCostType costType = ToolCraftMaterialCostType::ExactMaterial;
  const BuildingMaterialItemData* material = nullptr;  // for ExactMaterial
  int count = 1;

  bool Counts() const { return count > 0; }
  bool IsAnyCollectible() const { return costType == ToolCraftMaterialCostType::AnyCollectible; }

  FIELDS(costType, material, count)
};

struct ToolCraftRecipeSO : Definition {
  const ToolResourceDefinitionSO* outputTool = nullptr;
  int outputCount = 1;
  std::vector<ToolCraftMaterialCost> materialCosts;

  int OutputCount() const { return std::max(1, outputCount); }

  FIELDS(outputTool, outputCount, materialCosts)
};
using ToolRecipes = std::vector<const ToolCraftRecipeSO*>;

struct ToolRecipeDatabaseSO : Definition {
  ToolRecipes recipes;

  FIELDS(recipes)
};
