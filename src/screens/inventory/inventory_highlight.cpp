#include "screens/inventory/inventory_highlight.h"

#include <array>

#include "shell/kit/kit.h"

void InventoryHighlight::Show(ItemGrid& grid, Vec2Int cell, int width, int height,
                              InventoryHighlightState state) {
  static constexpr std::array colors{Color{1, 1, 1, 0.28f}, Color{0.4f, 1, 0.55f, 0.3f},
                                     Color{1, 0.35f, 0.35f, 0.32f}};
  if (!area_) area_ = kit::AddColor(grid.ItemContainer(), "HighLightBG", {}, {});
  SceneObject& object = area_->Object();
  if (object.Parent() != &grid.ItemContainer()) object.SetParent(grid.ItemContainer());
  object.SetAsLastSibling();
  RectOf(object).SetPlace(ItemGrid::PlaceOf(cell.x, cell.y, width, height));
  area_->SetColor(colors[size_t(state)]);
  object.SetActive(true);
}

void InventoryHighlight::Hide() {
  if (area_) area_->Object().SetActive(false);
}
