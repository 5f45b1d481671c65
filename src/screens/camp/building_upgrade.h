#pragma once
#include <string>

#include "basics/ad_reward.h"
#include "economy/building_manager.h"

// What a building's board in the camp and its panel share.

// The empty plot before the first level, and for a null building.
Picture BuildingPicture(const BuildingDefinitionSO* building, int level);
bool NextLevelNeedsItems(const std::string& buildingId);
int MarkNextLevelMaterials(const std::string& buildingId);     // returns the number of kinds
AdRewardOffer BuildingAdOffer(const std::string& buildingId);  // of the next level
// While an ad for the next level is pending, a paid upgrade is refused: it would use up that level. A success
// clears the building's marks on the level's materials and plays the upgrade sound.
bool TryUpgradeBuilding(const std::string& buildingId, bool byAd, std::string& reason);
