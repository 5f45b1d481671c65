/*
 * Builds one row per reagent recipe beneath a shared ad offer and turns a tap on a row into a
 * craft. The rows are created once, in OnBuild, and from then on merely redrawn: when the panel
 * opens, when the warehouse changes, when the laboratory is upgraded and after each craft attempt.
 * ReagentCraftingService decides whether a craft goes through; the panel adds the sound, the
 * notice and the save.
 */
#include "screens/crafting/reagent_crafting_panel.h"

#include "basics/game_progress.h"
#include "inventory/inventory_manager.h"
#include "kit/messages_above_title.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"
#include "persistence/save/save_manager.h"
#include "screens/ads/rewarded_ad_shared_reward_widget.h"
#include "screens/crafting/recipe_widgets.h"

void ReagentCraftingPanel::OnBuild() {
  Object().Add<MessagesAboveTitle>(MessagesAboveTitle::Title::AtUpperEnd);
  kit::AddBackground(Object());
  RecipeWidgets::AddHeader(Object(), "试剂", [this] { Close(); });
  SceneObject& list = RecipeWidgets::AddList(Object(), RectTransform::Fill(20, 140, 20, 0)).Content();
  offer_ = AddSharedRewardWidget(
      list, "MaterialsOffer", RectTransform::At(0, 0, 1040, OfferStrip::Height),
      Definitions::Find<RewardedAdRewardDefinition>(DefaultRewardedAdDefinitionResourcePath));
  for (const ReagentCraftRecipe& recipe : ReagentCraftingService::Recipes())
    recipeItems_.emplace_back(list, recipe,
                              [this](const ReagentCraftRecipe& chosen) { HandleCraftRecipe(chosen); });
  // Decided once, here, because the rows aren't rebuilt later.
  if (recipeItems_.empty())
    RecipeWidgets::AddEmptyText(Object(), RectTransform::At(140, 900, 800, 120), "暂无可合成药剂");
}

void ReagentCraftingPanel::OnOpen(const std::any& context) {
  SlideAnimatedPanel::OnOpen(context);
  Listen(InventoryManager::Require().OnWarehouseChanged, [this] { Refresh(); });
  if (IBuildingLevels* buildings = IBuildingLevels::Current())
    Listen(buildings->OnBuildingUpgraded, [this](const std::string& buildingId, int) {
      if (buildingId == ReagentCraftingService::LaboratoryBuildingId) Refresh();
    });
  Refresh();
}

void ReagentCraftingPanel::Refresh() {
  // Refresh is public and may be called before the panel is built, while offer_ below is set by
  // OnBuild.
  EnsureBuilt();
  for (const ReagentCraftRecipeItemUI& item : recipeItems_) item.Refresh();
  offer_->RefreshView();
}

void ReagentCraftingPanel::HandleCraftRecipe(const ReagentCraftRecipe& recipe) {
  if (std::string reason; ReagentCraftingService::TryCraft(&recipe, reason)) {
    UIAudio::PlayJingle(RecipeWidgets::CraftedSound);
    NotificationPanel::Push(ReagentCraftingService::ResolveItem(recipe.outputItemId)->DisplayName() +
                            (recipe.IsUpgrade() ? "升级成功。" : "合成成功。"));
    SaveManager::Require().SaveCurrent();
  } else {
    NotificationPanel::PushRefusal(reason);
  }
  // Runs after a refusal too, so that a row that no longer matches the stock is corrected.
  Refresh();
}
