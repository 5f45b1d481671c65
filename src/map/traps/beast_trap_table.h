#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "items/vehicle_definition.h"

enum class MapBeastTrapHabitat { Ground = 0, Water = 1 };
ENUM_NAMES(MapBeastTrapHabitat, Ground, Water)

// From an action's payload or text, such as "water" or "陆地捕兽点". False, and Ground, when it names
// neither.
bool TryParseBeastTrapHabitat(std::string_view text, MapBeastTrapHabitat& habitat);

struct MapBeastTrapVehicleEntry {
  const VehicleDefinitionSO* vehicle = nullptr;
  float weight = 1;

  float Weight() const { return vehicle && weight > 0 ? weight : 0; }

  FIELDS(vehicle, weight)
};

// How many trap points a run of a map gets, and which beasts they catch.
struct MapBeastTrapTableSO : Definition {
  static constexpr const char* DefaultPointName = "捕兽点";

  std::string groundPointName = "陆地捕兽点", waterPointName = "水域捕兽点";
  Vec2Int groundPointCountRange, waterPointCountRange;  // inclusive, either way round
  std::vector<MapBeastTrapVehicleEntry> groundVehicles, waterVehicles;

  std::string GetPointName(MapBeastTrapHabitat habitat) const;
  const std::vector<MapBeastTrapVehicleEntry>& GetEntries(MapBeastTrapHabitat habitat) const {
    return habitat == MapBeastTrapHabitat::Water ? waterVehicles : groundVehicles;
  }
  bool HasVehicleCandidates(MapBeastTrapHabitat habitat) const;
  int RollPointCount(MapBeastTrapHabitat habitat) const;
  const VehicleDefinitionSO* TryRollVehicle(MapBeastTrapHabitat habitat) const;  // null without candidates

  FIELDS(groundPointName, waterPointName, groundPointCountRange, waterPointCountRange, groundVehicles,
         waterVehicles)
};
