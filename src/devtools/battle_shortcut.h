#pragma once

class SceneObject;

// A camp button that starts a battle against as many random enemies as the party has members.
void BuildBattleShortcut(SceneObject& camp);
