#pragma once
#include <string>
#include <string_view>

#include "map/encounters/map_encounters.h"
#include "map/quests/map_quest_views.h"

// The daily rematch against the bosses of three quests, on their own nodes. Only a win uses an attempt; it
// also raises the challenge level, which is added to the enemies' levels. Callers refresh the visuals.
class DailyBossChallenge {
 public:
  static constexpr const char* DailyBossChallengeQuestId = "daily_boss_challenge";  // of its row in the log
  static constexpr int DailyBossChallengeMaxLevel = IDailyBossRecord::MaxLevel;
  static constexpr int DailyBossChallengeHighLevelStart = 21;

  DailyBossChallenge(MapRun& run, const MapSettings& settings, MapEncounters& encounters)
      : run_(run), settings_(settings.dailyBossChallenge), encounters_(encounters) {}

  // These need no open map.
  bool IsDailyBossChallengeUnlocked() const;
  int GetDailyBossChallengeLevel() const;
  int GetDailyBossChallengeRemainingAttempts() const;
  int GetDailyBossChallengeRemainingAdRefills() const;
  int GetDailyBossChallengeAttemptsPerAdRefill() const;
  int GetDailyBossChallengeMaxAdRefillsPerDay() const;
  bool CanClaimDailyBossChallengeAdRefill(std::string& reason) const;
  MapQuestListEntryViewModel BuildDailyBossChallengeListEntryViewModel(int sourceOrder) const;
  std::string BuildDailyBossChallengeAdRefillButtonText() const;

  // Reveals the boss node, and places the challenge there while attempts remain.
  void EnsureDailyBossChallengeEncounterIfNeeded();
  void RemoveDailyBossChallengeEncounters();
  bool IsDailyBossChallengeBossNode(std::string_view nodeId) const;
  bool IsDailyBossChallengeEncounter(std::string_view encounterId) const;

  // These ignore other encounters.
  bool TryConsumeDailyBossChallengeAttempt(std::string_view encounterId, std::string& reason);
  void RefundDailyBossChallengeAttempt(std::string_view encounterId);
  void HandleDailyBossChallengeVictory(std::string_view encounterId);

 private:
  const MapQuestDefinitionSO* TryGetCurrentDailyBossChallengeDefinition() const;
  void InjectDailyBossChallengeEncounter(const MapQuestDefinitionSO& definition);
  void Strengthen(MapEncounterEnemyRuntime& enemy, int challengeLevel) const;

  MapRun& run_;
  const DailyBossChallengeSettings& settings_;
  MapEncounters& encounters_;
};
