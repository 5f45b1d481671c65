#pragma once
#include <vector>

#include "kit/confirmation.h"
#include "kit/slide_animated_panel.h"
#include "screens/crafting/tool_craft_recipe_item_ui.h"

class RewardedAdSharedRewardWidget;

// The workshop: two ad offers and one row a tool recipe. An advanced cage that would consume collectibles
// below their maximum level takes two taps: the first warns. Saves after each craft.
class ToolCraftingPanel : public SlideAnimatedPanel {
 public:
  static constexpr const char* AdvancedGroundCageToolId = "Tool_AdvancedGroundCage";
  static constexpr const char* AdvancedSeaCageToolId = "Tool_AdvancedSeaCage";
  static constexpr int AdRewardCount = 2;

  bool BlocksWorldInput() const override { return true; }

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  void OnLateUpdate() override;

 private:
  void BuildOffers();
  void RefreshAfterChange();
  void Refresh();
  void HandleCraftRecipe(const ToolCraftRecipeSO& recipe);
  bool ConfirmIncompleteCollectibles(const ToolCraftRecipeSO& recipe);

  std::vector<ToolCraftRecipeItemUI> recipeItems_;
  Confirmation<const ToolCraftRecipeSO*> confirmation_;
  std::vector<Ref<RewardedAdSharedRewardWidget>> offers_;
  Ref<SceneObject> list_;
  Ref<Image> ground_;
  Ref<Label> emptyText_;
  float groundTop_ = 0;
};
