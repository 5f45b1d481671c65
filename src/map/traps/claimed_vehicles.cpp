/*
 * Moves the vehicles that a run carries into the player's inventory and words the message about
 * it.
 */
#include "map/traps/claimed_vehicles.h"

#include "economy/vehicles/vehicle_inventory_manager.h"
#include "map/map_controller.h"

static std::string BuildClaimedVehicleGrantMessage(const std::string& label, int granted, int refused) {
  // For the label "异兽", 2 granted and 1 refused read "已获得2只异兽，异兽列表已满，未能带回1只".
  if (granted == 0) return "异兽列表已满，未能带回新的异兽";
  const char* unit = label == "异兽" ? "只" : "个";
  return fmt::format("已获得{}{}{}", granted, unit, label) +
         (refused > 0 ? fmt::format("，异兽列表已满，未能带回{}{}", refused, unit) : "");
}

std::string ClaimedVehicles::GetClaimedVehicleSourceLabel(const MapRun& run) {
  // The set keeps distinct labels, so a trapped beast and a boss's vehicle together give two and
  // fall back to "载具".
  std::set<std::string> labels;
  for (const MapBeastTrapCapturedVehicle& vehicle : run.claimedBeastTrapVehicles)
    labels.insert(TrimOr(vehicle.sourceLabel, "异兽"));
  return labels.size() == 1 ? *labels.begin() : "载具";
}

int ClaimedVehicles::GrantClaimedBeastTrapVehiclesToInventory(MapRun& run, bool showNotification) {
  if (run.claimedBeastTrapVehicles.empty()) return 0;
  VehicleInventoryManager* vehicles = VehicleInventoryManager::FindInstance();
  // Leaves the run's list untouched, so the vehicles can still be granted later.
  if (!vehicles) {
    Log::Warning("MapController", "Beast trap vehicle grant skipped: VehicleInventoryManager is missing.");
    return 0;
  }
  // Must be read before the loop, which empties the list it is built from.
  const std::string label = GetClaimedVehicleSourceLabel(run);
  int granted = 0, refused = 0;
  // The exchange empties the run's list first, so a repeated call grants nothing twice, and
  // refused vehicles are gone as well.
  for (const MapBeastTrapCapturedVehicle& vehicle : std::exchange(run.claimedBeastTrapVehicles, {}))
    ++(vehicles->AddVehicle(vehicle.vehicleId, vehicle.variantId, std::max(vehicle.level, 1)) ? granted
                                                                                              : refused);
  if (showNotification)
    MapController::PushNotification(BuildClaimedVehicleGrantMessage(label, granted, refused));
  return granted;
}
