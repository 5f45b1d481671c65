/*
 * Each function here consists of one call to Unwritten with its own qualified name; no argument is
 * read and no state is touched. The functions that return a value have no return statement, so
 * they rely on control not coming back from that call. The parameters keep their names although
 * the bodies don't use them, which is why the unused-parameter warning is turned off for the code
 * below the includes.
 */
#include "map/map_drop_table.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

std::optional<MapDropTableSO::Drop> MapDropTableSO::TryRollDrop(int luckTierOffset,
                                                                const MapDropWish& wish) const {
  Unwritten("MapDropTableSO::TryRollDrop");
}
std::optional<MapDropTableSO::Drop> MapDropTableSO::TryRollGuaranteedDrop(int luckTierOffset,
                                                                          std::optional<ItemType> forcedType,
                                                                          Rarity minimumRarity,
                                                                          const ItemKeySet& excludedItemKeys,
                                                                          std::string_view mapId) const {
  Unwritten("MapDropTableSO::TryRollGuaranteedDrop");
}
std::map<Rarity, float> MapDropTableSO::GetRarityPreviewPercents(int luckTierOffset) const {
  Unwritten("MapDropTableSO::GetRarityPreviewPercents");
}
const std::vector<const ItemData*>& MapDropTableSO::GetItemSource() const {
  Unwritten("MapDropTableSO::GetItemSource");
}
std::string MapDropTableSO::GetStableItemKey(const ItemData* item) {
  Unwritten("MapDropTableSO::GetStableItemKey");
}
MapDropTableSO::ItemKeySet MapDropTableSO::BuildDroppedItemKeySet(const std::vector<const ItemData*>& items) {
  Unwritten("MapDropTableSO::BuildDroppedItemKeySet");
}
