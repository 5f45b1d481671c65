#pragma once
#include "map/encounters/map_encounters.h"
#include "map/loot/search_drops.h"

// What lies on the nodes. Each search is rolled when it is first opened and keeps its things until the run
// ends.
class MapSearch {
 public:
  MapSearch(MapRun& run, const MapSettings& settings, const MapEncounters& encounters)
      : run_(run), settings_(settings), encounters_(encounters) {}

  // True when the loot screen opened.
  bool HandleSearchAction(std::string_view nodeId, const MapNodeActionConfig& action);
  bool OpenEncounterLoot(std::string_view encounterId);  // of a beaten one
  // Into the node's own search; a blank id means where the party stands. False when it doesn't fit.
  bool TryAppendRuntimeToNodeSearchLoot(std::string_view nodeId, const ItemPtr& item);
  void ClearSearchLootSession();

  // Rolls it when there is none yet; null for a blank key.
  SearchRecordPtr GetOrCreateSearchRecord(const std::string& actionKey, std::string_view nodeId);
  static bool HasSearchActionOpened(const MapRun& run, std::string_view nodeId,
                                    const MapNodeActionConfig& action);
  static std::string BuildSearchActionKey(const MapRun& run, std::string_view nodeId,
                                          const MapNodeActionConfig& action);
  static std::string TryExtractEncounterLootEncounterId(std::string_view actionKey);  // blank: a plain search
  static MapNodeActionConfig BuildDefaultSearchActionConfig(const MapRun& run);
  static ItemPtr CreateSearchRuntime(const ItemData* itemData);
  // Whatever has left the record's grid was picked; what was put back wasn't.
  static void SyncSearchEntryPickedFlags(MapSearchLootRecordRuntime& record);
  static void RemoveRuntimeFromSearchGridData(InventoryGridData& grid, const ItemPtr& item);
  static void ShuffleNodeIds(std::vector<std::string>& nodeIds);

  void AssignRuntimeSearchRooms();
  static MapSearchRoomType GetRuntimeSearchRoomType(const MapRun& run, std::string_view nodeId);

  int GetEffectiveSearchLuckTierOffset() const;

 private:
  SearchDrops::DropList RollRecordDrops(std::string_view actionKey, std::string_view nodeId) const;

  MapRun& run_;
  const MapSettings& settings_;
  const MapEncounters& encounters_;
};
