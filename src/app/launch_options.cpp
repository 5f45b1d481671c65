/*
 * Turns the command line into LaunchOptions, reading from left to right and stopping at the first
 * mistake. On failure the caller gets no options, only a reason to show.
 */
#include "app/launch_options.h"

#include <cstdio>

const char* LaunchOptions::HelpText() {
  return "Dunrevel\n"
         "  --data DIR     keep saves and settings in DIR\n"
         "  --size WxH     size of the window, for example 540x960\n"
         "  --developer    a developer's build: extra keys and panels\n"
         "  --help         this text\n";
}

std::optional<LaunchOptions> LaunchOptions::Parse(const std::vector<std::string>& arguments,
                                                  std::string& reason) {
  LaunchOptions options;
  for (size_t i = 0; i < arguments.size(); ++i) {
    const std::string& argument = arguments[i];
    if (argument == "--help") {
      // Parsing goes on after this, so a later unknown option still fails.
      options.help = true;
    } else if (argument == "--developer") {
      options.developer = true;
    } else if (argument == "--data" || argument == "--size") {
      if (i + 1 == arguments.size()) {
        reason = argument + " needs a value";
        return {};
      }
      // Steps over the value so that it isn't read as an option: in "--data --help", "--help" is
      // the folder.
      const std::string& value = arguments[++i];
      if (argument == "--data") {
        options.dataFolder = value;
      } else if (std::sscanf(value.c_str(), "%dx%d", &options.width, &options.height) != 2 ||
                 options.width < 100 || options.height < 100) {
        // "540" fails because only one number is read, "540x90" because each side must be at least
        // 100.
        reason = "--size is written like 540x960";
        return {};
      }
    } else {
      reason = "unknown option " + argument;
      return {};
    }
  }
  return options;
}
