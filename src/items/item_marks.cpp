/*
 * Defines the operations on item marks, which are kept per item and source. Apart from
 * SetItemMarked, each body only passes its own name to Unwritten. Those with a result have no
 * return statement, so they depend on that call not returning.
 */
#include "items/item_marks.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

bool ItemMarks::IsItemMarked(std::string_view itemId) const { Unwritten("ItemMarks::IsItemMarked"); }
// A mark set by hand is just one more source, ManualItemMarkSource, and the result is that of
// SetItemMarkSource.
bool ItemMarks::SetItemMarked(std::string_view itemId, bool marked) {
  return SetItemMarkSource(itemId, ManualItemMarkSource, marked);
}
bool ItemMarks::SetItemMarkSource(std::string_view itemId, std::string_view sourceId, bool marked) {
  Unwritten("ItemMarks::SetItemMarkSource");
}
bool ItemMarks::ClearAllItemMarkSources(std::string_view itemId) {
  Unwritten("ItemMarks::ClearAllItemMarkSources");
}
std::string ItemMarks::CreateBuildingItemMarkSource(std::string_view buildingId) {
  Unwritten("ItemMarks::CreateBuildingItemMarkSource");
}
std::vector<std::string> ItemMarks::CreateMarkedItemIdSnapshot() const {
  Unwritten("ItemMarks::CreateMarkedItemIdSnapshot");
}
void ItemMarks::LoadItemMarkSources(const Sources& sources) { Unwritten("ItemMarks::LoadItemMarkSources"); }
void ItemMarks::LoadMarkedItemIds(const std::vector<std::string>& itemIds) {
  Unwritten("ItemMarks::LoadMarkedItemIds");
}
