#pragma once
#include <cstdint>

#include "basics/character_types.h"

class BattleModeController;
struct MapNodeEncounterRuntime;

// What every way home brings back of health and mana, as the camp's rooms allow.
void RecoverEvacuatedPartyForBaseReturn(const CharacterList& party);

// The ways home from a map: evacuated with the bag, beaten, or out of time.
class MapReturns {
 public:
  explicit MapReturns(BattleModeController& modes) : modes_(modes) {}

  void BeginMapVisit();
  void StartEvacuation();
  void AfterBattleFailure();
  void HandleMapTimeExpired();
  void ForgetTimeout() { timeoutPending_ = false; }

  // The boss at the end of the story; it counts once the party has come home.
  bool IsFinalDungeonBossEncounter(const MapNodeEncounterRuntime* encounter) const;
  void NoteFinalBossDefeated() { finalBossDefeated_ = true; }

 private:
  void EnterResultState();

  BattleModeController& modes_;
  int64_t entryBagValue_ = 0;
  bool finalBossDefeated_ = false;  // during this visit
  bool timeoutPending_ = false;
};
