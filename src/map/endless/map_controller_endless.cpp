/*
 * Opens an endless floor as a new run and moves on to the next one once its nodes are cleared.
 */
#include <algorithm>
#include <climits>

#include "map/map_controller.h"

bool MapController::OpenEndlessFloor(int floor, bool notifyMapChanged) {
  if (!endless.TrySelectFloor(std::max(floor, 1), fallbackActionRule)) return false;
  run.activeBeastTrapTable = nullptr;
  quests.SetActiveQuestDefinitions(nullptr);
  StartRun(Color::White);
  // StartRun returns no result, so success is read from the run before listeners are told.
  if (!run.isBuilt || run.encounterById.size() != run.endlessNodeOrder.size()) {
    Log::Warning("MapController", "Endless floor generation did not create one encounter per node.");
    return false;
  }
  if (notifyMapChanged) OnMapChanged.Raise(std::string(run.mapId));
  OnEndlessFloorChanged.Raise(run.currentEndlessFloor);
  return true;
}

bool MapController::TryAdvanceEndlessFloorIfReady() {
  // The cap keeps the + 1 from overflowing at INT_MAX.
  return endless.AreAllEndlessNodesCleared() &&
         OpenEndlessFloor(std::min(run.currentEndlessFloor, INT_MAX - 1) + 1, false);
}
