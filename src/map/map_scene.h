#pragma once

class MapController;
struct MapSettings;
class SceneObject;

// Sets what differs from the defaults, and the references to the game's content.
void FillMapSettings(MapSettings& settings);

// Builds the map's camera, background, node and edge roots and party token. mapRoot must be inactive; it is
// activated when the first map is entered.
MapController& BuildMapScene(SceneObject& mapRoot);
