#pragma once
#include "engine/ui/pointer.h"

// What the parts of the pointer ask of each other.

namespace Keys {
void Step();
void Reset();
}  // namespace Keys

namespace WorldTaps {
void Reset();
}
