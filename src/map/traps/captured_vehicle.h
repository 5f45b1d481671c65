#pragma once
#include <string>

#include "engine/core/text.h"
#include "engine/data/fields.h"

// A vehicle that was trapped or left by a boss. The player owns it only after evacuating.
struct MapBeastTrapCapturedVehicle {
  std::string vehicleId, variantId;
  int level = 1;
  std::string displayName, variantName;
  std::string sourceLabel = "异兽";  // what messages call it
  Picture icon;

  std::string FullName() const {
    return TrimOr(displayName, vehicleId) + (IsBlank(variantName) ? "" : "（" + variantName + "）");
  }
};
