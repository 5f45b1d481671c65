#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "characters/formation_layout.h"
#include "map/map_services.h"

// Limits how many battles in a row a character may fight. Exists only during an endless run, and provides
// IEndlessFighters for that long.
class EndlessFighters : public IEndlessFighters {
 public:
  static constexpr int EndlessMaxConsecutiveBattles = 3;

  EndlessFighters();

  int EndlessRemainingBattles(std::string_view characterId) const override;
  bool CanCharacterEnterEndlessBattle(std::string_view characterId) const override {
    return EndlessRemainingBattles(characterId) > 0;
  }
  Lineup LineupAfterRun() const override;

  // At battle start; an empty formation means the active party. False when one is exhausted or none can
  // fight.
  bool TryCaptureEndlessBattleParticipants(const BattleFormationLayout& formation);
  // After a battle: participants lose one battle, all others are fully rested.
  void ResolveEndlessCharacterBattleLimits();
  // A roster without a reserve can't rotate, so its exhaustion would end the run. True when it rested.
  bool RestIfNobodyIsReady();
  // Swaps downed and exhausted members for reserves. Without a reserve, a downed member leaves the party.
  void AutoReplaceExhaustedEndlessPartyMembers();
  // Undoes every change of the lineup since the run began: the substitutions, and what the player moved.
  void RestoreLineup();

 private:
  bool IsReady(const CharacterPtr& character) const;

  std::map<std::string, int, std::less<>> remainingBattlesByCharacterId_;  // absent: fully rested
  std::set<std::string> participantIds_;
  const Lineup lineupAtStart_;
};
