#include "map/search_drops.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

SearchDrops::DropList SearchDrops::RollSearchDrops(std::string_view nodeId, bool useDefaultSearchLoot,
                                                   bool useMaxConfiguredCount, int luckTierOffset) const {
  Unwritten("SearchDrops::RollSearchDrops");
}
void SearchDrops::AppendEncounterCollectionBonusDrops(DropList& drops, int luckTierOffset) const {
  Unwritten("SearchDrops::AppendEncounterCollectionBonusDrops");
}
void SearchDrops::AppendBossEncounterBonusDrops(DropList& drops, int luckTierOffset) const {
  Unwritten("SearchDrops::AppendBossEncounterBonusDrops");
}
Vec2Int SearchDrops::ResolveSearchDropCountRange(MapSearchRoomType room) const {
  Unwritten("SearchDrops::ResolveSearchDropCountRange");
}
const ItemData* SearchDrops::TryRollSearchDrop(MapSearchRoomType room, int luckTierOffset) const {
  Unwritten("SearchDrops::TryRollSearchDrop");
}
void SearchDrops::EnsureRegularSearchHasNonEquipmentDrop(DropList& drops, int luckTierOffset) const {
  Unwritten("SearchDrops::EnsureRegularSearchHasNonEquipmentDrop");
}
const ItemData* SearchDrops::TryRollNonEquipmentSearchDrop(int luckTierOffset) const {
  Unwritten("SearchDrops::TryRollNonEquipmentSearchDrop");
}
const ItemData* SearchDrops::TryRollExtraDropByType(ItemType type, int luckTierOffset) const {
  Unwritten("SearchDrops::TryRollExtraDropByType");
}
const ItemData* SearchDrops::TryRollBossGuaranteedDrop(ItemType preferredType, Rarity preferredMinimum,
                                                       Rarity baseMinimum, int luckTierOffset,
                                                       const DropList& reserved) const {
  Unwritten("SearchDrops::TryRollBossGuaranteedDrop");
}
