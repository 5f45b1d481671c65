/*
 * Decides who explores a map. On eight-character maps CaptureExplorationParty stores character ids
 * in the run, and later lookups turn them back into characters; other maps ask the player manager
 * for the active party each time.
 */
#include "map/map_party.h"

#include <algorithm>

#include "characters/player_manager.h"
#include "engine/core/text.h"

bool UsesEightCharacterParty(const MapRun& run) {
  return run.definition && run.definition->enableEightCharacterParty;
}

void CaptureExplorationParty(MapRun& run) {
  std::vector<std::string>& ids = run.explorationPartyCharacterIds;
  ids.clear();
  if (!UsesEightCharacterParty(run)) return;
  PlayerManager& players = PlayerManager::Require();

  CharacterList party = players.GetActivePartyCharacters();
  CharacterList reserve = players.GetReserveCharacters();
  // Six reserve characters are cut to the first four; a shorter reserve is taken whole.
  if (reserve.size() > EightCharacterPartyReserve) reserve.resize(EightCharacterPartyReserve);
  party.insert(party.end(), reserve.begin(), reserve.end());
  // Active characters come first and keep their place if repeated in the reserve. Skipped entries
  // aren't replaced from the reserve that was cut off.
  for (const CharacterPtr& character : party)
    if (character && !IsBlank(character->CharacterId()) &&
        std::ranges::find(ids, character->CharacterId()) == ids.end())
      ids.push_back(character->CharacterId());
}

CharacterList GetCurrentExplorationPartyCharacters(const MapRun& run) {
  PlayerManager& players = PlayerManager::Require();
  if (!UsesEightCharacterParty(run)) return players.GetActivePartyCharacters();
  CharacterList party;
  // An id without a runtime character is left out of the result but stays captured.
  for (const std::string& id : run.explorationPartyCharacterIds)
    if (CharacterPtr character = players.GetRuntimeByCharacterId(id)) party.push_back(std::move(character));
  return party;
}
