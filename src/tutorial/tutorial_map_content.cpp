/*
 * Stocks the tutorial's map with an item, an event and an enemy encounter, and tells callers
 * whether the player is on that map now. The item, squad and button text come from the settings,
 * while the node ids and the event's path are constants here. The three additions share only the
 * map they are given, so each is attempted whatever became of the one before.
 */
#include "tutorial/tutorial_map_content.h"

#include "engine/core/log.h"
#include "engine/core/text.h"
#include "inventory/inventory_manager.h"
#include "map/events/map_event_definition.h"
#include "map/map_controller.h"
#include "shell/modes/battle_mode_controller.h"
#include "tutorial/tutorial_settings.h"

namespace {

constexpr const char* TutorialSearchNodeId = "tut_search";
constexpr const char* TutorialEventNodeId = "tut_event";
constexpr const char* TutorialEnemyNodeId = "tut_enemy";
constexpr const char* TutorialRevealEventResourcePath = "Tutorial/TutorialRevealEvent";

void AddLoot(MapController& map, const std::string& itemId) {
  // A blank id means no loot: it leaves before the inventory manager is required.
  if (IsBlank(itemId)) return;
  const ItemCatalogue& catalogue = InventoryManager::Require().catalogue;
  const ItemData* definition = catalogue.FindItemById(itemId);
  // Logs and leaves in one statement, so an item is created only from a definition that was found.
  if (!definition) return Log::Warning("TutorialManager", "Tutorial map loot item not found: {}", itemId);
  const ItemPtr item = catalogue.CreateRuntimeFromDefinition(definition, true, false);
  if (!map.TryAppendRuntimeToNodeSearchLoot(TutorialSearchNodeId, item))
    Log::Warning("TutorialManager", "Failed to inject tutorial map loot: {}", itemId);
}

void AddRevealEvent(MapController& map) {
  std::string ignored;
  if (const auto* event = Definitions::Find<MapEventDefinitionSO>(TutorialRevealEventResourcePath))
    map.DebugTryAssignEventToNode(TutorialEventNodeId, event, ignored);
  else
    Log::Warning("TutorialManager", "Tutorial reveal event asset is missing at {}",
                 TutorialRevealEventResourcePath);
}

void AddEncounter(MapController& map, const std::string& squadId, const std::string& buttonText) {
  // A blank squad id skips the encounter without a warning; only a refused injection is logged.
  if (!IsBlank(squadId) && !map.TryInjectEncounterFromComposition(TutorialEnemyNodeId, squadId, buttonText))
    Log::Warning("TutorialManager", "Failed to inject tutorial encounter. squadId={}", squadId);
}

}  // namespace

MapController* EnteredTutorialMap() {
  const BattleModeController& modes = BattleModeController::Require();
  // The mode is tested first, so the controller is read only in map mode.
  MapController* map = modes.IsInMapMode() ? modes.mapController.Get() : nullptr;
  return map && EqualsIgnoreCase(map->CurrentMapId(), MapController::TutorialMapId) ? map : nullptr;
}

void AddTutorialMapContent(MapController& map, const TutorialSettingsSO& settings) {
  AddLoot(map, settings.tutorialMapLootItemId);
  AddRevealEvent(map);
  AddEncounter(map, settings.tutorialEnemySquadId, settings.tutorialEnemyButtonText);
}
