#pragma once
#include <string>

class MapController;
struct ItemData;

// The event effects that give items. Each returns its toast text; empty when it did nothing.
namespace MapEventGifts {

inline constexpr int LevelFitEquipmentRewardMaxLevel = 10;

// What the bag can't take goes to the node's search loot; a single item tries the warehouse first.
std::string ExecuteGiveItem(MapController& map, const std::string& nodeId, const ItemData* item, int count);
std::string ExecuteGiveLevelFitEquipments(MapController& map, const std::string& nodeId, int count);
std::string ExecuteGiveMissingBuildingMaterialsForLevel(MapController& map, const std::string& nodeId,
                                                        int level, int count);

}  // namespace MapEventGifts
