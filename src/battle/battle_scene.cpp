#include "battle/battle_scene.h"

#include "battle/battle_manager.h"
#include "battle/show/battle_objects.h"
#include "battle/show/battle_order.h"
#include "battle/show/battle_show.h"
#include "engine/draw/camera.h"
#include "engine/draw/sprite.h"

namespace {

using BattleShow::PictureUnits;
constexpr float SeenWidth = 1080 / PictureUnits;

void BuildSlab(SceneObject& field, Vec2 place, bool isPlayers) {
  constexpr float Scale = 1.5f * 100 / PictureUnits;  // a picture's own units are 100 a world unit
  SceneObject& slab = field.AddChild("Slab", place);
  slab.SetLocalScale(Scale);
  slab.Add<Sprite>({.picture = "ui/slab",
                    .tint = Color::Hex(isPlayers ? 0x6f8f8d : 0x95695c, 0.42f),
                    .order = BattleOrder::Slabs,
                    .size = Vec2{166.8f, 166.8f} / PictureUnits / Scale,
                    .border = {20, 20, 20, 20}});
}

}  // namespace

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
  camera.width = SeenWidth;
  field.AddChild("Scene").Add<Sprite>({.picture = "scenes/scene-battle",
                                       .order = BattleOrder::Scene,
                                       .size = Vec2{1080, 2400} / PictureUnits});

  const BattleBounds cells = manager.grid.GetVisualBounds();
  for (int row = cells.minRow; row <= cells.maxRow; ++row)
    for (int column = cells.minColumn; column <= cells.maxColumn; ++column)
      BuildSlab(field, field.ToLocal(manager.GetWorldPositionForGridPosition({column, row})),
                2 * column < cells.minColumn + cells.maxColumn);
}
