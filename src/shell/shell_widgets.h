#pragma once
#include "kit/ui_manager.h"

class SceneObject;

// Adds the currency bar, the notification panel and the pool of floating gain texts.
void BuildShellWidgets(UIManager& panels);
