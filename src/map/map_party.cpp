#include "map/map_party.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

bool UsesEightCharacterParty(const MapRun& run) { Unwritten("UsesEightCharacterParty"); }
void CaptureExplorationParty(MapRun& run) { Unwritten("CaptureExplorationParty"); }
CharacterList GetCurrentExplorationPartyCharacters(const MapRun& run) {
  Unwritten("GetCurrentExplorationPartyCharacters");
}
