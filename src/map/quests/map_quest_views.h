#pragma once
#include <string>

#include "basics/game_progress.h"
#include "engine/core/ref.h"

// The records that carry quests to the screens.

class MapController;

enum class MapQuestPrimaryAction { None, Accept, Submit, Close };

// The NPC's dialog. A button whose action is None isn't shown.
struct MapQuestPanelViewModel {
  std::string title, description;
  std::string primaryButtonText, secondaryButtonText;
  MapQuestPrimaryAction primaryAction = MapQuestPrimaryAction::None;
  MapQuestPrimaryAction secondaryAction = MapQuestPrimaryAction::None;
};

// One row of the quest log.
struct MapQuestListEntryViewModel {
  std::string questId, title, description, statusText;
  MapQuestProgressState progressState = MapQuestProgressState::NotStarted;
  bool isCompleted = false;
  int sourceOrder = 0;       // unique; the sort key after isCompleted
  bool isExhausted = false;  // the daily boss, when nothing more can be done today
};

// Opens the map's event panel as the dialog of the NPC on a node.
struct MapQuestPanelContext {
  Ref<MapController> mapController;
  std::string nodeId;
};
