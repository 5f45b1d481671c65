#pragma once
#include "engine/core/frame_pacer.h"

class Scene;
class Screen;

// Runs the scene in real time: at the target frame rate while something moves, otherwise for input and
// timers.
class MainLoop {
 public:
  MainLoop(Scene& scene, Screen& screen) : scene_(scene), screen_(screen) {}

  // Sleeps until the frame is due. False once the player has quit.
  bool RunFrame();
  bool Resting() const { return pacer_.Resting(); }

 private:
  Scene& scene_;
  Screen& screen_;
  FramePacer::TimePoint lastFrame_ = std::chrono::steady_clock::now();
  FramePacer pacer_{lastFrame_};
};
