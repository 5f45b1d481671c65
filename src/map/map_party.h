#pragma once
#include "basics/character_types.h"
#include "map/map_run.h"

inline constexpr int EightCharacterPartySize = 8;
inline constexpr int EightCharacterPartyReserve = 4;  // reserve characters that join the active party

// The exploring party: the current active party or, on eight-character maps, the characters captured on
// entry.
bool UsesEightCharacterParty(const MapRun& run);
void CaptureExplorationParty(MapRun& run);
CharacterList GetCurrentExplorationPartyCharacters(const MapRun& run);
