/*
 * Offers a repeatable boss fight once a listed quest has its boss defeated. The saved
 * IDailyBossRecord supplies the level and the attempts, while the settings supply limits, texts
 * and squads. EnsureDailyBossChallengeEncounterIfNeeded looks for a finished quest among the run's
 * active ones and places a strengthened encounter on its boss node. That encounter carries the
 * isDailyBossChallenge mark, by which the calls after a battle recognise it from its id, so it
 * must still be stored when they run.
 */
#include "map/quests/daily_boss_challenge.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/text.h"
#include "map/quests/map_quests.h"

namespace {

// Default-constructed, so it holds the texts from the struct's initialisers; they replace blank
// ones in the loaded settings.
const DailyBossChallengeSettings DefaultChallenge;

bool IsQuestFinished(std::string_view questId) {
  // A boss that is merely unlocked doesn't count.
  return IQuestProgress::StateOf(questId) == MapQuestProgressState::BossDefeated;
}

}  // namespace

// Counters.

bool DailyBossChallenge::IsDailyBossChallengeUnlocked() const {
  return settings_.enabled && IDailyBossRecord::Current() &&
         std::ranges::any_of(settings_.questIds, IsQuestFinished);
}

int DailyBossChallenge::GetDailyBossChallengeLevel() const {
  const IDailyBossRecord* record = IDailyBossRecord::Current();
  // Without a record the level is 1 and the counters below are 0, so callers need no check of
  // their own.
  return record ? record->DailyBossChallengeLevel() : 1;
}

int DailyBossChallenge::GetDailyBossChallengeRemainingAttempts() const {
  IDailyBossRecord* record = IDailyBossRecord::Current();
  return record ? record->GetDailyBossChallengeRemainingAttempts(settings_.limits) : 0;
}

int DailyBossChallenge::GetDailyBossChallengeRemainingAdRefills() const {
  IDailyBossRecord* record = IDailyBossRecord::Current();
  return record ? record->GetDailyBossChallengeRemainingAdRefills(settings_.limits) : 0;
}

int DailyBossChallenge::GetDailyBossChallengeAttemptsPerAdRefill() const {
  // Clamped for display and callers; the record is handed the limits as they are configured.
  return std::max(settings_.limits.attemptsPerAdRefill, 0);
}

int DailyBossChallenge::GetDailyBossChallengeMaxAdRefillsPerDay() const {
  return std::max(settings_.limits.maxAdRefillsPerDay, 0);
}

bool DailyBossChallenge::CanClaimDailyBossChallengeAdRefill(std::string& reason) const {
  // This text stands when the challenge is locked. Otherwise the record may replace it. The unlock
  // check also proves that a record exists, so it has to stay in front of the dereference.
  reason = "首领复战尚未解锁。";
  return IsDailyBossChallengeUnlocked() &&
         IDailyBossRecord::Current()->CanClaimDailyBossChallengeAdRefill(settings_.limits, reason);
}

// Texts.

MapQuestListEntryViewModel DailyBossChallenge::BuildDailyBossChallengeListEntryViewModel(
    int sourceOrder) const {
  // Attempts take precedence over refills in the status text. With 0 attempts and 1 refill the row
  // offers the advertisement and isn't exhausted; only 0 and 0 make it so.
  const int attempts = GetDailyBossChallengeRemainingAttempts();
  const int refills = GetDailyBossChallengeRemainingAdRefills();
  return {.questId = DailyBossChallengeQuestId,
          .title = TrimOr(settings_.title, DefaultChallenge.title),
          .description = fmt::format("{}\n当前复战等级: {}/{}",
                                     TrimOr(settings_.description, DefaultChallenge.description),
                                     GetDailyBossChallengeLevel(), DailyBossChallengeMaxLevel),
          .statusText = attempts > 0  ? fmt::format("今日剩余{}次", attempts)
                        : refills > 0 ? "可看广告补充"
                                      : "今日复战完毕",
          .progressState = MapQuestProgressState::BossUnlocked,
          .sourceOrder = sourceOrder,
          .isExhausted = attempts == 0 && refills == 0};
}

std::string DailyBossChallenge::BuildDailyBossChallengeAdRefillButtonText() const {
  IDailyBossRecord* record = IDailyBossRecord::Current();
  return fmt::format("观看广告补充{}次复战 ({}/{})", GetDailyBossChallengeAttemptsPerAdRefill(),
                     record ? record->GetDailyBossChallengeAdRefillCount() : 0,
                     GetDailyBossChallengeMaxAdRefillsPerDay());
}

// The encounter.

const MapQuestDefinitionSO* DailyBossChallenge::TryGetCurrentDailyBossChallengeDefinition() const {
  // Any finished quest on the list unlocks the challenge, even one that isn't active in this run,
  // so the loop checks again that the matching quest itself is finished. If several qualify, the
  // first in the run's order is used.
  if (!IsDailyBossChallengeUnlocked()) return nullptr;
  for (const MapQuestDefinitionSO* quest : run_.activeQuestDefinitions)
    for (const std::string& id : settings_.questIds)
      if (EqualsIgnoreCase(quest->QuestId(), id) && IsQuestFinished(id)) return quest;
  return nullptr;
}

bool DailyBossChallenge::IsDailyBossChallengeBossNode(std::string_view nodeId) const {
  const MapQuestDefinitionSO* quest = TryGetCurrentDailyBossChallengeDefinition();
  // Quest ids are matched without regard to case, but node ids exactly. The blank check keeps an
  // empty node id from matching a quest that has no boss node.
  return quest && !IsBlank(nodeId) && quest->bossNodeId == nodeId;
}

