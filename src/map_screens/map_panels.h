#pragma once

class MapController;
class SceneObject;

// All panels around the map: destinations, actions, time, enemies, loot.
void BuildMapPanels(SceneObject& baseLayerRoot, SceneObject& popupLayerRoot, MapController& map);
