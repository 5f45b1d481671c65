#pragma once

// Fills every saved manager of the running game to its limit: the second phase; all heroes at the level cap
// with gear, charms, reagents and a vehicle; both bags and every obtainable warehouse page without a free
// cell; all buildings, collections, tools and quests; the market, ad counters, daily boss and records.
// It doesn't save. Throws when a manager refuses.
void FillToTheBrim();
