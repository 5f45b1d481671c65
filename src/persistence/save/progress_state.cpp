/*
 * Keeps the player's progress and decides which changes count. Raise lets phase and best values
 * only grow, while quests and map choices live in small lists searched by id. Restore feeds saved
 * quests and choices through the same setters that the game uses, so blank ids are dropped and ids
 * are trimmed as in play. The setters return whether something changed.
 */
#include "persistence/save/progress_state.h"

#include <algorithm>

#include "engine/core/text.h"
#include "persistence/save/save_data.h"

namespace {

// Restore raises the phase to 2 when this quest's state is BossDefeated.
constexpr const char* FinalDungeonQuestId = "quest_7dixiacheng1_prevboss";

// An equal value isn't a change: with 5 stored, 5 returns false and 7 is stored and returns true.
bool Raise(int& value, int candidate) {
  if (candidate <= value) return false;
  value = candidate;
  return true;
}

// A template, so that it serves both lists, const or not. Only the searched id is trimmed here,
// which relies on the setters storing trimmed ids.
template <class List>
auto FindById(List& entries, std::string_view id) {
  return std::ranges::find_if(entries,
                              [id = Trim(id)](const auto& entry) { return EqualsIgnoreCase(entry.id, id); });
}

}  // namespace

void ProgressState::Restore(const GameProgressSaveData& saved) {
  gamePhase_ = std::max(saved.gamePhase, 1);
  bestExtractedBagValue_ = std::max(saved.bestExtractedBagValue, 0);
  bestEndlessReachedFloor_ = std::max(saved.bestEndlessReachedFloor, 0);
  lastEndlessStartFloor_ = std::max(saved.lastEndlessStartFloor, 0);
  // If a quest id is repeated, the last record wins. NotStarted records are skipped, as the setter
  // would take one as an order to erase an earlier record.
  quests_.clear();
  for (const MapQuestProgressSaveData& quest : saved.mapQuestProgresses)
    if (quest.state != MapQuestProgressState::NotStarted)
      SetMapQuestProgressState(quest.questId, quest.state);
  mapChoices_.clear();
  for (const MapDescSelectionSaveData& choice : saved.mapDescSelections)
    RecordMapDescSelectedMap(choice.entryMapId, choice.selectedMapId);
  // Saves from before there was a second phase.
  if (GetMapQuestProgressState(FinalDungeonQuestId) == MapQuestProgressState::BossDefeated)
    TryRaiseGamePhase(2);
}

// The lists are appended to, so `saved` should come with empty ones.
void ProgressState::Capture(GameProgressSaveData& saved) const {
  saved.gamePhase = gamePhase_;
  saved.bestExtractedBagValue = bestExtractedBagValue_;
  saved.bestEndlessReachedFloor = bestEndlessReachedFloor_;
  saved.lastEndlessStartFloor = lastEndlessStartFloor_;
  for (const Quest& quest : quests_) saved.mapQuestProgresses.push_back({quest.id, quest.state});
  for (const MapChoice& choice : mapChoices_)
    saved.mapDescSelections.push_back({choice.id, choice.selectedMapId});
}

bool ProgressState::TryRaiseGamePhase(int phase) { return Raise(gamePhase_, phase); }
bool ProgressState::TrySetBestExtractedBagValue(int value) { return Raise(bestExtractedBagValue_, value); }
bool ProgressState::TrySetBestEndlessReachedFloor(int floor) {
  return Raise(bestEndlessReachedFloor_, floor);
}
bool ProgressState::TrySetLastEndlessStartFloor(int floor) {
  // Unlike the bests, this value may go down. Once set it is at least 1, so 0 means that no start
  // was recorded yet.
  floor = std::max(floor, 1);
  if (floor == lastEndlessStartFloor_) return false;
  lastEndlessStartFloor_ = floor;
  return true;
}

MapQuestProgressState ProgressState::GetMapQuestProgressState(std::string_view questId) const {
  const auto quest = FindById(quests_, questId);
  return quest == quests_.end() ? MapQuestProgressState::NotStarted : quest->state;
}

bool ProgressState::SetMapQuestProgressState(std::string_view questId, MapQuestProgressState state) {
  if (IsBlank(questId) || GetMapQuestProgressState(questId) == state) return false;
  // An unknown quest set to NotStarted has already returned above, because a missing entry reads
  // as NotStarted. So the push below never stores that state.
  const auto quest = FindById(quests_, questId);
  if (quest == quests_.end())
    quests_.push_back({Trim(questId), state});
  else if (state == MapQuestProgressState::NotStarted)
    quests_.erase(quest);
  else
    quest->state = state;
  return true;
}

bool ProgressState::TryGetMapDescSelectedMapId(std::string_view entryMapId,
                                               std::string& selectedMapId) const {
  const auto choice = FindById(mapChoices_, entryMapId);
  // An empty result can only mean that no choice exists, since RecordMapDescSelectedMap refuses
  // blank ids.
  selectedMapId = choice == mapChoices_.end() ? "" : choice->selectedMapId;
  return !selectedMapId.empty();
}

bool ProgressState::RecordMapDescSelectedMap(std::string_view entryMapId, std::string_view selectedMapId) {
  if (IsBlank(entryMapId) || IsBlank(selectedMapId)) return false;
  const auto choice = FindById(mapChoices_, entryMapId);
  if (choice == mapChoices_.end())
    mapChoices_.push_back({Trim(entryMapId), Trim(selectedMapId)});
  else if (EqualsIgnoreCase(choice->selectedMapId, Trim(selectedMapId)))
    return false;
  else
    choice->selectedMapId = Trim(selectedMapId);
  return true;
}
