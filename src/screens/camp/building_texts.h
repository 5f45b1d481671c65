#pragma once
#include <string>
#include <string_view>

#include "economy/building_definition.h"

// Rich texts of a building's panel.
std::string BuildingEffectDescription(std::string_view buildingId);
// What the level needs and what the warehouse holds, in two columns; `next` is null at the last level.
std::string BuildingRequirementText(const BuildingLevelConfig* next);
