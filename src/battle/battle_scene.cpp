#include "battle/battle_scene.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

BattleManager& BuildBattleManager(SceneObject& managers) { Unwritten("BuildBattleManager"); }
void BuildBattleScene(SceneObject& battleRoot, BattleManager& manager) { Unwritten("BuildBattleScene"); }
void BuildBattlePanels(SceneObject& baseLayerRoot, SceneObject& popupLayerRoot,
                       SceneObject& overlayLayerRoot) {
  Unwritten("BuildBattlePanels");
}
