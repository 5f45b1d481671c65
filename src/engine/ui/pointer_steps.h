#pragma once
#include "engine/ui/pointer.h"

// Internal: shared by the pointer, key and world-tap sources.

namespace Keys {
void Step();
void Reset();
}  // namespace Keys

namespace WorldTaps {
void Reset();
}
