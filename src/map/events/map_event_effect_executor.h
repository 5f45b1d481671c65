#pragma once
#include "map/events/map_event_definition.h"

class MapController;

struct MapEventExecutionResult {
  std::string notificationMessage;  // empty: no toast
  bool gaveReward = false;          // experience, a resource or items
};

// Applies the effects of a chosen option. An effect whose manager is missing does nothing.
namespace MapEventEffectExecutor {

// False for a purchase that the player can't pay in full.
bool CanAfford(const MapEventOptionData& option, std::string& reason);

// Copies the event, because an effect may end the run.
MapEventExecutionResult Execute(MapController& map, MapNodeEventRuntime event,
                                const MapEventOptionData& option);

}  // namespace MapEventEffectExecutor
