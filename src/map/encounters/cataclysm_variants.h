#pragma once
#include <vector>

#include "items/vehicle_definition.h"

struct VehicleVariantChoice {
  const VehicleDefinitionSO* vehicle = nullptr;
  const VehicleVariantEntry* variant = nullptr;
};

// Draws a cataclysm variant of one of these vehicles, each equally likely: for enemy vehicles and boss
// rewards. Empty `types` allow every cataclysm. The result is empty when no variant fits.
VehicleVariantChoice PickCataclysmVariant(const std::vector<const VehicleDefinitionSO*>& vehicles,
                                          const std::vector<CataclysmType>& types);
