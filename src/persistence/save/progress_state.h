#pragma once
#include <string>
#include <string_view>

#include "persistence/save/save_data.h"

// The player's progress: phase, bests, quests, chosen difficulties. Fields of the record that other managers
// own keep their loaded values.
class ProgressState {
 public:
  const GameProgressSaveData& Record() const { return record_; }
  GameProgressSaveData& Record() { return record_; }  // for the classes that keep daily counters
  void Restore(const GameProgressSaveData& saved);    // clamps every value

  // True when something changed.
  bool TryRaiseGamePhase(int phase);
  bool TrySetBestExtractedBagValue(int value);
  bool TrySetBestEndlessReachedFloor(int floor);
  bool TrySetLastEndlessStartFloor(int floor);

  // Ids of quests and maps are compared trimmed and without case.
  MapQuestProgressState GetMapQuestProgressState(std::string_view questId) const;
  bool SetMapQuestProgressState(std::string_view questId, MapQuestProgressState state);
  bool TryGetMapDescSelectedMapId(std::string_view entryMapId, std::string& selectedMapId) const;
  bool RecordMapDescSelectedMap(std::string_view entryMapId, std::string_view selectedMapId);

 private:
  GameProgressSaveData record_;
};
