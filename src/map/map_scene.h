#pragma once

class MapController;
class SceneObject;

// What is seen of a land while its root is active: camera, background, places, ways, the party. The root is
// inactive when it comes, and stays so until the first map is entered.
MapController& BuildMapScene(SceneObject& mapRoot);
