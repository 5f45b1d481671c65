/*
 * Rolls a catch in two steps: a vehicle from the habitat's weighted table, then one of its
 * variants according to the cage. A vehicle without a fitting variant costs one attempt, and
 * another is drawn.
 */
#include "map/traps/beast_rolls.h"

#include <algorithm>

#include "engine/core/random.h"

namespace {

bool IsNamedNormal(const VehicleVariantEntry& variant) {
  return EqualsIgnoreCase(variant.variantId, "normal");
}

// A variant with the id "normal" wins; otherwise the first one without a cataclysm stands in. Null
// if there is neither.
const VehicleVariantEntry* FindNormalVehicleVariant(const VehicleDefinitionSO& vehicle) {
  auto found = std::ranges::find_if(vehicle.variants, IsNamedNormal);
  if (found == vehicle.variants.end())
    found = std::ranges::find_if_not(vehicle.variants, &VehicleVariantEntry::HasCataclysm);
  return found == vehicle.variants.end() ? nullptr : &*found;
}

const VehicleVariantEntry* TryRollBeastTrapVariant(const VehicleDefinitionSO& vehicle,
                                                   BeastTrapToolQuality quality, float normalChance) {
  std::vector<const VehicleVariantEntry*> cataclysms;
  for (const VehicleVariantEntry& variant : vehicle.variants)
    if (!IsBlank(variant.variantId) && !IsNamedNormal(variant) && variant.HasCataclysm())
      cataclysms.push_back(&variant);
  if (quality == BeastTrapToolQuality::Advanced) return Random::Pick(cataclysms);
  const VehicleVariantEntry* normal = FindNormalVehicleVariant(vehicle);
  // With a chance of 0.7, a draw of 0.5 gives the normal variant and 0.9 a cataclysm one. A
  // vehicle lacking either kind yields the other.
  if (normal && Random::Value() < normalChance) return normal;
  return cataclysms.empty() ? normal : Random::Pick(cataclysms);
}

}  // namespace

std::optional<MapBeastTrapCapturedVehicle> TryRollBeastTrapCapturedVehicle(const MapBeastTrapTableSO& table,
                                                                           MapBeastTrapHabitat habitat,
                                                                           BeastTrapToolQuality quality,
                                                                           float normalVariantChance) {
  constexpr int Attempts = 16;
  for (int attempt = 0; attempt < Attempts; ++attempt) {
    const VehicleDefinitionSO* vehicle = table.TryRollVehicle(habitat);
    // No vehicle means that the habitat has no entry with weight, which another attempt wouldn't
    // change.
    if (!vehicle) break;
    const VehicleVariantEntry* variant = TryRollBeastTrapVariant(*vehicle, quality, normalVariantChance);
    if (!variant || IsBlank(variant->variantId)) continue;
    return MapBeastTrapCapturedVehicle::Of(*vehicle, *variant);
  }
  return std::nullopt;
}
