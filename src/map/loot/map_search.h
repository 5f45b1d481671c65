#pragma once
#include "map/encounters/map_encounters.h"
#include "map/loot/search_drops.h"

// The loot of the nodes. Each search is rolled when first opened and keeps its items until the run ends.
class MapSearch {
 public:
  MapSearch(MapRun& run, const MapSettings& settings, const MapEncounters& encounters)
      : run_(run), settings_(settings), encounters_(encounters) {}

  // True when the loot panel opened.
  bool HandleSearchAction(std::string_view nodeId, const MapNodeActionConfig& action);
  bool OpenEncounterLoot(std::string_view encounterId);  // cleared encounters only
  void InterruptLooting();                               // before an ambush closes the loot panel
  // Adds to the node's default search; a blank id means the current node. False when the item doesn't fit.
  bool TryAppendRuntimeToNodeSearchLoot(std::string_view nodeId, const ItemPtr& item);
  void ClearSearchLootSession();

  // Rolls the record on first use; null for a blank key.
  SearchRecordPtr GetOrCreateSearchRecord(const std::string& actionKey, std::string_view nodeId);
  // False again when something was put in since.
  static bool HasSearchActionOpened(const MapRun& run, std::string_view nodeId,
                                    const MapNodeActionConfig& action);
  static std::string BuildSearchActionKey(const MapRun& run, std::string_view nodeId,
                                          const MapNodeActionConfig& action);
  static std::string TryExtractEncounterLootEncounterId(std::string_view actionKey);  // blank: a plain search
  static MapNodeActionConfig BuildDefaultSearchActionConfig(const MapRun& run);
  static ItemPtr CreateSearchRuntime(const ItemData* itemData);
  // An entry counts as picked while its item is outside the record's grid.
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
