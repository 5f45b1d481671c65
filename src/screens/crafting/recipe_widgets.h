#pragma once
#include <functional>
#include <string>
#include <vector>

#include "kit/kit.h"

// What the tool and reagent crafting panels share.
namespace RecipeWidgets {

inline constexpr const char* CraftLabel = "合成";
inline constexpr const char* MaterialLackingLabel = "材料不足";
inline constexpr const char* CraftedSound = "sfx_forge_success";

struct Material {
  std::string name;
  int owned, required;
};
// "name owned/required", two a line, green or red. Materials that aren't required are left out.
std::string BuildMaterialText(const std::vector<Material>& materials);

void AddHeader(SceneObject& panel, const char* title, std::function<void()> closed);
// A column of rows, 10 apart.
ScrollView& AddList(SceneObject& panel, const kit::Place& place);
Label& AddEmptyText(SceneObject& panel, const kit::Place& place, const char* text);
Button& AddCraftButton(SceneObject& row, const kit::Place& place, std::function<void()> clicked);
// Longer labels are drawn smaller.
void ShowCraftButton(Button& button, const std::string& label, bool interactable);

}  // namespace RecipeWidgets
