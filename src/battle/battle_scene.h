#pragma once
#include "engine/core/vec.h"
#include "kit/ui_manager.h"

class BattleManager;
class SceneObject;

// The field lies far from the map in world space, because both may be active at once.
inline constexpr Vec2 BattleFieldPlace{1000, 0};

void RegisterBattleDefinitions();

// The manager, which stays active in every mode, and the pools.
BattleManager& BuildBattleManager(SceneObject& managers);
// What is seen of a battle while its root is active: camera and background. Gives the manager its grid.
void BuildBattleScene(SceneObject& battleRoot, BattleManager& manager);
void BuildBattlePanels(UIManager& panels);
