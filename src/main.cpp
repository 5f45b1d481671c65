#include <SDL_main.h>  // on a phone SDL starts the game: the header renames main for it
#include <locale.h>

#include <cstdio>
#include <future>

#include "app/bootstrap.h"
#include "app/game.h"
#include "app/launch_options.h"
#include "app/main_loop.h"
#include "engine/audio/mixer.h"
#include "engine/core/app.h"
#include "engine/data/files.h"
#include "engine/draw/screen.h"

int main(int count, char* arguments[]) {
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
  const auto content = std::async(std::launch::async, [] {  // while the window opens
    // Meanwhile SDL switches the process to the player's locale, where "0.5" may read as 0.
    uselocale(newlocale(LC_ALL_MASK, "C", nullptr));
    LoadContent();
  });
  auto screen =
      Screen::Open({.size = {options->width, options->height}, .live = true, .icon = "ui/app-icon"});
  if (!screen) return 1;

  Mixer::Open();
  App::Paused.Always([](bool paused) { Mixer::SetPaused(paused); });

  Game game(options->dataFolder);
  MainLoop loop(game.GetScene(), *screen);
  while (loop.RunFrame()) continue;
  App::Quitting.Raise();
  Mixer::Close();
  return 0;
}
