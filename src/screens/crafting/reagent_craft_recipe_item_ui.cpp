/*
 * Builds one recipe row and keeps its changing parts up to date. The constructor lays out the
 * product, the ingredient recess and both buttons; Refresh then asks the crafting service what is
 * owned, unlocked and affordable. Clicks go straight to the `craft` callback with a recipe, and
 * nothing here refreshes the row afterwards, so the owner has to call Refresh.
 */
#include "screens/crafting/reagent_craft_recipe_item_ui.h"

#include <fmt/format.h>

#include "items/item_database.h"
#include "items/item_description.h"
#include "screens/crafting/recipe_widgets.h"

namespace {

namespace Lab = ReagentCraftingService;

std::string IngredientText(const ReagentCraftRecipe& recipe) {
  std::vector<RecipeWidgets::Material> materials;
  for (const ReagentCraftIngredient& ingredient : recipe.ingredients) {
    // An ingredient missing from the item database is listed under its raw id instead of being
    // dropped.
    const ItemData* item = Lab::ResolveItem(ingredient.itemId);
    materials.push_back({item ? item->DisplayName() : ingredient.itemId,
                         Lab::GetOwnedCount(&recipe, ingredient), Lab::GetRequiredCount(ingredient)});
  }
  return RecipeWidgets::BuildMaterialText(materials);
}

}  // namespace

// The recipe is kept by pointer and captured by reference in the craft button, so it must outlive
// the row. The upgrade recipe is looked up here because BuildUpgradeButton needs it.
ReagentCraftRecipeItemUI::ReagentCraftRecipeItemUI(SceneObject& list, const ReagentCraftRecipe& recipe,
                                                   const Craft& craft)
    : recipe_(&recipe), upgrade_(Lab::GetUpgradeRecipe(&recipe)) {
  using T = RectTransform;
  SceneObject& row =
      kit::AddFrame(list, "Recipe_" + recipe.outputItemId, T::At(0, 0, 1040, 256), kit::Frame::Card).Object();
  BuildProduct(row);
  // Has no place yet; Refresh sets it, as its width depends on the upgrade button.
  recess_ = kit::AddFrame(row, "Recess", {}, kit::Frame::Inset);
  materialText_ = kit::AddLabel(recess_->Object(), "Materials", T::Fill(20, 4, 16, 4), "",
                                {.size = 28, .align = TextAlign::Left, .minSize = 26});
  BuildUpgradeButton(row, craft);
  craftButton_ =
      RecipeWidgets::AddCraftButton(row, T::At(784, 126, 240, 112), [craft, &recipe] { craft(recipe); });
}

void ReagentCraftRecipeItemUI::BuildProduct(SceneObject& row) const {
  using T = RectTransform;
  const ItemData* product = Lab::ResolveItem(recipe_->outputItemId);
  kit::AddLabel(row, "Name", T::At(226, 16, 796, 58), product ? product->DisplayName() : "未知药剂",
                {.size = 42, .align = TextAlign::Left});
  // An unknown product keeps its placeholder name and gets no picture or description.
  if (!product) return;
  Image& cell = kit::AddFrame(row, "Product", T::At(18, 18, 188, 220), kit::Frame::CellItem);
  cell.SetColor(RarityColor(product->rarity));
  if (product->itemIcon) kit::AddPicture(cell.Object(), "Icon", T::Centered(162, 162), product->itemIcon);
  kit::AddLabel(
      row, "Description", T::At(226, 74, 796, 44), ItemDescription(*product),
      {.size = 28, .color = kit::colors::Quiet, .align = TextAlign::Left, .bold = false, .minSize = 26});
}

void ReagentCraftRecipeItemUI::BuildUpgradeButton(SceneObject& row, const Craft& craft) {
  using T = RectTransform;
  // The count comes from the first ingredient, so an upgrade recipe needs at least one. Without an
  // upgrade recipe the button is still built, with a count of 0, and Refresh decides whether it
  // shows.
  const int bottles = upgrade_ ? Lab::GetRequiredCount(upgrade_->ingredients.front()) : 0;
  upgradeButton_ = kit::AddButton(
      row, "UpgradeButton", T::At(632, 126, 148, 112),
      {.text = fmt::format("{}瓶升级", bottles), .size = 32, .frame = kit::Frame::ButtonBlue, .scale = 1.5f},
      [craft, upgrade = upgrade_] { craft(*upgrade); });
  kit::RunWhileGrey(*upgradeButton_);
  SceneObject& button = upgradeButton_->Object();
  // Moves the caption to the upper part, 12 to 60, which leaves the lower part for the coin and
  // the price.
  RectOf(*button.FindDescendant("Text")).SetPlace(T::At(0, 12, 148, 48));
  kit::AddPicture(button, "Coin", T::At(24, 62, 32, 32), "signs/currency-gold");
  kit::AddLabel(button, "Price", T::At(60, 58, 76, 38), std::to_string(Lab::GetRequiredGoldCost(upgrade_)),
                {.size = 26, .align = TextAlign::Left});
}

void ReagentCraftRecipeItemUI::Refresh() const {
  // The service calls need it, but the row shows none of these reasons.
  std::string reason;
  materialText_->SetText(IngredientText(*recipe_));
  const bool canCraft = Lab::CanCraft(recipe_, reason);
  std::string label = canCraft ? RecipeWidgets::CraftLabel : RecipeWidgets::MaterialLackingLabel;
  // Tested last so that the required laboratory level replaces the label about lacking materials.
  if (!Lab::IsRecipeUnlocked(recipe_, reason))
    label = fmt::format("实验室Lv.{}解锁", Lab::GetRequiredLabLevel(recipe_));
  RecipeWidgets::ShowCraftButton(*craftButton_, label, canCraft);

  const bool upgradeShown = Lab::IsUpgradeRecipeUnlocked(upgrade_, reason);
  upgradeButton_->Object().SetActive(upgradeShown);
  upgradeButton_->SetInteractable(Lab::CanCraft(upgrade_, reason));
  // Leaves a gap of 6 before the next button either way: 218 + 408 = 626 before the upgrade button
  // at 632, or 218 + 560 = 778 before the craft button at 784.
  RectOf(recess_->Object()).SetPlace(RectTransform::At(218, 126, upgradeShown ? 408 : 560, 112));
}
