/*
 * Lists the craftable tools, offers advanced cages for watching ads, and crafts on a tap. A tap
 * goes through HandleCraftRecipe, which may first ask about collectibles, then lets
 * ToolResourceManager craft, and finally announces and saves. The pending question lives in
 * confirmation_, and the rows read it to show the confirming button. Stock changes go through
 * RefreshAfterChange, which withdraws the question; plain Refresh keeps it, and the first of the
 * two taps depends on that.
 */
#include "screens/crafting/tool_crafting_panel.h"

#include <fmt/format.h>

#include <algorithm>

#include "economy/tools/tool_resource_manager.h"
#include "inventory/inventory_manager.h"
#include "items/collection_bonuses.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"
#include "persistence/save/save_manager.h"
#include "screens/ads/rewarded_ad_shared_reward_widget.h"
#include "screens/crafting/recipe_widgets.h"

namespace {

struct AdvancedCage {
  const char *toolId, *offerName, *rewardId, *buttonText;
  // Left edge of the offer. The cards are 514 wide, so the one at 20 ends at 534, 12 short of the
  // next at 546.
  float offerX;
};
constexpr AdvancedCage AdvancedCages[] = {
    {ToolCraftingPanel::AdvancedGroundCageToolId, "GroundCageOffer", "tool_crafting_advanced_ground_cage",
     "观看广告领取高级地笼", 20},
    {ToolCraftingPanel::AdvancedSeaCageToolId, "SeaCageOffer", "tool_crafting_advanced_sea_cage",
     "观看广告领取高级海笼", 546},
};

// Tells whether the collectible warning applies to a tool; it shares the table with the ad offers,
// so a cage added there gets both.
bool IsAdvancedCage(const ToolResourceDefinitionSO& tool) {
  return std::ranges::any_of(
      AdvancedCages, [&](const AdvancedCage& cage) { return EqualsIgnoreCase(tool.toolId, cage.toolId); });
}

// Names each collectible once, in order of first appearance.
std::string IncompleteCollectibleWarning(CollectibleUnits units) {
  const ICollectionBonuses* collection = ICollectionBonuses::Current();
  std::vector<std::string> groups;
  while (!units.empty()) {
    const BuildingMaterialItemData* item = units.front();
    // Removes all units of this collectible and returns how many there were: for A, B, A the first
    // pass takes two As and writes "×2", the second takes B without a count. item is a copied
    // pointer, so it stays valid while the units shift.
    const size_t count = std::erase(units, item);
    groups.push_back(fmt::format("{}（Lv.{}/{}）{}", item->DisplayName(),
                                 collection ? collection->GetCollectionLevel(item->itemID) : 0,
                                 item->GetCollectibleMaxLevel(), count > 1 ? fmt::format("×{}", count) : ""));
  }
  return "本次合成将消耗未满级收藏品：" + Join(groups, "、") + "。再次点击“确认合成”继续。";
}

}  // namespace

void ToolCraftingPanel::OnBuild() {
  using T = RectTransform;
  kit::AddColor(Object(), "Background", T::Fill(), Color::Hex(0x1b1f24)).look.catchesHits = true;
  kit::AddPicture(Object(), "Bench", T::At(0, 0, 1080, 1280), "scenes/scene-workshop");
  ground_ = kit::AddFrame(Object(), "Ground", {}, kit::Frame::Panel);
  RecipeWidgets::AddHeader(Object(), "工具", [this] { Close(); });
  BuildOffers();
  list_ = RecipeWidgets::AddList(Object(), T::AtBottom(20, 792, 1040, 1128)).Content();
  emptyText_ = RecipeWidgets::AddEmptyText(Object(), T::AtBottom(140, 1240, 800, 120), "暂无可合成工具");
}

void ToolCraftingPanel::BuildOffers() {
  for (const AdvancedCage& cage : AdvancedCages) {
    // The blank description becomes "奖励 2 个 …".
    const auto reward = RewardedAdRewardDefinition::CreateRuntimeToolRewardDefinition(
        cage.rewardId, cage.buttonText, "", ToolResourceManager::Require().FindCraftableTool(cage.toolId),
        AdRewardCount);
    // Without a reward definition the widget is still added, with null, so offers_ keeps one entry
    // per cage.
    offers_.emplace_back(AddSharedRewardWidget(
        Object(), cage.offerName, RectTransform::AtBottom(cage.offerX, 544, 514, OfferStrip::CardHeight),
        reward ? &*reward : nullptr));
  }
}

