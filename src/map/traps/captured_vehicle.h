#pragma once
#include <string>

#include "engine/core/text.h"
#include "engine/data/fields.h"
#include "items/vehicle_definition.h"

// A vehicle that was trapped or left by a boss. The player owns it only after evacuating.
struct MapBeastTrapCapturedVehicle {
  std::string vehicleId, variantId;
  int level = 1;
  std::string displayName, variantName;
  std::string sourceLabel = "异兽";  // what messages call it
  Picture icon;

  static MapBeastTrapCapturedVehicle Of(const VehicleDefinitionSO& vehicle,
                                        const VehicleVariantEntry& variant) {
    return {.vehicleId = vehicle.vehicleId,
            .variantId = variant.variantId,
            .displayName = vehicle.DisplayName(),
            .variantName = TrimOr(variant.displayName, variant.variantId),
            .icon = vehicle.GetBattleSprite(variant.variantId)};
  }

  std::string FullName() const {
    return TrimOr(displayName, vehicleId) + (IsBlank(variantName) ? "" : "（" + variantName + "）");
  }
};
