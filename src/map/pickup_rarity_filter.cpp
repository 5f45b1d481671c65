#include "map/pickup_rarity_filter.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

int PickupRarityFilter::Index() { Unwritten("PickupRarityFilter::Index"); }
void PickupRarityFilter::SetIndex(int index) { Unwritten("PickupRarityFilter::SetIndex"); }
void PickupRarityFilter::Cycle() { Unwritten("PickupRarityFilter::Cycle"); }
bool PickupRarityFilter::Passes(Rarity rarity) { Unwritten("PickupRarityFilter::Passes"); }
std::string PickupRarityFilter::Label() { Unwritten("PickupRarityFilter::Label"); }
