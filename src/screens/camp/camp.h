#pragma once
#include "engine/core/object.h"

// The camp itself, with its buildings, behind the main menu.
SceneObject& BuildCamp(SceneObject& root);
