#include "map/map_node_actions.h"

#include "engine/core/unwritten.h"
#include "map/map_controller.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void MapNodeActions::ShowNodeActions(const std::string& nodeId) {
  Unwritten("MapNodeActions::ShowNodeActions");
}
void MapNodeActions::ShowCurrentNodeActions() { Unwritten("MapNodeActions::ShowCurrentNodeActions"); }
void MapNodeActions::RefreshNodeActionButtons(const std::string& nodeId) {
  Unwritten("MapNodeActions::RefreshNodeActionButtons");
}
void MapNodeActions::Hide() { Unwritten("MapNodeActions::Hide"); }
MapNodeActionList MapNodeActions::BuildRuntimeActionList(const MapRun& run, std::string_view nodeId) {
  Unwritten("MapNodeActions::BuildRuntimeActionList");
}
void MapNodeActions::HandleActionClicked(const std::string& nodeId, const MapNodeActionConfig& action) {
  Unwritten("MapNodeActions::HandleActionClicked");
}
