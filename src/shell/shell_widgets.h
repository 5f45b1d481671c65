#pragma once
#include "kit/ui_manager.h"

class SceneObject;

// The bar with the player's money, in the base layer; the messages, above all panels; the pool of rising
// gains.
void BuildShellWidgets(UIManager& panels);
