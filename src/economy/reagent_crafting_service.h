#pragma once
#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/definitions.h"
#include "items/inventory_grid_data.h"

enum class ReagentCraftRecipeType { Craft, Upgrade };
ENUM_NAMES(ReagentCraftRecipeType, Craft, Upgrade)

struct ReagentCraftIngredient {
  std::string itemId;
  int requiredCount = 1;

  FIELDS(itemId, requiredCount)
};

struct ReagentCraftRecipe {
  std::string outputItemId;
  int requiredLabLevel = 0;
  std::vector<ReagentCraftIngredient> ingredients;
  ReagentCraftRecipeType recipeType = ReagentCraftRecipeType::Craft;
  int goldCost = 0;           // of an upgrade
  std::string unlockQuestId;  // the quest whose end unlocks an upgrade

  bool IsUpgrade() const { return recipeType == ReagentCraftRecipeType::Upgrade; }

  FIELDS(outputItemId, requiredLabLevel, ingredients, recipeType, goldCost, unlockQuestId)
};

struct ReagentRecipeBook : Definition {
  std::vector<ReagentCraftRecipe> recipes, upgradeRecipes;

  FIELDS(recipes, upgradeRecipes)
};

// The laboratory: crafts finished reagents from materials in the warehouse, and upgrades them. The
// laboratory's level unlocks craft recipes, quest bosses unlock upgrades. A refusal changes nothing; nothing
// here saves.
namespace ReagentCraftingService {

inline constexpr const char* LaboratoryBuildingId = "B_004";

const std::vector<ReagentCraftRecipe>& Recipes();
const std::vector<ReagentCraftRecipe>& UpgradeRecipes();
// Null when there is none.
const ReagentCraftRecipe* GetUpgradeRecipe(const ReagentCraftRecipe* baseRecipe);
const ReagentCraftRecipe* GetUpgradeRecipeForInput(std::string_view inputItemId);

bool IsRecipeUnlocked(const ReagentCraftRecipe* recipe, std::string& reason);
bool IsUpgradeRecipeUnlocked(const ReagentCraftRecipe* recipe, std::string& reason);
bool TryGetUpgradeUnlockQuestIds(const ReagentCraftRecipe* recipe, std::vector<std::string>& questIds);
int GetCurrentLabLevel();

bool CanCraft(const ReagentCraftRecipe* recipe, std::string& reason);
bool TryCraft(const ReagentCraftRecipe* recipe, std::string& reason);

inline int GetRequiredLabLevel(const ReagentCraftRecipe* recipe) {
  return recipe ? std::max(0, recipe->requiredLabLevel) : 0;
}
inline int GetRequiredCount(const ReagentCraftIngredient& ingredient) {
  return std::max(1, ingredient.requiredCount);
}
inline int GetRequiredGoldCost(const ReagentCraftRecipe* recipe) {
  return recipe && recipe->IsUpgrade() ? std::max(0, recipe->goldCost) : 0;
}
// In the warehouse; 0 for an ingredient that doesn't fit the recipe.
int GetOwnedCount(const ReagentCraftRecipe* recipe, const ReagentCraftIngredient& ingredient);

// Null, with a reason where one is asked for, when the id names no suitable item.
const ItemData* ResolveItem(std::string_view itemId);
const ReagentItemData* ResolveRecipe(const ReagentCraftRecipe* recipe, std::string& reason);
const ItemData* ResolveIngredient(const ReagentCraftRecipe* recipe, const ReagentCraftIngredient& ingredient,
                                  std::string& reason);

}  // namespace ReagentCraftingService
