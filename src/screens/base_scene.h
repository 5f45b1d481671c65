#pragma once
#include "engine/core/object.h"
#include "kit/ui_manager.h"

// The base: its buildings, and the screens for the team and for recruiting.
void BuildBaseManagers(SceneObject& managers);
void BuildBasePanels(UIManager& panels);
