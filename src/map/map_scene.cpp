/*
 * Assembles the object tree of the map scene and connects it to a MapController. BuildMapScene
 * creates the camera and the controller, fills the settings and hands the view, walk and pan parts
 * their roots, colours and sizes. Background, ways, places and party token all hang under one land
 * object, while the camera stands beside the controller. Sizes are mostly written in canvas units
 * and multiplied by Unit.
 */
#include "map/map_scene.h"

#include "engine/data/settings.h"
#include "engine/draw/preload_picture.h"
#include "kit/kit.h"
#include "map/map_controller.h"
#include "map/view/map_order.h"

namespace {

constexpr float Unit = 0.01f;  // world units per canvas unit
const std::vector<Picture> CloudLayers{"scenes/fog-edge", "scenes/fog-core", "scenes/fog-wisp"};

WorldText& AddTrapStatus(SceneObject& node) {
  SceneObject& plate = node.AddInactiveChild("TrapStatus", Vec2{0, -92} * Unit);
  // The scale lets the plate and its text use canvas units: 196 by 42 becomes 1.96 by 0.42 world
  // units. The offset above belongs to the parent's space and so is converted separately.
  plate.SetLocalScale(Unit);
  plate.Add<Sprite>({.tint = Color::Hex(0x14181b, 0.8f), .order = MapOrder::TrapStatus, .size = {196, 42}});
  return plate.Add<WorldText>(
      {.style = {.size = 28, .color = kit::colors::Text}, .order = MapOrder::TrapStatus + 1});
}

// Serves as the view's node template, so it must build a complete node under whatever parent it is
// given.
MapNodeView& AddNodeView(SceneObject& parent) {
  constexpr Vec2 NodeSize = Vec2{136, 136} * Unit;
  SceneObject& place = parent.AddChild("Node");
  auto& icon = place.Add<Sprite>({.order = MapOrder::Places, .size = NodeSize});
  place.Add<ClickArea>({.size = NodeSize});
  auto& view = place.Add<MapNodeView>();
  view.iconRenderer = icon;
  view.beastTrapStatusText = AddTrapStatus(place);
  view.look = {.normalNode = "nodes/node-normal",
               .hiddenNode = "nodes/node-hidden",
               .evacNode = "nodes/node-evac",
               .questNode = "nodes/node-quest",
               .eventNode = "nodes/node-event",
               .oreRoom = "nodes/node-room-ore",
               .buildingMaterialRoom = "nodes/node-room-material",
               .consumableRoom = "nodes/node-room-consumable",
               .armoryRoom = "nodes/node-room-armory",
               .groundBeastTrapNode = "nodes/node-trap-ground",
               .waterBeastTrapNode = "nodes/node-trap-water",
               .lockedColor = Color::Hex(0x9e9e9e),
               .reachableColor = Color::White};
  return view;
}

SceneObject& AddParty(SceneObject& land) {
  SceneObject& party = land.AddChild("Party");
  party.Add<Sprite>({.picture = "nodes/party-token",
                     .order = MapOrder::Party,
                     .size = Vec2{192, 192} * Unit,
                     .pivot = {0.5f, 22 / 192.0f}});  // feet slightly below the node's centre
  return party;
}

}  // namespace

void FillMapSettings(MapSettings& settings) {
  // Replaces the whole struct, so it must come before the lines below, which set fields that the
  // content doesn't supply.
  settings = Settings<MapSettings>("MapSettings");
  settings.endlessMode = Settings<EndlessModeSettings>("EndlessMode");
  settings.countdownNormalColor = kit::colors::Text;
  settings.countdownDangerColor = kit::colors::Bad;
}

MapController& BuildMapScene(SceneObject& mapRoot) {
  // CloudSize is in world units; dividing by Unit gives the width in canvas units.
  for (const Picture& layer : CloudLayers) PreloadPicture(layer, MapClouds::CloudSize.x / Unit);
  auto& camera = mapRoot.AddChild("MapCamera").Add<Camera>();
  camera.width = 1080 * Unit;

  // The component is added first and wired afterwards, which is why mapRoot has to stay inactive
  // until this function is done.
  auto& map = mapRoot.AddChild("MapController").Add<MapController>();
  FillMapSettings(map.settings);
  map.mapProfiles = Definitions::All<MapProfile>();
  map.fallbackActionRule = Definitions::Find<MapActionRuleSO>("Rule_Fallback");
  SceneObject& land = map.Object().AddChild("Land");
  map.view.backgroundRoot = land.AddChild("Background");
  map.view.cloudLayers = CloudLayers;
  map.view.lineRoot = land.AddChild("Ways");
  map.view.nodeRoot = land.AddChild("Places");
  map.view.nodeViewTemplate = AddNodeView;
  map.view.lineWidth = 14 * Unit;
  // The edge is 26 wide and the way 14, so a centred way leaves 6 canvas units of edge on either
  // side.
  map.view.lineEdgeWidth = 26 * Unit;
  map.view.lineLockedColor = Color::Hex(0x8b97a4);
  map.view.lineVisitedColor = kit::colors::Elsewhere;
  map.walk.teamToken = AddParty(land);

  // Every node can be dragged clear of the HUD; narrow maps don't pan sideways.
  map.pan.mapCamera = camera;
  // Panning the land takes ways, places and party along, since they are its children.
  map.pan.mapContentRoot = land;
  map.pan.mapBoundsPadding = 4.8f;
  map.pan.mapEdgeOutsideViewport = {3.5f, 0};
  map.pan.testHigh = 1;
  return map;
}