void ToolCraftingPanel::OnOpen(const std::any& context) {
  SlideAnimatedPanel::OnOpen(context);
  Listen(InventoryManager::Require().OnWarehouseChanged, [this] { RefreshAfterChange(); });
  Listen(ToolResourceManager::Require().OnToolInventoryChanged, [this] { RefreshAfterChange(); });
  RefreshAfterChange();
}

// The offers hide and reappear by themselves; the ground begins above whatever is shown.
void ToolCraftingPanel::OnLateUpdate() {
  const bool offersShown = std::ranges::any_of(offers_, [](const auto& offer) { return offer->IsShown(); });
  // Either value leaves 24 units before the first thing on the ground: the offers at 544 or the
  // list at 792.
  const float top = offersShown ? 520 : 768;
  // groundTop_ starts at 0, which matches neither value, so the first call after building always
  // places the ground. Later calls do nothing until the offers appear or vanish.
  if (!ground_ || top == groundTop_) return;
  groundTop_ = top;
  // The height shrinks as top grows, so the far edge stays at 2000: 520 gives 1480, 768 gives
  // 1232.
  RectOf(ground_->Object()).SetPlace(RectTransform::AtBottom(-6, top, 1092, 2000 - top));
}

void ToolCraftingPanel::RefreshAfterChange() {
  // A changed stock may change which collectibles the craft would consume, so an earlier warning
  // no longer counts as agreed to.
  confirmation_.Withdraw();
  Refresh();
}

void ToolCraftingPanel::Refresh() {
  const ToolRecipes& recipes = ToolResourceManager::Require().CraftRecipes();
  // Compares the recipe pointers in order. While they match, the rows are kept and just redrawn,
  // which spares rebuilding the list at each stock change.
  if (!std::ranges::equal(recipes, recipeItems_, {}, {}, &ToolCraftRecipeItemUI::Recipe)) {
    list_->DestroyChildren();
    recipeItems_.clear();
    // Only a valid recipe's button can be pressed.
    for (const ToolCraftRecipeSO* recipe : recipes)
      recipeItems_.emplace_back(*list_, recipe, [this, recipe] { HandleCraftRecipe(*recipe); });
  }
  for (const ToolCraftRecipeItemUI& item : recipeItems_) item.Refresh(confirmation_.IsAsking(item.Recipe()));
  for (const auto& offer : offers_) offer->RefreshView();
  emptyText_->Object().SetActive(recipeItems_.empty());
}

// False when this tap must not craft.
bool ToolCraftingPanel::ConfirmIncompleteCollectibles(const ToolCraftRecipeSO& recipe) {
  if (!IsAdvancedCage(*recipe.outputTool)) return true;
  CollectibleUnits incomplete;
  std::string reason;
  if (!ToolResourceManager::Require().TryGetIncompleteCollectiblesForCraft(&recipe, &incomplete, reason)) {
    NotificationPanel::PushRefusal(reason);
    return false;
  }
  // Nothing below its maximum level means no question. Otherwise the first tap shows the warning
  // and gives false, and the confirming tap gives true.
  return incomplete.empty() || confirmation_.Confirm(&recipe, IncompleteCollectibleWarning(incomplete));
}

void ToolCraftingPanel::HandleCraftRecipe(const ToolCraftRecipeSO& recipe) {
  confirmation_.BeginCommand();
  // Must be Refresh and not RefreshAfterChange, which would withdraw the question just asked, so
  // that the second tap would ask again. The redraw turns the button into "确认合成".
  if (!ConfirmIncompleteCollectibles(recipe)) return Refresh();
  if (std::string reason; ToolResourceManager::Require().TryCraft(&recipe, reason)) {
    UIAudio::PlayJingle(RecipeWidgets::CraftedSound);
    NotificationPanel::Push(
        fmt::format("{}合成成功，数量+{}。", recipe.outputTool->DisplayName(), recipe.OutputCount()));
    SaveManager::Require().SaveCurrent();
  } else {
    NotificationPanel::PushRefusal(reason);
  }
  RefreshAfterChange();
}
