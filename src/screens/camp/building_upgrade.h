#pragma once
#include <string>

#include "economy/building_manager.h"

// What a building's board in the camp and its panel share.

// The empty plot before the first level, and for a null building.
Picture BuildingPicture(const BuildingDefinitionSO* building, int level);
bool NextLevelNeedsItems(const std::string& buildingId);
int MarkNextLevelMaterials(const std::string& buildingId);  // returns the number of kinds
// A success clears the building's marks on the materials of that level, and plays the upgrade sound.
bool TryUpgradeBuilding(const std::string& buildingId, bool byAd, std::string& reason);
