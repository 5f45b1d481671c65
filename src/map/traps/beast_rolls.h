#pragma once
#include <optional>

#include "map/traps/beast_trap_dialog.h"

// The beast that a cage catches: an advanced cage always yields a cataclysm variant, a common one the normal
// variant with `normalVariantChance`. Empty when the table can't supply a fitting variant.
std::optional<MapBeastTrapCapturedVehicle> TryRollBeastTrapCapturedVehicle(const MapBeastTrapTableSO& table,
                                                                           MapBeastTrapHabitat habitat,
                                                                           BeastTrapToolQuality quality,
                                                                           float normalVariantChance);
