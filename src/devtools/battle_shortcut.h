#pragma once

class SceneObject;

// A button in the camp that leads straight into a fight with as many enemies as the party has members.
void BuildBattleShortcut(SceneObject& camp);
