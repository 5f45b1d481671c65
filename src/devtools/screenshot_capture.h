#pragma once
#include "engine/core/object.h"

// F12 saves the frame on the screen as a PNG in the data folder. Present in every build.
class ScreenshotCapture : public Component {
 public:
  static void Capture();

 private:
  void OnUpdate() override;
};
