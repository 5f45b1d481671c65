#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/draw/screen.h"

// Paints every frame of a journey as the game's window would, without rendering it, and keeps the worst
// figures. `bench/run` prints them beside their targets.
class FrameMeter {
 public:
  void Measure(const std::function<void()>& step);
  void Print() const;

  std::string place;  // the journey's current step

 private:
  struct Worst {
    double value = 0;
    std::string place;
  };

  std::unique_ptr<Screen> screen_;
  std::map<std::string, double> slowestByPlace_;  // milliseconds
  Worst screensFilled_, textureMegabytes_, heldFrames_, unreadyFrames_;
  int frames_ = 0, heldRun_ = 0;
};
