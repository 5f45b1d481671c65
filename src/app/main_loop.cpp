#include "app/main_loop.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/anim/motion.h"
#include "engine/core/app.h"
#include "engine/core/scene.h"
#include "engine/draw/screen.h"

bool MainLoop::RunFrame() {
  // After the process was suspended, the game continues instead of jumping ahead.
  constexpr float LongestFrameSeconds = 0.1f;
  using SteadyClock = std::chrono::steady_clock;

  if (pacer_.Resting()) screen_.WaitForEvent(FramePacer::RestingFrameSeconds);
  // Sleep before reading events, so that the frame gets the newest input.
  std::this_thread::sleep_until(pacer_.NextDeadline(SteadyClock::now(), App::TargetFrameRate()));
  if (!screen_.PumpEvents()) return false;
  const auto now = SteadyClock::now();
  // Motions wait for a held frame, or a screen would miss the beginning of its slide.
  const float seconds = std::chrono::duration<float>(now - lastFrame_).count();
  scene_.Step(screen_.LastFrame().held ? 0 : std::min(seconds, LongestFrameSeconds));
  lastFrame_ = now;
  screen_.Draw(scene_);
  screen_.Present();
  // A motion that is new or pausing shows nothing yet, but would skip its beginning in a resting frame.
  const Screen::Statistics frame = screen_.LastFrame();
  pacer_.NoteFrame(frame.resting && Motions::RunningCount() == 0, frame.input);
  return true;
}
