#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "economy/tools/tool_definition.h"
#include "engine/core/event.h"
#include "engine/core/object.h"
#include "inventory/collectible_stock.h"

struct ToolResourceSaveData {
  std::string toolId;
  int quantity = 0;

  FIELDS(toolId, quantity)
};

// The player's tool counts, and crafting tools from building materials. Ids are compared trimmed and without
// case. A refusal changes nothing; nothing here saves.
class ToolResourceManager : public Singleton<ToolResourceManager> {
 public:
  explicit ToolResourceManager(const ToolRecipeDatabaseSO* database = nullptr) : recipeDatabase(database) {}

  // The instance, else an inactive manager in the scene, else null.
  static ToolResourceManager* ResolveInstance() { return FindInstance(); }

  Event<const std::string&, int, int> OnToolQuantityChanged;  // id, old and new count; not raised by a load
  Event<> OnToolInventoryChanged;

  int GetQuantity(std::string_view toolId) const;
  int GetQuantity(const ToolResourceDefinitionSO* tool) const { return tool ? GetQuantity(tool->toolId) : 0; }
  void SetQuantity(std::string_view toolId, int quantity);
  bool AddQuantity(const ToolResourceDefinitionSO* tool, int amount);  // saturates
  bool TryConsumeQuantity(std::string_view toolId, int amount, std::string& reason);
  bool TryConsumeQuantity(const ToolResourceDefinitionSO* tool, int amount, std::string& reason);

  const ToolRecipes& CraftRecipes() const;
  const ToolResourceDefinitionSO* FindCraftableTool(std::string_view toolId) const;
  static bool ValidateRecipe(const ToolCraftRecipeSO* recipe, std::string& reason);
  static int GetOwnedCount(const ToolCraftMaterialCost& cost);  // in the warehouse
  // Compares each cost line with the stock by itself; lines that compete fail only in TryCraft.
  bool CanCraft(const ToolCraftRecipeSO* recipe, std::string& reason) const;
  // The units that a craft would consume although their collection isn't at its maximum level.
  bool TryGetIncompleteCollectiblesForCraft(const ToolCraftRecipeSO* recipe, CollectibleUnits* incomplete,
                                            std::string& reason) const;
  bool TryCraft(const ToolCraftRecipeSO* recipe, std::string& reason);

  std::vector<ToolResourceSaveData> CreateSaveSnapshot() const;
  void LoadFromSaveData(const std::vector<ToolResourceSaveData>& records);

  const ToolRecipeDatabaseSO* recipeDatabase;
  ToolRecipes craftRecipes;  // fallback when the database is missing or empty

 private:
  void Store(const std::string& normalizedId, int quantity);

  std::vector<ToolResourceSaveData> quantities_;  // in the order first stored
};
