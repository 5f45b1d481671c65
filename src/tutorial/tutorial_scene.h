#pragma once

class SceneObject;
class UIManager;

void RegisterTutorialDefinitions();
// Adds the manager, the overlay and the map hint.
void BuildTutorial(SceneObject& managers, UIManager& panels);
