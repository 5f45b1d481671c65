#pragma once
#include "kit/ui_manager.h"

// Adds the screens of the camp. The camp itself, with its buildings, is built by BuildCamp.
void BuildCampPanels(UIManager& panels);
