#include <algorithm>
#include <chrono>
#include <cstdio>
#include <thread>

#include "app/game.h"
#include "app/launch_options.h"
#include "engine/audio/sound_source.h"
#include "engine/core/app.h"
#include "engine/core/frame_pacer.h"
#include "engine/data/files.h"
#include "engine/draw/screen.h"

namespace {

// After the process was suspended, the game continues instead of jumping ahead.
constexpr float LongestFrameSeconds = 0.1f;

void RunUntilQuit(Game& game, Screen& screen) {
  using SteadyClock = std::chrono::steady_clock;
  auto last = SteadyClock::now();
  FramePacer pacer(last);
  for (;;) {
    if (pacer.Resting()) screen.WaitForEvent(FramePacer::RestingFrameSeconds);
    // Sleep before reading events, so that the frame gets the newest input.
    std::this_thread::sleep_until(pacer.NextDeadline(SteadyClock::now(), App::TargetFrameRate()));
    if (!screen.PumpEvents()) return;
    const auto now = SteadyClock::now();
    game.Step(std::min(std::chrono::duration<float>(now - last).count(), LongestFrameSeconds));
    last = now;
    screen.Draw(game.GetScene());
    screen.Present();
    pacer.NoteFrame(screen.LastFrame().resting);
  }
}

}  // namespace

int main(int count, char** arguments) {
  App::SetMainThread();
  std::string reason;
  auto options = LaunchOptions::Parse({arguments + 1, arguments + count}, reason);
  if (!options || options->help) {
    if (!options) std::fprintf(stderr, "%s\n", reason.c_str());
    std::fputs(LaunchOptions::HelpText(), options ? stdout : stderr);
    return options ? 0 : 2;
  }
  Files::SetDataFolder(options->dataFolder);
  const Files::DataFolderLock lock;
  if (lock.HeldByAnother()) {
    std::fprintf(stderr, "Dunrevel is already running with the saves in %s.\n", Files::DataFolder().c_str());
    return 1;
  }
  App::SetDeveloperBuild(options->developer);
  auto screen =
      Screen::Open({.size = {options->width, options->height}, .live = true, .icon = "ui/app-icon"});
  if (!screen) return 1;

  AudioDevice::Open();
  App::Paused.Always([](bool paused) { AudioDevice::SetPaused(paused); });

  Game game(options->dataFolder);
  RunUntilQuit(game, *screen);
  App::Quitting.Raise();
  AudioDevice::Close();
  return 0;
}
