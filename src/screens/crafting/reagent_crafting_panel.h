#pragma once
#include <vector>

#include "kit/slide_animated_panel.h"
#include "screens/crafting/reagent_craft_recipe_item_ui.h"

class RewardedAdSharedRewardWidget;

// The laboratory: an ad offer for materials, then one row a craft recipe. Saves after each craft and upgrade.
class ReagentCraftingPanel : public SlideAnimatedPanel {
 public:
  static constexpr const char* DefaultRewardedAdDefinitionResourcePath = "Ads/ReagentCraftingMaterialsReward";

  bool BlocksWorldInput() const override { return true; }
  void Refresh();

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;

 private:
  void HandleCraftRecipe(const ReagentCraftRecipe& recipe);

  std::vector<ReagentCraftRecipeItemUI> recipeItems_;
  Ref<RewardedAdSharedRewardWidget> offer_;
};
