#include "persistence/save/progress_state.h"

#include <algorithm>

#include "engine/core/text.h"
#include "persistence/save/daily_boss_counters.h"

namespace {

constexpr const char* FinalDungeonQuestId = "quest_7dixiacheng1_prevboss";

bool Raise(int& value, int candidate) {
  if (candidate <= value) return false;
  value = candidate;
  return true;
}

template <class List, class Entry>
auto FindById(List& entries, std::string Entry::*id, std::string_view wanted) {
  return std::ranges::find_if(entries, [&, trimmed = Trim(wanted)](const Entry& entry) {
    return EqualsIgnoreCase(entry.*id, trimmed);
  });
}

}  // namespace

void ProgressState::Restore(const GameProgressSaveData& saved) {
  using Data = GameProgressSaveData;
  record_ = saved;
  for (int Data::*count :
       {&Data::bestExtractedBagValue, &Data::bestEndlessReachedFloor, &Data::lastEndlessStartFloor,
        &Data::dailyBossChallengeAttemptsUsed, &Data::dailyBossChallengeAdRefillCount})
    record_.*count = std::max(saved.*count, 0);
  record_.gamePhase = std::max(saved.gamePhase, 1);
  record_.dailyBossChallengeLevel = std::clamp(saved.dailyBossChallengeLevel, 1, IDailyBossRecord::MaxLevel);
  for (std::vector<std::string> Data::*ids :
       {&Data::dailyBossChallengePrerequisiteQuestIds, &Data::dailyBossChallengeBossPoolSnapshotIds,
        &Data::dailyBossChallengeActiveBossIds})
    record_.*ids = DailyBossCounters::SanitizeStringList(saved.*ids);

  record_.mapDescSelections.clear();
  for (const MapDescSelectionSaveData& choice : saved.mapDescSelections)
    RecordMapDescSelectedMap(choice.entryMapId, choice.selectedMapId);
  record_.mapQuestProgresses.clear();
  for (const MapQuestProgressSaveData& quest : saved.mapQuestProgresses)
    if (quest.state != MapQuestProgressState::NotStarted)
      SetMapQuestProgressState(quest.questId, quest.state);
  // Saves from before there was a second phase.
  if (GetMapQuestProgressState(FinalDungeonQuestId) == MapQuestProgressState::BossDefeated)
    TryRaiseGamePhase(2);
}

bool ProgressState::TryRaiseGamePhase(int phase) { return Raise(record_.gamePhase, phase); }
bool ProgressState::TrySetBestExtractedBagValue(int value) {
  return Raise(record_.bestExtractedBagValue, value);
}
bool ProgressState::TrySetBestEndlessReachedFloor(int floor) {
  return Raise(record_.bestEndlessReachedFloor, floor);
}
bool ProgressState::TrySetLastEndlessStartFloor(int floor) {
  floor = std::max(floor, 1);
  if (floor == record_.lastEndlessStartFloor) return false;
  record_.lastEndlessStartFloor = floor;
  return true;
}

MapQuestProgressState ProgressState::GetMapQuestProgressState(std::string_view questId) const {
  const auto& quests = record_.mapQuestProgresses;
  const auto quest = FindById(quests, &MapQuestProgressSaveData::questId, questId);
  return quest == quests.end() ? MapQuestProgressState::NotStarted : quest->state;
}

bool ProgressState::SetMapQuestProgressState(std::string_view questId, MapQuestProgressState state) {
  if (IsBlank(questId) || GetMapQuestProgressState(questId) == state) return false;
  auto& quests = record_.mapQuestProgresses;
  const auto quest = FindById(quests, &MapQuestProgressSaveData::questId, questId);
  if (quest == quests.end())
    quests.push_back({Trim(questId), state});
  else if (state == MapQuestProgressState::NotStarted)
    quests.erase(quest);
  else
    quest->state = state;
  return true;
}

bool ProgressState::TryGetMapDescSelectedMapId(std::string_view entryMapId,
                                               std::string& selectedMapId) const {
  const auto& choices = record_.mapDescSelections;
  const auto choice = FindById(choices, &MapDescSelectionSaveData::entryMapId, entryMapId);
  selectedMapId = choice == choices.end() ? "" : choice->selectedMapId;
  return !selectedMapId.empty();
}

bool ProgressState::RecordMapDescSelectedMap(std::string_view entryMapId, std::string_view selectedMapId) {
  if (IsBlank(entryMapId) || IsBlank(selectedMapId)) return false;
  auto& choices = record_.mapDescSelections;
  const auto choice = FindById(choices, &MapDescSelectionSaveData::entryMapId, entryMapId);
  if (choice == choices.end())
    choices.push_back({Trim(entryMapId), Trim(selectedMapId)});
  else if (EqualsIgnoreCase(choice->selectedMapId, Trim(selectedMapId)))
    return false;
  else
    choice->selectedMapId = Trim(selectedMapId);
  return true;
}
