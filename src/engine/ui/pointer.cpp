#include "engine/ui/pointer.h"

void StepPointer(Scene&) {}
void StepWorldTaps(Scene&) {}
