#pragma once
#include <string>

struct ItemData;

// Creates the items one by one as drops and stores each in the warehouse, else in the bag. Stops at the first
// that doesn't fit; those stored before it are kept.
bool TryStoreRewardItems(const ItemData& item, int count, std::string& reason);

// One random collectible: among those not collected yet, or among all once the collection is complete.
bool CanGrantRandomUncollectedCollectibleReward(std::string& reason);
bool TryGrantRandomUncollectedCollectibleReward(std::string& summary, std::string& reason);
