#pragma once
#include <string>

#include "driver/scene_driver.h"

namespace TutorialSteps {

// Waits until the tutorial's frame lies on `what`, then taps the frame's middle `taps` times.
bool Follow(SceneDriver& driver, const std::string& what, int taps, std::string& reason);

}  // namespace TutorialSteps
