#pragma once
#include "map/map_run.h"

// Places a run's events on its nodes and offers them as actions.
namespace MapEvents {

void BuildNodeEvents(MapRun& run);  // after the search rooms are assigned
// Replaces the node's event with an unresolved one.
void Place(MapRun& run, const std::string& nodeId, const MapEventDefinitionSO& definition);
const MapNodeEventRuntime* FindPending(const MapRun& run, std::string_view nodeId);  // or null
// Whether this choice would take more time than the run has left.
bool UsesUpTheClock(const MapRun& run, std::string_view nodeId, int optionIndex);
void AppendRandomEventAction(const MapRun& run, std::string_view nodeId, MapNodeActionList& actions);

}  // namespace MapEvents
