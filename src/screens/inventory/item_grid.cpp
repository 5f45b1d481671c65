#include "screens/inventory/item_grid.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void ItemGrid::BuildFromData(GridPtr grid) { Unwritten("ItemGrid::BuildFromData"); }
Item* ItemGrid::GetItem(int x, int y) { Unwritten("ItemGrid::GetItem"); }
Item* ItemGrid::FindView(const ItemPtr& item) { Unwritten("ItemGrid::FindView"); }
std::vector<Item*> ItemGrid::Views() { Unwritten("ItemGrid::Views"); }
void ItemGrid::RefreshMultiSelectVisuals(bool visible, const std::function<bool(const ItemPtr&)>& selected) {
  Unwritten("ItemGrid::RefreshMultiSelectVisuals");
}
SceneObject& ItemGrid::ItemContainer() { Unwritten("ItemGrid::ItemContainer"); }
Vec2Int ItemGrid::GetTileGridPosition(Vec2 screen) const { Unwritten("ItemGrid::GetTileGridPosition"); }
Vec2Int ItemGrid::GetLandingPosition(Vec2 screen, int width, int height) const {
  Unwritten("ItemGrid::GetLandingPosition");
}
RectTransform::Options ItemGrid::PlaceOf(int x, int y, int width, int height) const {
  Unwritten("ItemGrid::PlaceOf");
}
void ItemGrid::OnCreate() { Unwritten("ItemGrid::OnCreate"); }
void ItemGrid::OnLateUpdate() { Unwritten("ItemGrid::OnLateUpdate"); }
void ItemGrid::OnDisable() { Unwritten("ItemGrid::OnDisable"); }
void ItemGrid::Sync() { Unwritten("ItemGrid::Sync"); }
void ItemGrid::InitView(bool resetScrollToTop) { Unwritten("ItemGrid::InitView"); }
