/*
 * Entry points for searching nodes and for the loot records behind it. Each body consists of one
 * call to Unwritten with the function's qualified name. Parameters and run are left untouched, and
 * functions with a result have no return statement, so they depend on that call not returning.
 */
#include "map/map_search.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// Reached from MapNodeActions::HandleActionClicked, which ignores the result and refreshes the
// node's buttons afterwards whether it is true or false.
bool MapSearch::HandleSearchAction(std::string_view nodeId, const MapNodeActionConfig& action) {
  Unwritten("MapSearch::HandleSearchAction");
}
bool MapSearch::OpenEncounterLoot(std::string_view encounterId) { Unwritten("MapSearch::OpenEncounterLoot"); }
bool MapSearch::TryAppendRuntimeToNodeSearchLoot(std::string_view nodeId, const ItemPtr& item) {
  Unwritten("MapSearch::TryAppendRuntimeToNodeSearchLoot");
}
void MapSearch::ClearSearchLootSession() { Unwritten("MapSearch::ClearSearchLootSession"); }
SearchRecordPtr MapSearch::GetOrCreateSearchRecord(const std::string& actionKey, std::string_view nodeId) {
  Unwritten("MapSearch::GetOrCreateSearchRecord");
}
// BuildRuntimeActionList calls this without a MapSearch object, once for each search it adds,
// including the loot of cleared encounters. It therefore has to work from the run it is given,
// which is const, and can't create a missing record there.
bool MapSearch::HasSearchActionOpened(const MapRun& run, std::string_view nodeId,
                                      const MapNodeActionConfig& action) {
  Unwritten("MapSearch::HasSearchActionOpened");
}
std::string MapSearch::BuildSearchActionKey(const MapRun& run, std::string_view nodeId,
                                            const MapNodeActionConfig& action) {
  Unwritten("MapSearch::BuildSearchActionKey");
}
std::string MapSearch::TryExtractEncounterLootEncounterId(std::string_view actionKey) {
  Unwritten("MapSearch::TryExtractEncounterLootEncounterId");
}
MapNodeActionConfig MapSearch::BuildDefaultSearchActionConfig(const MapRun& run) {
  Unwritten("MapSearch::BuildDefaultSearchActionConfig");
}
ItemPtr MapSearch::CreateSearchRuntime(const ItemData* itemData) {
  Unwritten("MapSearch::CreateSearchRuntime");
}
void MapSearch::SyncSearchEntryPickedFlags(MapSearchLootRecordRuntime& record) {
  Unwritten("MapSearch::SyncSearchEntryPickedFlags");
}
void MapSearch::AssignRuntimeSearchRooms() { Unwritten("MapSearch::AssignRuntimeSearchRooms"); }
MapSearchRoomType MapSearch::GetRuntimeSearchRoomType(const MapRun& run, std::string_view nodeId) {
  Unwritten("MapSearch::GetRuntimeSearchRoomType");
}
int MapSearch::GetEffectiveSearchLuckTierOffset() const {
  Unwritten("MapSearch::GetEffectiveSearchLuckTierOffset");
}
SearchDrops::DropList MapSearch::RollRecordDrops(std::string_view actionKey, std::string_view nodeId) const {
  Unwritten("MapSearch::RollRecordDrops");
}
