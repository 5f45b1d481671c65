#pragma once
#include <optional>
#include <string>
#include <vector>

// What the player may say on the command line.
struct LaunchOptions {
  std::string dataFolder;  // empty: the user's own
  bool help = false;
  bool developer = false;
  int width = 540, height = 960;  // of the window on a desktop

  static const char* HelpText();
  // Nothing, with the reason, when an option is unknown or lacks its value.
  static std::optional<LaunchOptions> Parse(const std::vector<std::string>& arguments, std::string& reason);
};
