#pragma once

class MapController;
class SceneObject;

// Builds the map's camera, background, node and edge roots and party token. mapRoot must be inactive; it is
// activated when the first map is entered.
MapController& BuildMapScene(SceneObject& mapRoot);
