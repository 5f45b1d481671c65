#pragma once
#include "kit/ui_manager.h"

class MapController;
class SceneObject;

// All panels around the map: destinations, actions, time, enemies, loot.
void BuildMapPanels(UIManager& panels, MapController& map);
