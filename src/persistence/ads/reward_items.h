#pragma once
#include <string>

struct ItemData;

// Creates the items one by one as drops. Each goes into the warehouse or the bag, else onto a further page of
// the warehouse: a watched ad pays in full.
void StoreRewardItems(const ItemData& item, int count);

// One random collectible: among those not collected yet, or among all once the collection is complete.
bool CanGrantRandomUncollectedCollectibleReward(std::string& reason);
std::string GrantRandomUncollectedCollectibleReward();  // returns what to tell the player
