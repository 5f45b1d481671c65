#pragma once
#include "kit/ui_manager.h"

class MapController;
class SceneObject;

// Builds the map's panels: destinations, actions, countdown, enemy preview and loot.
void BuildMapPanels(UIManager& panels, MapController& map);
