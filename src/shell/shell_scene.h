#pragma once
#include "kit/ui_manager.h"

class BattleModeController;
class SceneObject;

// Adds the currency bar, the notification panel and the pool of floating gain texts.
void BuildShellWidgets(UIManager& panels);
BattleModeController& BuildModes(SceneObject& managers);
// Adds the main menu, the settings and the red dots.
void BuildShell(SceneObject& managers, UIManager& panels);
