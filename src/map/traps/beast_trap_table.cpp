/*
 * Reads a habitat from text and makes the weighted draws of the beast trap table: how many points
 * a habitat gets and which vehicle is caught there.
 */
#include "map/traps/beast_trap_table.h"

#include <algorithm>

#include "engine/core/random.h"
#include "engine/core/text.h"

bool TryParseBeastTrapHabitat(std::string_view text, MapBeastTrapHabitat& habitat) {
  const std::string trimmed = Trim(text);
  const auto begins = [&](std::string_view word) {
    return EqualsIgnoreCase(trimmed.substr(0, word.size()), word);
  };
  const auto holds = [&](std::string_view word) { return trimmed.find(word) != trimmed.npos; };
  // Water is tested first and wins when a text names both habitats.
  const bool water = begins("water") || begins("sea") || holds("水") || holds("海");
  // Written even when the result is false, so callers may pass an uninitialized variable.
  habitat = water ? MapBeastTrapHabitat::Water : MapBeastTrapHabitat::Ground;
  return water || begins("ground") || begins("land") || holds("陆") || holds("地");
}

std::string MapBeastTrapTableSO::GetPointName(MapBeastTrapHabitat habitat) const {
  return TrimOr(habitat == MapBeastTrapHabitat::Water ? waterPointName : groundPointName, DefaultPointName);
}

bool MapBeastTrapTableSO::HasVehicleCandidates(MapBeastTrapHabitat habitat) const {
  return std::ranges::any_of(GetEntries(habitat), [](const auto& entry) { return entry.Weight() > 0; });
}

int MapBeastTrapTableSO::RollPointCount(MapBeastTrapHabitat habitat) const {
  const Vec2Int range = habitat == MapBeastTrapHabitat::Water ? waterPointCountRange : groundPointCountRange;
  // Negative bounds count as zero: (5, 2) gives 2 to 5, (-2, 3) gives 0 to 3, and (-2, -1) gives
  // 0.
  const int low = std::max(0, std::min(range.x, range.y)), high = std::max(range.x, range.y);
  return low < high ? Random::Range(low, high + 1) : low;
}

const VehicleDefinitionSO* MapBeastTrapTableSO::TryRollVehicle(MapBeastTrapHabitat habitat) const {
  float total = 0;
  for (const MapBeastTrapVehicleEntry& entry : GetEntries(habitat)) total += entry.Weight();
  if (total <= 0) return nullptr;
  const float draw = total * Random::Value();
  const VehicleDefinitionSO* drawn = nullptr;
  float sum = 0;
  for (const MapBeastTrapVehicleEntry& entry : GetEntries(habitat)) {
    // Skipped so that a draw of exactly 0 can't land on an entry without weight.
    if (entry.Weight() <= 0) continue;
    drawn = entry.vehicle;
    sum += entry.Weight();
    // With weights 1 and 3, a draw of 2 passes the first sum, 1, and stops at the second, 4. If
    // rounding keeps the sum below the draw, the last candidate stands.
    if (sum >= draw) break;
  }
  return drawn;
}
