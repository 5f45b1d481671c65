#pragma once
#include "engine/core/object.h"

// The camp behind the main menu, with its buildings.
SceneObject& BuildCamp(SceneObject& root);
