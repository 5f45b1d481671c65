#pragma once
#include <string>
#include <string_view>

#include "items/vehicle_definition.h"

// What a vehicle does, one bonus or skill a line; never empty.
namespace VehicleSkillDescriptionFormatter {

std::string Build(const VehicleDefinitionSO* definition, std::string_view variantId, int vehicleLevel);
// Without a copy: the default variant at level 1.
std::string Build(const VehicleRuntime* runtime, const VehicleDefinitionSO* definition);

}  // namespace VehicleSkillDescriptionFormatter
