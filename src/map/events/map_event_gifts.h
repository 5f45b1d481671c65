#pragma once
#include <string>

class MapController;
struct ItemData;

// The event effects that give items. Each returns its toast text; empty when it did nothing.
namespace MapEventGifts {

inline constexpr int LevelFitEquipmentRewardMaxLevel = 10;

std::string ExecuteGiveItem(const ItemData* item, int count);  // overflow goes to the warehouse
// For these two, overflow goes to the node's search loot.
std::string ExecuteGiveLevelFitEquipments(MapController& map, const std::string& nodeId, int count);
std::string ExecuteGiveMissingBuildingMaterialsForLevel(MapController& map, const std::string& nodeId,
                                                        int level, int count);

}  // namespace MapEventGifts
