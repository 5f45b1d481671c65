#pragma once

class MapController;
struct MapSettings;
class SceneObject;

// Takes the figures of the game's content, and the interface's colours.
void FillMapSettings(MapSettings& settings);

// Builds the map's camera, background, node and edge roots and party token. mapRoot must be inactive; it is
// activated when the first map is entered.
MapController& BuildMapScene(SceneObject& mapRoot);
