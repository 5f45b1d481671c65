/*
 * Supplies the header, list, empty text, cost text and craft button used by crafting screens, so
 * that these look alike. The functions keep no state: each builds into the object it is given or
 * changes the button passed to it.
 */
#include "screens/crafting/recipe_widgets.h"

#include <fmt/format.h>

#include "engine/core/text.h"
#include "engine/ui/layout.h"

namespace RecipeWidgets {

std::string BuildMaterialText(const std::vector<Material>& materials) {
  constexpr Color EnoughColor = Color::Hex(0x80f29e), LackingColor = Color::Hex(0xff6b5c);
  std::string text;
  for (size_t i = 0; i < materials.size(); ++i) {
    const auto& [name, owned, required] = materials[i];
    if (required <= 0) continue;
    // While text is empty no separator is written, so skipped leading materials leave no gap. With
    // three required materials, 0 and 1 share a line and 2 starts the next.
    if (!text.empty()) text += i % 2 == 0 ? "\n" : "    ";
    // Owning exactly the required number is enough: 3/3 is green, 2/3 red.
    text += kit::Colored(fmt::format("{} {}/{}", name, owned, required),
                         owned < required ? LackingColor : EnoughColor);
  }
  return text;
}

void AddHeader(SceneObject& panel, const char* title, std::function<void()> closed) {
  kit::AddScreenTitle(panel, title);
  kit::AddScreenCloseButton(panel, std::move(closed));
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
  const int characters = CountCharacters(label);
  // Counts characters, not bytes: "合成" has 2 and gets 42, "材料不足" has 4 and gets 34, a fifth
  // character brings 28.
  kit::SetTextSize(kit::LabelOf(button), characters <= 2 ? 42 : characters <= 4 ? 34 : 28);
  kit::SetButtonText(button, label);
  button.SetInteractable(interactable);
}

}  // namespace RecipeWidgets
