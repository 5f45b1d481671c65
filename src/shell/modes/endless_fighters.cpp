/*
 * Tracks how many battles in a row each character may still fight in an endless run, and keeps the
 * active party filled with those who can. Participants are captured before a battle and charged
 * when it is resolved. The lineup is remembered at construction, so the player's own arrangement
 * can be restored after the run.
 */
#include "shell/modes/endless_fighters.h"

#include <algorithm>

#include "battle/battle_teams.h"
#include "characters/player_manager.h"
#include "engine/core/text.h"

static constexpr auto IsFit = BattleTeams::CanRuntimeEnterBattle;

EndlessFighters::EndlessFighters() : lineupAtStart_(PlayerManager::Require().CurrentLineup()) { Provide(); }

int EndlessFighters::EndlessRemainingBattles(std::string_view characterId) const {
  // A character without an entry is fully rested; a blank id gets no battles.
  if (IsBlank(characterId)) return 0;
  const auto found = remainingBattlesByCharacterId_.find(characterId);
  return found == remainingBattlesByCharacterId_.end() ? EndlessMaxConsecutiveBattles : found->second;
}

bool EndlessFighters::TryCaptureEndlessBattleParticipants(const BattleFormationLayout& formation) {
  participantIds_.clear();
  for (const auto& entry : formation.PlayerEntries()) participantIds_.insert(entry.characterId);
  PlayerManager& players = PlayerManager::Require();
  // Without a chosen formation, the fit members of the active party count as the participants.
  if (participantIds_.empty())
    for (const CharacterPtr& member : players.GetActivePartyCharacters(players.ActivePartySize()))
      if (IsFit(member)) participantIds_.insert(member->CharacterId());
  return !participantIds_.empty() && std::ranges::all_of(participantIds_, [this](const std::string& id) {
    return CanCharacterEnterEndlessBattle(id);
  });
}

void EndlessFighters::ResolveEndlessCharacterBattleLimits() {
  // The new map holds only the participants, so whoever sat out is rested again. With a maximum of
  // 3, a fighter goes from 3 to 2, and a character at 0 who skipped this battle is back at 3.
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
  // An empty map gives everyone the full count again.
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
    // A used substitute leaves the reserve list, so it can't fill two places. Without a
    // substitute, an unfit member is removed, but one who is merely exhausted stays.
    if (substitute != reserve.end() && players.TrySwapActivePartyMember(member, *substitute))
      reserve.erase(substitute);
    else if (!IsFit(member))
      players.TryRemoveFromActiveParty(member);
  }
}

Lineup EndlessFighters::LineupAfterRun() const {
  const CharacterList& before = lineupAtStart_.roster;
  Lineup lineup = lineupAtStart_;
  lineup.roster = PlayerManager::Require().PlayerCharacterList();
  // Sorts by position in the old roster. If that was A, B and the roster is now C, B, A, the keys
  // 2, 1, 0 give A, B, C.
  std::ranges::stable_sort(lineup.roster, {}, [&](const CharacterPtr& character) {
    return std::ranges::find(before, character) - before.begin();  // recruits since then are last
  });
  return lineup;
}

void EndlessFighters::RestoreLineup() { PlayerManager::Require().SetLineup(LineupAfterRun()); }
