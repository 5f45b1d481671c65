#include "map_screens/map_node_search_loot_panel.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void MapNodeSearchLootPanel::ShowDrops(MapSearchLootPanelContext context) {
  Unwritten("MapNodeSearchLootPanel::ShowDrops");
}
void MapNodeSearchLootPanel::HandleItemPlacedInLootGrid(Item& view) {
  Unwritten("MapNodeSearchLootPanel::HandleItemPlacedInLootGrid");
}
Item* MapNodeSearchLootPanel::FindItemViewByItemId(std::string_view itemId) const {
  Unwritten("MapNodeSearchLootPanel::FindItemViewByItemId");
}
RectTransform* MapNodeSearchLootPanel::GetCloseButtonRect() const {
  Unwritten("MapNodeSearchLootPanel::GetCloseButtonRect");
}
void MapNodeSearchLootPanel::OnBuild() { Unwritten("MapNodeSearchLootPanel::OnBuild"); }
void MapNodeSearchLootPanel::OnOpen(const std::any& context) { Unwritten("MapNodeSearchLootPanel::OnOpen"); }
void MapNodeSearchLootPanel::OnClose() { Unwritten("MapNodeSearchLootPanel::OnClose"); }
void MapNodeSearchLootPanel::OnUpdate() { Unwritten("MapNodeSearchLootPanel::OnUpdate"); }
void MapNodeSearchLootPanel::RebuildItems() { Unwritten("MapNodeSearchLootPanel::RebuildItems"); }
// With no co_await or co_return in its body this is an ordinary function, so Unwritten runs during
// the call itself, not once a routine is started.
Routine MapNodeSearchLootPanel::Reveal() { Unwritten("MapNodeSearchLootPanel::Reveal"); }
void MapNodeSearchLootPanel::SetItemVisual(Item& view, bool revealed) {
  Unwritten("MapNodeSearchLootPanel::SetItemVisual");
}
bool MapNodeSearchLootPanel::CanPickItem(const Item& view) const {
  Unwritten("MapNodeSearchLootPanel::CanPickItem");
}
void MapNodeSearchLootPanel::OnClickPickupAllButton() {
  Unwritten("MapNodeSearchLootPanel::OnClickPickupAllButton");
}
bool MapNodeSearchLootPanel::TryCollectLootItem(Item& view) {
  Unwritten("MapNodeSearchLootPanel::TryCollectLootItem");
}
void MapNodeSearchLootPanel::RefreshPickupAllButtonState() {
  Unwritten("MapNodeSearchLootPanel::RefreshPickupAllButtonState");
}
