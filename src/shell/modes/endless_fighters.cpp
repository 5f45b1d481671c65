#include "shell/modes/endless_fighters.h"

#include <algorithm>

#include "battle/battle_teams.h"
#include "characters/player_manager.h"
#include "engine/core/text.h"

static constexpr auto IsFit = BattleTeams::CanRuntimeEnterBattle;

EndlessFighters::EndlessFighters() : partyAtStart_(PlayerManager::Require().ActivePartyCharacterIds()) {
  Provide();
}

int EndlessFighters::EndlessRemainingBattles(std::string_view characterId) const {
  if (IsBlank(characterId)) return 0;
  const auto found = remainingBattlesByCharacterId_.find(characterId);
  return found == remainingBattlesByCharacterId_.end() ? EndlessMaxConsecutiveBattles : found->second;
}

bool EndlessFighters::TryCaptureEndlessBattleParticipants(const BattleFormationLayout& formation) {
  participantIds_.clear();
  for (const auto& entry : formation.PlayerEntries()) participantIds_.insert(entry.characterId);
  PlayerManager& players = PlayerManager::Require();
  if (participantIds_.empty())
    for (const CharacterPtr& member : players.GetActivePartyCharacters(players.ActivePartySize()))
      if (IsFit(member)) participantIds_.insert(member->CharacterId());
  return !participantIds_.empty() && std::ranges::all_of(participantIds_, [this](const std::string& id) {
    return CanCharacterEnterEndlessBattle(id);
  });
}

void EndlessFighters::ResolveEndlessCharacterBattleLimits() {
  decltype(remainingBattlesByCharacterId_) remaining;
  for (const std::string& id : std::exchange(participantIds_, {}))
    remaining[id] = std::max(EndlessRemainingBattles(id) - 1, 0);
  remainingBattlesByCharacterId_ = std::move(remaining);
}

bool EndlessFighters::IsReady(const CharacterPtr& character) const {
  return IsFit(character) && CanCharacterEnterEndlessBattle(character->CharacterId());
}

bool EndlessFighters::RestIfNobodyIsReady() {
  const CharacterList& owned = PlayerManager::Require().PlayerCharacterList();
  if (std::ranges::any_of(owned, [this](const CharacterPtr& character) { return IsReady(character); }))
    return false;
  remainingBattlesByCharacterId_.clear();
  return true;
}

void EndlessFighters::AutoReplaceExhaustedEndlessPartyMembers() {
  PlayerManager& players = PlayerManager::Require();
  const auto isReady = [this](const CharacterPtr& character) { return IsReady(character); };
  CharacterList reserve = players.GetReserveCharacters();
  const CharacterList party = players.GetActivePartyCharacters(players.ActivePartySize());
  for (const CharacterPtr& member : party) {
    if (isReady(member)) continue;
    const auto substitute = std::ranges::find_if(reserve, isReady);
    if (substitute != reserve.end() && players.TrySwapActivePartyMember(member, *substitute))
      reserve.erase(substitute);
    else if (!IsFit(member))
      players.TryRemoveFromActiveParty(member);
  }
}

std::vector<std::string> EndlessFighters::PartyAfterRun() const {
  const PlayerManager& players = PlayerManager::Require();
  std::vector<std::string> party = players.ActivePartyCharacterIds();
  for (size_t i = 0; i < partyAtStart_.size(); ++i)
    if (std::ssize(party) < players.ActivePartySize() &&
        std::ranges::find(party, partyAtStart_[i]) == party.end())
      party.insert(party.begin() + std::ptrdiff_t(std::min(i, party.size())), partyAtStart_[i]);
  return party;
}

void EndlessFighters::ReturnMembersToParty() {
  PlayerManager& players = PlayerManager::Require();
  const std::vector<std::string> party = PartyAfterRun();
  for (size_t i = 0; i < party.size(); ++i)  // no effect on those who stayed
    players.TryInsertToActiveParty(players.GetRuntimeByCharacterId(party[i]), int(i));
}
