/*
 * Gathers the fitting variants of all given vehicles into one list and draws from it. A vehicle
 * with three fitting variants is therefore drawn three times as often as a vehicle with one.
 */
#include "map/encounters/cataclysm_variants.h"

#include <algorithm>

#include "engine/core/random.h"
#include "engine/core/text.h"

// Enemy vehicles follow the same rule.
static bool IsAllowedRandomBossVehicleVariant(const VehicleVariantEntry& variant,
                                              const std::vector<CataclysmType>& types) {
  return !IsBlank(variant.variantId) && variant.HasCataclysm() &&
         (types.empty() || std::ranges::find(types, variant.cataclysmType) != types.end());
}

VehicleVariantChoice PickCataclysmVariant(const std::vector<const VehicleDefinitionSO*>& vehicles,
                                          const std::vector<CataclysmType>& types) {
  std::vector<VehicleVariantChoice> choices;
  for (const VehicleDefinitionSO* vehicle : vehicles) {
    if (!vehicle) continue;
    // The choice points into this vector, so the vehicle definition must outlive it and keep its
    // variants in place.
    for (const VehicleVariantEntry& variant : vehicle->variants)
      if (IsAllowedRandomBossVehicleVariant(variant, types)) choices.push_back({vehicle, &variant});
  }
  return Random::Pick(choices);
}
