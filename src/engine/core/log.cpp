#include "engine/core/log.h"

#include <cstdio>
#include <mutex>

#include "engine/core/event.h"

namespace Log {
namespace {
Capture* capture = nullptr;
int errors = 0;
std::mutex lock;  // other threads may log too
}  // namespace

void Write(Level level, std::string_view className, std::string_view message) {
  std::string line = fmt::format("[{}] {}", className, message);
  for (char& c : line)
    if (c == '\n' || c == '\r') c = ' ';
  std::lock_guard guard(lock);
  if (capture) {
    capture->lines_.push_back({level, std::move(line)});
    return;
  }
  if (level == Level::Error) ++errors;
  static constexpr const char* marks[] = {"", "warning: ", "error: "};
  std::fprintf(stderr, "%s%s\n", marks[int(level)], line.c_str());
}

Capture::Capture() : outer_(capture) { capture = this; }
Capture::~Capture() { capture = outer_; }
bool Capture::Contains(std::string_view part) const {
  for (const Line& line : lines_)
    if (line.text.find(part) != std::string::npos) return true;
  return false;
}
int Capture::Count(Level level) const {
  int count = 0;
  for (const Line& line : lines_) count += line.level == level;
  return count;
}

int ErrorCount() { return errors; }

}  // namespace Log

void LogListenerFailure(const char* what) { Log::Error("Event", "{}", what); }
