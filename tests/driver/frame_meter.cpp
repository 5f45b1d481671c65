/*
 * Measures the frames of a journey and keeps the worst of each figure with the step in which it
 * occurred. Measure wraps one frame: it runs the game's step, paints the current scene on a screen
 * without a window and reads that screen's statistics. Print writes the results in columns parted
 * by tabs. The caller keeps `place` up to date, since each figure is filed under it.
 */
#include "driver/frame_meter.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/core/app.h"
#include "engine/core/scene.h"

void FrameMeter::Measure(const std::function<void()>& step) {
  if (!screen_)
    screen_ = Screen::Open({.size = App::ScreenSize(), .window = false, .live = true, .rendered = false});
  const auto start = std::chrono::steady_clock::now();
  step();
  const std::chrono::duration<double> stepped = std::chrono::steady_clock::now() - start;
  screen_->Draw(*Scene::Current());

  const Screen::Statistics frame = screen_->LastFrame();
  // Of the drawing, only the painting time counts, not the whole call to Draw.
  const double took = (stepped.count() + frame.paintSeconds) * 1000;
  const auto keep = [this](Worst& worst, double value) {
    // Only a greater value replaces the old one, so the first place to reach the worst is the one
    // named.
    if (value > worst.value) worst = {value, place};
  };
  // The very first frame is left out of the times, though its other figures count.
  if (frames_++ > 0) slowestByPlace_[place] = std::max(slowestByPlace_[place], took);
  keep(screensFilled_, screen_->ScreensFilled());
  keep(textureMegabytes_, double(frame.textureBytes) / (1 << 20));
  // Counts held frames in a row and starts over after any other, so the figure kept is the longest
  // run.
  heldRun_ = frame.held ? heldRun_ + 1 : 0;
  keep(heldFrames_, heldRun_);
  // A total rather than a maximum: each unready frame raises it by one, so its place is that of
  // the latest.
  if (frame.unready) keep(unreadyFrames_, unreadyFrames_.value + 1);
  // Other threads get the time that they would have in a real frame.
  if (frame.loading) std::this_thread::sleep_until(start + std::chrono::microseconds(16667));
}

void FrameMeter::Print() const {
  const auto row = [](const char* what, const Worst& worst) {
    fmt::print("measured\t{}\t{:.2f}\t{}\n", what, worst.value, worst.place);
  };
  for (const auto& [step, milliseconds] : slowestByPlace_) row("slowest", {milliseconds, step});
  row("filled", screensFilled_);
  row("textures", textureMegabytes_);
  row("held", heldFrames_);
  row("unready", unreadyFrames_);
  row("frames", {double(frames_)});
  std::fflush(stdout);
}
