#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "basics/game_progress.h"

struct GameProgressSaveData;

// The player's progress: phase, bests, quests, chosen difficulties.
class ProgressState {
 public:
  void Restore(const GameProgressSaveData& saved);  // clamps every value
  void Capture(GameProgressSaveData& saved) const;

  int GamePhase() const { return gamePhase_; }
  int BestExtractedBagValue() const { return bestExtractedBagValue_; }
  int BestEndlessReachedFloor() const { return bestEndlessReachedFloor_; }
  int LastEndlessStartFloor() const { return lastEndlessStartFloor_; }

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
  struct Quest {
    std::string id;
    MapQuestProgressState state;
  };
  struct MapChoice {
    std::string id;  // of the entry in the map list
    std::string selectedMapId;
  };

  int gamePhase_ = 1;
  int bestExtractedBagValue_ = 0, bestEndlessReachedFloor_ = 0, lastEndlessStartFloor_ = 0;
  std::vector<Quest> quests_;  // none is NotStarted
  std::vector<MapChoice> mapChoices_;
};
