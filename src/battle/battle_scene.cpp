/*
 * Registers the battle's settings type and builds its objects in two parts: the manager with the
 * pools, then the field with camera and background. The manager comes first, because
 * BuildBattleScene makes the new field the origin of that manager's grid.
 */
#include "battle/battle_scene.h"

#include "battle/battle_manager.h"
#include "battle/show/battle_objects.h"
#include "battle/show/battle_order.h"
#include "battle/show/battle_show.h"
#include "engine/data/settings.h"
#include "engine/draw/camera.h"
#include "engine/draw/sprite.h"
#include "items/consumable_data.h"

using BattleShow::PictureUnits;

void RegisterBattleDefinitions() { Definitions::Register<BattleSettings>(); }

BattleManager& BuildBattleManager(SceneObject& managers) {
  AddBattlePools();
  auto& manager = managers.AddChild("BattleManager").Add<BattleManager>();
  manager.settings = Settings<BattleSettings>("BattleSettings");
  // Has to follow the assignment of the settings, which would otherwise replace the ids added
  // here.
  for (const auto* item : Definitions::All<ConsumableItemData>())
    if (item->reloadsWeapons) manager.settings.allowedManaConsumableItemIds.push_back(item->itemID);
  return manager;
}

void BuildBattleScene(SceneObject& battleRoot, BattleManager& manager) {
  SceneObject& field = battleRoot.AddChild("BattleField", BattleFieldPlace);
  manager.grid.origin = field;
  auto& camera = field.AddChild("BattleCamera").Add<Camera>();
  camera.rank = 1;  // takes priority over the map's camera
  // The same 1080 as the picture's width below, divided by the same PictureUnits, so view and
  // background are equally wide in world units.
  camera.width = 1080 / PictureUnits;
  // The picture shows the grid's cells too.
  field.AddChild("Scene").Add<Sprite>({.picture = "scenes/scene-battle",
                                       .order = BattleOrder::Scene,
                                       .size = Vec2{1080, 2640} / PictureUnits});
}
