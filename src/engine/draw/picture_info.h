#pragma once
#include "engine/core/vec.h"
#include "engine/data/fields.h"

// The size of a picture in its own units, read from the file header; 64 × 64 for one
// that is missing (which is logged once, by name). In the world 100 units of a picture are one unit.
Vec2 PictureSize(const Picture& picture);
