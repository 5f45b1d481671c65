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

namespace Pointer {
void RememberClick(SceneObject& clicked);
// Whether the press in progress, or just released, began as a second tap.
bool SecondTapInProgress();
}  // namespace Pointer
