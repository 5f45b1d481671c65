/*
 * Creates the map's screens on two UI layers and hands the controller to those that work with it.
 * Panels for moving about the map go on Base, while description, event, beast trap and quest log
 * go on Popup. The countdown is attached to the map's own object instead of a layer.
 */
#include "map_screens/map_panels.h"

#include "map/map_controller.h"
#include "map_screens/endless/endless_mode_panel.h"
#include "map_screens/formation/map_enemy_preview_panel.h"
#include "map_screens/loot/map_node_search_loot_panel.h"
#include "map_screens/map_beast_trap_panel.h"
#include "map_screens/map_countdown_panel.h"
#include "map_screens/map_desc_panel.h"
#include "map_screens/map_event_panel.h"
#include "map_screens/map_node_action_panel.h"
#include "map_screens/maps_panel.h"
#include "map_screens/quest_panel.h"

void BuildMapPanels(UIManager& panels, MapController& map) {
  AddRect(*panels.GetLayerRoot(UILayer::Base), "MapNodeActionPanel", RectTransform::Fill())
      .Add<MapNodeActionPanel>()
      .BindMapController(&map);
  AddPanel<EndlessModePanel>(panels, UILayer::Base).mapController = map;
  AddPanel<MapNodeSearchLootPanel>(panels, UILayer::Base);
  AddPanel<MapsPanel>(panels, UILayer::Base);
  AddPanel<MapEnemyPreviewPanel>(panels, UILayer::Base);
  auto& description = AddPanel<MapDescPanel>(panels, UILayer::Popup, RectTransform::Centered(1048, 792));
  description.map = map;
  AddPanel<MapEventPanel>(panels, UILayer::Popup);
  AddPanel<MapBeastTrapPanel>(panels, UILayer::Popup);
  // QuestPanel dereferences mapController as soon as it opens, so it has to be set before anything
  // can open the panel.
  AddPanel<QuestPanel>(panels, UILayer::Popup).mapController = map;
  AddMapCountdownPanel(map.Object());
}