bool DailyBossChallenge::IsDailyBossChallengeEncounter(std::string_view encounterId) const {
  const EncounterPtr& encounter = encounters_.TryGetEncounter(encounterId);
  return encounter && encounter->isDailyBossChallenge;
}

void DailyBossChallenge::EnsureDailyBossChallengeEncounterIfNeeded() {
  const MapQuestDefinitionSO* quest = TryGetCurrentDailyBossChallengeDefinition();
  if (!quest || !run_.graph.Contains(quest->bossNodeId)) return;
  MapQuests::RevealQuestBossNode(run_, quest->bossNodeId);
  // Only an uncleared challenge blocks a new one. Repeated calls therefore don't stack encounters,
  // while a beaten one makes room for the next attempt.
  const bool waiting = std::ranges::any_of(
      encounters_.GetNodeEncounters(quest->bossNodeId),
      [](const EncounterPtr& encounter) { return encounter->isDailyBossChallenge && !encounter->cleared; });
  if (!waiting && GetDailyBossChallengeRemainingAttempts() > 0) InjectDailyBossChallengeEncounter(*quest);
}

void DailyBossChallenge::InjectDailyBossChallengeEncounter(const MapQuestDefinitionSO& definition) {
  const int level = GetDailyBossChallengeLevel();
  const std::string ownSquad = Trim(definition.bossSquadId);
  // Level 20 still uses the quest's own squad; from level 21 the high-level squad takes over,
  // unless its id is blank.
  const std::string composition =
      level >= DailyBossChallengeHighLevelStart ? TrimOr(settings_.highLevelSquadId, ownSquad) : ownSquad;
  const EncounterPtr encounter = encounters_.TryCreateEncounterFromComposition(
      definition.bossNodeId, composition,
      fmt::format("{} Lv.{}", TrimOr(settings_.buttonText, DefaultChallenge.buttonText), level));
  // Nothing has been added yet, so returning here leaves the node as it was.
  if (!encounter || encounter->enemies.empty()) return;
  for (MapEncounterEnemyRuntime& enemy : encounter->enemies) Strengthen(enemy, level);
  // Replaced only now, because the enemies had to be created from the composition's id first.
  encounter->squadId = TrimOr(settings_.encounterSquadId, DefaultChallenge.encounterSquadId);
  encounter->isDailyBossChallenge = true;
  encounter->dailyBossChallengeLegendaryRewardCount = std::max(settings_.legendaryRewardCount, 0);
  encounters_.Add(encounter);
}

void DailyBossChallenge::Strengthen(MapEncounterEnemyRuntime& enemy, int challengeLevel) const {
  if (IsBlank(enemy.characterId)) return;
  // An enemy of level 30 at challenge level 5 becomes level 35. This applies to the whole squad;
  // the settings below reach only characters listed in bossConfigs.
  enemy.level = std::max(enemy.level + challengeLevel, 1);
  const auto config =
      std::ranges::find_if(settings_.bossConfigs, [&](const DailyBossChallengeBossConfig& candidate) {
        return EqualsIgnoreCase(Trim(candidate.bossId), Trim(enemy.characterId));
      });
  if (config == settings_.bossConfigs.end()) return;
  // Assigned, not added: a configured 1.5 becomes 1, and any earlier bonus is overwritten.
  enemy.maxHealthBonusPercent = Clamp01(config->maxHealthBonusPercent);
  enemy.usePreferredGridPosition = config->usePreferredGridPosition;
  enemy.preferredGridPosition = config->preferredGridPosition;
}

void DailyBossChallenge::RemoveDailyBossChallengeEncounters() {
  // Encounters are held both by node and by id. Both must be purged, or a removed challenge could
  // still be found through the other map.
  for (auto& [nodeId, encounters] : run_.encountersByNodeId)
    std::erase_if(encounters, [](const EncounterPtr& encounter) { return encounter->isDailyBossChallenge; });
  std::erase_if(run_.encounterById, [](const auto& entry) { return entry.second->isDailyBossChallenge; });
}

// After a battle.

bool DailyBossChallenge::TryConsumeDailyBossChallengeAttempt(std::string_view encounterId,
                                                             std::string& reason) {
  // Other encounters succeed with an empty reason. For a challenge, the text about the save system
  // stands when there is no record.
  reason.clear();
  if (!IsDailyBossChallengeEncounter(encounterId)) return true;
  reason = "存档系统未初始化。";
  IDailyBossRecord* record = IDailyBossRecord::Current();
  return record && record->TryConsumeDailyBossChallengeAttempt(settings_.limits, reason);
}

void DailyBossChallenge::RefundDailyBossChallengeAttempt(std::string_view encounterId) {
  IDailyBossRecord* record = IDailyBossRecord::Current();
  if (record && IsDailyBossChallengeEncounter(encounterId)) record->TryRefundDailyBossChallengeAttempt();
}

void DailyBossChallenge::HandleDailyBossChallengeVictory(std::string_view encounterId) {
  IDailyBossRecord* record = IDailyBossRecord::Current();
  // Doesn't ask whether an attempt was consumed, so the level can advance even when that was
  // refused.
  if (!record || !IsDailyBossChallengeEncounter(encounterId)) return;
  record->ClearDailyBossChallengeActiveBossIds(true);
  record->TryAdvanceDailyBossChallengeLevel(DailyBossChallengeMaxLevel);
}
