#include <chrono>
#include <cstdio>
#include <thread>

#include "app/game.h"
#include "app/launch_options.h"
#include "engine/audio/sound_source.h"
#include "engine/core/app.h"
#include "engine/draw/screen.h"

int main(int count, char** arguments) {
  std::string reason;
  auto options = LaunchOptions::Parse({arguments + 1, arguments + count}, reason);
  if (!options || options->help) {
    if (!options) std::fprintf(stderr, "%s\n", reason.c_str());
    std::fputs(LaunchOptions::HelpText(), options ? stdout : stderr);
    return options ? 0 : 2;
  }
  App::SetDeveloperBuild(options->developer);
  auto screen = Screen::Open({.size = {options->width, options->height}});
  if (!screen) return 1;

  AudioDevice::Open();
  App::Paused.Always([](bool paused) { AudioDevice::SetPaused(paused); });

  Game game(options->dataFolder);
  using Clock = std::chrono::steady_clock;
  auto last = Clock::now();
  while (screen->PumpEvents() && !App::QuitRequested()) {
    auto frame = std::chrono::duration<double>(1.0 / App::TargetFrameRate());
    std::this_thread::sleep_until(last + std::chrono::duration_cast<Clock::duration>(frame));
    auto now = Clock::now();
    // After a pause of the whole process the game goes on where it was.
    float seconds = std::min(std::chrono::duration<float>(now - last).count(), 0.1f);
    last = now;
    game.Step(seconds);
    screen->Draw(game.GetScene());
    screen->Present();
  }
  App::Quitting.Raise();
  AudioDevice::Close();
  return 0;
}
