#pragma once
#include <optional>
#include <string>
#include <vector>

// Command-line options.
struct LaunchOptions {
  std::string dataFolder;  // empty: the user's default folder
  bool help = false;
  bool developer = false;
  int width = 540, height = 960;  // of the window on a desktop

  static const char* HelpText();
  // Returns nothing and fills `reason` when an option is unknown or lacks its value.
  static std::optional<LaunchOptions> Parse(const std::vector<std::string>& arguments, std::string& reason);
};
