#pragma once
#include <functional>

#include "economy/reagent_crafting_service.h"
#include "kit/kit.h"

// One row of the laboratory: a product, its ingredients, and the craft and upgrade buttons.
class ReagentCraftRecipeItemUI {
 public:
  // Receives the row's recipe from the craft button, and its product's upgrade recipe from the upgrade
  // button.
  using Craft = std::function<void(const ReagentCraftRecipe&)>;

  ReagentCraftRecipeItemUI(SceneObject& list, const ReagentCraftRecipe& recipe, const Craft& craft);
  void Refresh() const;

 private:
  void BuildProduct(SceneObject& row) const;
  void BuildUpgradeButton(SceneObject& row, const Craft& craft);

  const ReagentCraftRecipe* recipe_;
  const ReagentCraftRecipe* upgrade_;  // may be null
  Ref<Image> recess_;
  Ref<Label> materialText_;
  Ref<Button> craftButton_, upgradeButton_;
};
