/*
 * Limits how many endless battles in a row a character may fight, and keeps the party filled
 * around that limit. TryCaptureEndlessBattleParticipants notes who fights, and
 * ResolveEndlessCharacterBattleLimits later charges them for it. Members taken out without a
 * substitute are remembered until ReturnRemovedMembersToParty.
 */
#include "shell/endless_fighters.h"

#include <algorithm>

#include "battle/battle_teams.h"
#include "characters/player_manager.h"
#include "engine/core/text.h"

static bool IsFit(const CharacterPtr& character) {
  return BattleTeams::CanRuntimeEnterBattle(character.get());
}

int EndlessFighters::EndlessRemainingBattles(std::string_view characterId) const {
  if (IsBlank(characterId)) return 0;
  const auto found = remainingBattlesByCharacterId_.find(characterId);
  // No entry means a rested character with the full count.
  return found == remainingBattlesByCharacterId_.end() ? EndlessMaxConsecutiveBattles : found->second;
}

bool EndlessFighters::TryCaptureEndlessBattleParticipants(const BattleFormationLayout& formation) {
  participantIds_.clear();
  for (const auto& entry : formation.PlayerEntries()) participantIds_.insert(entry.characterId);
  PlayerManager& players = PlayerManager::Require();
  // An empty formation stands for the active party, less those unfit to fight.
  if (participantIds_.empty())
    for (const CharacterPtr& member : players.GetActivePartyCharacters(players.ActivePartySize()))
      if (IsFit(member)) participantIds_.insert(member->CharacterId());
  return !participantIds_.empty() && std::ranges::all_of(participantIds_, [this](const std::string& id) {
    return CanCharacterEnterEndlessBattle(id);
  });
}

void EndlessFighters::ResolveEndlessCharacterBattleLimits() {
  // A new map holds just the participants: one with 2 battles left drops to 1, while one who sat
  // out loses the entry and is back at the full count. Run it once per capture, since a second run
  // finds no participants and resets everybody.
  decltype(remainingBattlesByCharacterId_) remaining;
  for (const std::string& id : std::exchange(participantIds_, {}))
    remaining[id] = std::max(EndlessRemainingBattles(id) - 1, 0);
  remainingBattlesByCharacterId_ = std::move(remaining);
}

void EndlessFighters::AutoReplaceExhaustedEndlessPartyMembers() {
  PlayerManager& players = PlayerManager::Require();
  const auto isReady = [this](const CharacterPtr& character) {
    return IsFit(character) && CanCharacterEnterEndlessBattle(character->CharacterId());
  };
  CharacterList reserve = players.GetReserveCharacters();
  const CharacterList party = players.GetActivePartyCharacters(players.ActivePartySize());
  for (int index = 0; index < std::ssize(party); ++index) {
    const CharacterPtr& member = party[size_t(index)];
    if (isReady(member)) continue;
    const auto substitute = std::ranges::find_if(reserve, isReady);
    if (substitute != reserve.end() && players.TrySwapActivePartyMember(member, *substitute))
      reserve.erase(substitute);
    else if (!IsFit(member) && players.TryRemoveFromActiveParty(member))
      removedMembers_.push_back({member->CharacterId(), index});
  }
}

void EndlessFighters::ReturnRemovedMembersToParty() {
  PlayerManager& players = PlayerManager::Require();
  // Goes in the order of removal. From A, B, C, D without B and C, inserting B at 1 and then C at
  // 2 restores the row.
  for (const auto& [characterId, partyIndex] : std::exchange(removedMembers_, {}))
    players.TryInsertToActiveParty(players.GetRuntimeByCharacterId(characterId), partyIndex);
}
