/*
 * Marks a block of grid cells with one stretched picture, which is created on first use and then
 * moved between grids and recoloured.
 */
#include "screens/inventory/inventory_highlight.h"

#include <array>

#include "kit/kit.h"

namespace {

constexpr float Overhang = 5;  // keeps the border visible around an item

}  // namespace

void InventoryHighlight::Show(ItemGrid& grid, Vec2Int cell, int width, int height,
                              InventoryHighlightState state) {
  // Indexed by the state, so the order must stay that of the enum: normal, valid, invalid.
  static constexpr std::array StateColors{Color::Hex(0xffffff, 0.8f), Color::Hex(0x66ff8c),
                                          Color::Hex(0xff5959)};
  if (!area_) {
    area_ = kit::AddPicture(grid.ItemContainer(), "HighLightBG", {}, "ui/landing", false);
    area_->look.mode = Image::Mode::Sliced;
    area_->look.border = {16, 16, 16, 16};
  }
  SceneObject& object = area_->Object();
  if (object.Parent() != &grid.ItemContainer()) object.SetParent(grid.ItemContainer());
  // Keeps the border above item views that joined the container later.
  object.SetAsLastSibling();
  RectTransform::Options place = ItemGrid::PlaceOf(cell.x, cell.y, width, height);
  // Twice, for both sides: 200 by 100 becomes 210 by 110.
  place.size += Vec2{Overhang, Overhang} * 2;
  RectOf(object).SetPlace(place);
  area_->SetColor(StateColors[size_t(state)]);
  object.SetActive(true);
}

void InventoryHighlight::Hide() {
  if (area_) area_->Object().SetActive(false);
}
