#include "map/map_scene.h"

#include "engine/core/unwritten.h"
#include "map/map_controller.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

MapController& BuildMapScene(SceneObject& mapRoot) { Unwritten("BuildMapScene"); }
