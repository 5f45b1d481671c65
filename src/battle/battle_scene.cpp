#include "battle/battle_scene.h"

#include "battle/battle_manager.h"
#include "battle/show/battle_objects.h"
#include "battle/show/battle_order.h"
#include "battle/show/battle_show.h"
#include "engine/draw/camera.h"
#include "engine/draw/sprite.h"

using BattleShow::PictureUnits;

BattleManager& BuildBattleManager(SceneObject& managers) {
  AddBattlePools();
  auto& manager = managers.AddChild("BattleManager").Add<BattleManager>();
  manager.settings.allowedManaConsumableItemIds = {"Cons_011", "Cons_012", "Cons_013", "Cons_014",
                                                   "Cons_015"};
  return manager;
}

void BuildBattleScene(SceneObject& battleRoot, BattleManager& manager) {
  SceneObject& field = battleRoot.AddChild("BattleField", BattleFieldPlace);
  manager.grid.origin = field;
  auto& camera = field.AddChild("BattleCamera").Add<Camera>();
  camera.rank = 1;  // takes priority over the map's camera
  camera.width = 1080 / PictureUnits;
  // The picture shows the grid's cells too.
  field.AddChild("Scene").Add<Sprite>({.picture = "scenes/scene-battle",
                                       .order = BattleOrder::Scene,
                                       .size = Vec2{1080, 2640} / PictureUnits});
}
