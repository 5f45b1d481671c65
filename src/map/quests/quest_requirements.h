#pragma once
#include <cstdint>
#include <string>

#include "map/map_run.h"

// Checks a quest's requirement against the bag, the gold, other quests and the run, and takes what it asks
// for. Items count only in the bag.
namespace QuestRequirements {

struct Progress {
  int64_t owned = 0;  // not capped at `required`
  int64_t required = 0;
};
Progress Measure(const MapQuestRequirementData& requirement, const MapRun& run);
bool Accepts(const MapQuestRequirementData& requirement, const ItemRuntime& item);  // as payment
// What the quest would take now, with the units of each stack: locked ones stay, and the least valuable go
// first. Empty while the bag holds too little.
std::vector<std::pair<ItemPtr, int>> Payment(const MapQuestRequirementData& requirement);

// Takes all or nothing.
bool TryConsumeQuestRequirementFromBag(const MapQuestDefinitionSO& definition, const MapRun& run,
                                       std::string& reason);

bool IsCrystalQuestItem(const ItemData* item);
bool IsAnyColorCrystalRequirement(const MapQuestRequirementData& requirement);

}  // namespace QuestRequirements
