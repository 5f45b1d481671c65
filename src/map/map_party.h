#pragma once
#include "basics/character_types.h"
#include "map/map_run.h"

// The exploring party: the current active party or, on eight-character maps, the characters captured on
// entry.
bool UsesEightCharacterParty(const MapRun& run);
void CaptureExplorationParty(MapRun& run);
CharacterList GetCurrentExplorationPartyCharacters(const MapRun& run);
