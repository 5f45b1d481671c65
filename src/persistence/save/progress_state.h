#pragma once
#include <string>
#include <string_view>

#include "persistence/save/save_data.h"

// How far the player has come: phase, records, quests, chosen difficulties. The record is the save's own;
// fields that other managers answer for lie in it as the last save left them.
class ProgressState {
 public:
  const GameProgressSaveData& Record() const { return record_; }
  void Restore(const GameProgressSaveData& saved);  // brings everything into range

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
