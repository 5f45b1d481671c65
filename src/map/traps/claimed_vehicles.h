#pragma once
#include "map/map_run.h"

// The vehicles that a run carries until evacuation. They are lost when the run is reset.
namespace ClaimedVehicles {

std::string GetClaimedVehicleSourceLabel(const MapRun& run);  // their common label, else "载具"
// Empties the list and returns how many the player now owns; the others didn't fit.
int GrantClaimedBeastTrapVehiclesToInventory(MapRun& run, bool showNotification);

}  // namespace ClaimedVehicles
