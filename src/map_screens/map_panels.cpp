#include "map_screens/map_panels.h"

#include "engine/core/unwritten.h"
#include "map_screens/map_countdown_panel.h"
#include "map_screens/map_desc_panel.h"
#include "map_screens/map_enemy_preview_panel.h"
#include "map_screens/map_node_action_panel.h"
#include "map_screens/map_node_search_loot_panel.h"
#include "map_screens/maps_panel.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void BuildMapPanels(SceneObject& baseLayerRoot, SceneObject& popupLayerRoot, MapController& map) {
  Unwritten("BuildMapPanels");
}
