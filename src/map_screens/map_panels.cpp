#include "map_screens/map_panels.h"

#include "map/map_controller.h"
#include "map_screens/map_countdown_panel.h"
#include "map_screens/map_desc_panel.h"
#include "map_screens/map_enemy_preview_panel.h"
#include "map_screens/map_node_action_panel.h"
#include "map_screens/map_node_search_loot_panel.h"
#include "map_screens/maps_panel.h"

void BuildMapPanels(SceneObject& baseLayerRoot, SceneObject& popupLayerRoot, MapController& map) {
  AddRect(baseLayerRoot, "MapNodeActionPanel", RectTransform::Fill())
      .Add<MapNodeActionPanel>()
      .BindMapController(&map);
  AddPanel<MapNodeSearchLootPanel>(baseLayerRoot, "MapNodeSearchLootPanel");
  AddPanel<MapsPanel>(baseLayerRoot, "MapsPanel");
  auto& preview = AddPanel<MapEnemyPreviewPanel>(baseLayerRoot, "MapEnemyPreviewPanel");
  auto& description =
      AddPanel<MapDescPanel>(popupLayerRoot, "MapDescPanel", RectTransform::Centered(1048, 792));
  description.layer = UILayer::Popup;
  description.map = map;
  AddMapCountdownPanel(map.Object()).GiveWayTo(preview);
}
