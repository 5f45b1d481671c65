#pragma once
#include "basics/character_types.h"
#include "map/map_run.h"

// Who explores: the active party as it is now; where eight may, those who stood ready at the entrance.
bool UsesEightCharacterParty(const MapRun& run);
void CaptureExplorationParty(MapRun& run);
CharacterList GetCurrentExplorationPartyCharacters(const MapRun& run);
