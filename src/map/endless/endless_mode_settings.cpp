/*
 * Computes a floor's boss count, enemy levels and vehicle level from the tuning alone, without
 * touching any run state. Out-of-range settings are limited where they are used, and the stored
 * values stay as configured.
 */
#include "map/endless/endless_mode_settings.h"

#include <algorithm>
#include <climits>

#include "engine/core/text.h"

std::string EndlessModeSettings::EndlessMapId() const { return TrimOr(mapId, "endless"); }

bool EndlessModeSettings::IsEndlessMapId(std::string_view id) const {
  return enabled && EqualsIgnoreCase(Trim(id), EndlessMapId());
}

int EndlessModeSettings::GetEndlessBossCount(int floor) const {
  constexpr int FirstFightWithTwoBosses = 4;
  // Numbers the boss fights by rounding floors up. With an interval of 5, floor 15 belongs to
  // fight 3 and has one boss; floor 20 belongs to fight 4 and has two.
  return (std::max(floor, 1) - 1) / EndlessBossFloorInterval() + 1 >= FirstFightWithTwoBosses ? 2 : 1;
}

// The first floor of a band gains its own amount and that of the band before.
int64_t EndlessModeSettings::GetEndlessFloorLevelGain(int floor) const {
  const int64_t reached = std::max(floor, 1), medium = std::max(mediumLevelGainStartFloor, 2);
  const int64_t high = std::max<int64_t>(highLevelGainStartFloor, medium + 1);
  const auto band = [](int gain, int64_t floors) { return std::max(gain, 0) * std::max<int64_t>(floors, 0); };
  // With the default settings, floor 12 gains 8 * 1 + 3 * 2 = 14 levels, and floors 1 and 2 gain
  // none.
  return band(earlyEnemyLevelGainPerFloor, std::min(reached, medium) - 2) +
         band(mediumEnemyLevelGainPerFloor, std::min(reached, high) - medium + 1) +
         band(highEnemyLevelGainPerFloor, reached - high + 1);
}

int EndlessModeSettings::GetEndlessEnemyLevel(int floor, EnemyRank rank, int nodeIndex) const {
  const int offset = rank == EnemyRank::Boss    ? bossLevelOffset
                     : rank == EnemyRank::Elite ? eliteLevelOffset
                                                : 0;
  // Summed in 64 bits and clamped afterwards. By default a boss on floor 12 gets 1 + 14 + 2 = 17.
  const int64_t level = std::max(baseEnemyLevel, 1) + GetEndlessFloorLevelGain(floor) + offset +
                        int64_t(std::max(nodeIndex, 0)) * std::max(enemyLevelGainPerNode, 0);
  return int(std::clamp<int64_t>(level, 1, INT_MAX));
}

int EndlessModeSettings::GetEndlessEnemyVehicleLevel(int floor) const {
  const int lowest = VehicleDefinitionSO::ClampLevel(enemyVehicleBaseLevel);
  const int highest = std::clamp(enemyVehicleMaxLevel, lowest, VehicleDefinitionSO::MaxLevel);
  // Whole intervals since the start floor: by default floors 6 to 10 give 0 steps, and floor 11
  // gives the first.
  const int64_t steps = std::max(floor - std::max(enemyVehicleStartFloor, 1), 0) /
                        std::max(enemyVehicleLevelGainFloorInterval, 1);
  return int(std::min<int64_t>(lowest + steps * std::max(enemyVehicleLevelGainPerInterval, 0), highest));
}
