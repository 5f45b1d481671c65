#include "engine/ui/pointer_steps.h"

// Taps on the world wait for the camera.
void StepWorldTaps(Scene&) {}
void WorldTaps::Reset() {}
