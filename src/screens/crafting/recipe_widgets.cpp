#include "screens/crafting/recipe_widgets.h"

#include <fmt/format.h>

#include "engine/core/text.h"
#include "engine/ui/layout.h"

namespace RecipeWidgets {

std::string BuildMaterialText(const std::vector<Material>& materials) {
  constexpr const char *EnoughColor = "#80F29E", *LackingColor = "#FF6B5C";
  std::string text;
  for (size_t i = 0; i < materials.size(); ++i) {
    const auto& [name, owned, required] = materials[i];
    if (required <= 0) continue;
    if (!text.empty()) text += i % 2 == 0 ? "\n" : "    ";
    text += fmt::format("<color={}>{} {}/{}</color>", owned < required ? LackingColor : EnoughColor, name,
                        owned, required);
  }
  return text;
}

void AddHeader(SceneObject& panel, const char* title, std::function<void()> closed) {
  kit::AddLabel(panel, "Title", RectTransform::At(36, 40, 500, 88), title,
                {.size = 64, .align = TextAlign::Left, .shadow = true});
  kit::AddCloseButton(panel, RectTransform::At(968, 36, 92, 92), std::move(closed));
}

ScrollView& AddList(SceneObject& panel, const kit::Place& place) {
  ScrollView& list = AddScrollView(panel, "Recipes", place);
  list.Content().Add<StackLayout>(StackLayout::Options{.padding = {.bottom = 20}, .spacing = 10});
  return list;
}

Label& AddEmptyText(SceneObject& panel, const kit::Place& place, const char* text) {
  return kit::AddLabel(panel, "EmptyText", place, text, {.color = kit::colors::Quiet, .bold = false});
}

Button& AddCraftButton(SceneObject& row, const kit::Place& place, std::function<void()> clicked) {
  return kit::AddButton(row, "CraftButton", place, {.text = CraftLabel, .scale = 1.5f}, std::move(clicked));
}

void ShowCraftButton(Button& button, const std::string& label, bool interactable) {
  Label& text = button.Object().FindDescendant("Text")->Get<Label>();
  TextStyle style = text.Style();
  const auto characters = CountCharacters(label);
  style.size = characters <= 2 ? 42 : characters <= 4 ? 34 : 28;
  text.SetStyle(style);
  text.SetText(label);
  button.SetInteractable(interactable);
}

}  // namespace RecipeWidgets
