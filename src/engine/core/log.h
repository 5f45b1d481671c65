#pragma once
#include <fmt/format.h>

#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

// One line a message, beginning with the class in square brackets: Log::Warning("AudioManager", "…").
namespace Log {

enum class Level { Info, Warning, Error };

void Write(Level level, std::string_view className, std::string_view message);
// The demangled class name.
std::string NameOf(const std::type_info& type);

template <class... Args>
void Info(std::string_view className, fmt::format_string<Args...> text, Args&&... args) {
  Write(Level::Info, className, fmt::format(text, std::forward<Args>(args)...));
}
template <class... Args>
void Warning(std::string_view className, fmt::format_string<Args...> text, Args&&... args) {
  Write(Level::Warning, className, fmt::format(text, std::forward<Args>(args)...));
}
template <class... Args>
void Error(std::string_view className, fmt::format_string<Args...> text, Args&&... args) {
  Write(Level::Error, className, fmt::format(text, std::forward<Args>(args)...));
}

// Redirects log lines to its list while it exists. For tests; captures nest.
class Capture {
 public:
  Capture();
  ~Capture();
  Capture(const Capture&) = delete;
  Capture& operator=(const Capture&) = delete;

  struct Line {
    Level level;
    std::string text;  // "[Class] message"
  };
  const std::vector<Line>& Lines() const { return lines_; }
  bool Contains(std::string_view part) const;
  int Count(Level level) const;

 private:
  friend void Write(Level, std::string_view, std::string_view);
  std::vector<Line> lines_;
  Capture* outer_;
};

// Error lines so far in this run: the journey player fails on them.
int ErrorCount();

}  // namespace Log
