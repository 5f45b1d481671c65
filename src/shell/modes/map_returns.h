#pragma once
#include <cstdint>
#include <string>

#include "basics/character_types.h"

class BattleModeController;
struct BaseReturnRatios;
struct MapNodeEncounterRuntime;

// Revives a downed character with this much health; heals any other by it.
void HealOrRevive(const CharacterPtr& character, float health, const std::string& sourceId);

// Applied on every return from a map; revives downed members.
void RecoverEvacuatedPartyForBaseReturn(const CharacterList& party, const BaseReturnRatios& ratios);

// The ends of a map visit: evacuation, defeat and time-out.
class MapReturns {
 public:
  explicit MapReturns(BattleModeController& modes) : modes_(modes) {}

  void BeginMapVisit();
  void EnterResultState();  // freezes the map and takes its quest items from the bag
  void StartEvacuation(const std::string& nodeId);
  void AfterBattleFailure();
  void HandleMapTimeExpired();
  void ForgetTimeout() { timeoutPending_ = false; }

  // Defeating the final boss counts only once the party evacuates.
  bool IsFinalDungeonBossEncounter(const MapNodeEncounterRuntime* encounter) const;
  void NoteFinalBossDefeated(std::string encounterId) { finalBossEncounterId_ = std::move(encounterId); }
  void ForgetFinalBoss() { finalBossEncounterId_.clear(); }

 private:
  BattleModeController& modes_;
  int64_t entryBagValue_ = 0;
  std::string finalBossEncounterId_;  // set when it was defeated during this visit
  bool timeoutPending_ = false;
};
