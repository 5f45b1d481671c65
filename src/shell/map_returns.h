#pragma once
#include <cstdint>

class BattleModeController;
struct MapNodeEncounterRuntime;

// The ways home from a map: evacuated with the bag, beaten, or out of time. Each brings the party some health
// and mana back, as the camp's rooms allow.
class MapReturns {
 public:
  explicit MapReturns(BattleModeController& modes) : modes_(modes) {}

  void BeginMapVisit();
  void StartEvacuation();
  void AfterBattleFailure();
  void HandleMapTimeExpired();
  void ForgetTimeout() { timeoutPending_ = false; }

  // The boss at the end of the story; it counts once the party has come home.
  bool IsFinalBoss(const MapNodeEncounterRuntime* encounter) const;
  void NoteFinalBossDefeated() { finalBossDefeated_ = true; }

 private:
  void EnterResultState();
  void RecoverPartyForBaseReturn();

  BattleModeController& modes_;
  int64_t entryBagValue_ = 0;
  bool finalBossDefeated_ = false;  // during this visit
  bool timeoutPending_ = false;
};
