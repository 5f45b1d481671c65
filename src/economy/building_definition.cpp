/*
 * Looks up a building's level data at index level - 1, which relies on levels being numbered from
 * 1 without gaps; OnLoaded complains about definitions that break this.
 */
#include "economy/building_definition.h"

#include <algorithm>

#include "engine/core/text.h"

const std::string& BuildingDefinitionSO::DisplayName() const {
  return IsBlank(displayName) ? name : displayName;
}

int BuildingDefinitionSO::InitialLevel() const { return std::clamp(initialLevel, 0, MaxLevel()); }

const BuildingLevelConfig* BuildingDefinitionSO::GetLevelConfig(int level) const {
  return level >= 1 && level <= MaxLevel() ? &levels[size_t(level - 1)] : nullptr;
}

const BuildingLevelConfig* BuildingDefinitionSO::GetNextLevelConfig(int currentLevel) const {
  // Saturating keeps the highest int from overflowing into a negative level.
  return GetLevelConfig(SaturatingAdd(currentLevel, 1));
}

void BuildingDefinitionSO::OnLoaded(const std::function<void(std::string complaint)>& complain) {
  if (IsBlank(buildingId)) complain("a building needs a buildingId");
  for (int i = 0; i < MaxLevel(); ++i)
    if (levels[size_t(i)].level != i + 1) complain("levels are numbered 1, 2, 3 …");
}
