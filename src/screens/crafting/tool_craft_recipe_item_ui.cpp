/*
 * Draws one tool recipe as a card and keeps its changing parts up to date. The constructor lays
 * out what stays fixed, such as the icon, name and description, and leaves the owned count and
 * materials blank. Refresh fills those in and sets the button, so it has to run once before the
 * row is complete and again after each change of stock. A null recipe, or one without a tool,
 * still gives a row, with placeholder texts.
 */
#include "screens/crafting/tool_craft_recipe_item_ui.h"

#include <fmt/format.h>

#include "economy/tools/tool_resource_manager.h"
#include "screens/crafting/recipe_widgets.h"

namespace {

// A cost that accepts any collectible names no single material, so it is tested before the
// material pointer. A missing material gets a placeholder instead of being dereferenced.
std::string ToolCostName(const ToolCraftMaterialCost& cost) {
  if (cost.IsAnyCollectible()) return "建筑收藏品";
  return cost.material ? cost.material->DisplayName() : "未配置材料";
}

std::string ToolCostText(const ToolCraftRecipeSO& recipe) {
  std::vector<RecipeWidgets::Material> materials;
  for (const ToolCraftMaterialCost& cost : recipe.materialCosts)
    materials.push_back({ToolCostName(cost), ToolResourceManager::GetOwnedCount(cost), cost.count});
  return RecipeWidgets::BuildMaterialText(materials);
}

}  // namespace

ToolCraftRecipeItemUI::ToolCraftRecipeItemUI(SceneObject& list, const ToolCraftRecipeSO* recipe,
                                             std::function<void()> craft)
    : recipe_(recipe) {
  using T = RectTransform;
  const ToolResourceDefinitionSO* tool = Tool();
  SceneObject& row =
      kit::AddFrame(list, recipe ? recipe->name : "Recipe", T::At(0, 0, 1040, 264), kit::Frame::Card)
          .Object();
  kit::AddFrame(row, "Field", T::At(14, 14, 220, 236), kit::Frame::Inset);
  if (tool && tool->icon) kit::AddPicture(row, "Icon", T::At(44, 32, 160, 160), tool->icon);
  ownedCountText_ = kit::AddLabel(row, "OwnedCount", T::At(14, 194, 220, 48), "", {.minSize = 26});
  kit::AddLabel(row, "Name", T::At(258, 12, 500, 58), tool ? tool->DisplayName() : "未知工具",
                {.size = 42, .align = TextAlign::Left});
  kit::AddLabel(row, "Description", T::At(258, 72, 484, 84), tool ? tool->description : "",
                {.size = 28,
                 .color = kit::colors::Quiet,
                 .align = TextAlign::Left,
                 .vertical = TextVerticalAlign::Top,
                 .bold = false,
                 .wrap = true,
                 .minSize = 26});
  kit::AddColor(row, "Line", T::At(258, 160, 484, 3), Color::Hex(0x525b66));
  materialText_ = kit::AddLabel(
      row, "Materials", T::At(258, 166, 500, 84), "",
      {.size = 28, .align = TextAlign::Left, .vertical = TextVerticalAlign::Top, .minSize = 26});
  // The callback belongs to the caller; the row itself never crafts.
  craftButton_ = RecipeWidgets::AddCraftButton(row, T::At(776, 76, 244, 112), std::move(craft));
}

void ToolCraftRecipeItemUI::Refresh(bool confirmationPending) const {
  const ToolResourceManager& tools = ToolResourceManager::Require();
  const int owned = tools.GetQuantity(Tool());
  ownedCountText_->SetText(fmt::format("数量:{}", owned));
  ownedCountText_->SetColor(owned > 0 ? kit::colors::Gold : kit::colors::Quiet);
  materialText_->SetText(recipe_ ? ToolCostText(*recipe_) : "");

  std::string reason;
  // The reason isn't shown on the row. Whatever the refusal, the button reads "材料不足" and can't be
  // pressed.
  const bool canCraft = tools.CanCraft(recipe_, reason);
  const char* label = confirmationPending ? "确认合成" : RecipeWidgets::CraftLabel;
  kit::SetFrame(craftButton_->Get<Image>(),
                confirmationPending ? kit::Frame::ButtonBlue : kit::Frame::Button);
  // Lacking materials win over a pending confirmation: "确认合成" appears just while the craft is
  // possible.
  RecipeWidgets::ShowCraftButton(*craftButton_, canCraft ? label : RecipeWidgets::MaterialLackingLabel,
                                 canCraft);
}
