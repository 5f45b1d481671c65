/*
 * Turns each message into a single line and sends it to the innermost Capture or, without one, to
 * SDL. One lock covers the capture pointer, the captured list and the error count while writing.
 * LogFailure feeds exceptions into the same path.
 */
#include "engine/core/log.h"

#include <SDL_log.h>
#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <mutex>
#include <utility>

#include "engine/core/guarded.h"

namespace Log {
namespace {
// The innermost live capture; the others follow through outer_.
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
  // Captured errors returned above, so they don't count.
  if (level == Level::Error) ++errors;
  // Indexed by Level, so the order must match the enum.
  static constexpr SDL_LogPriority Priorities[] = {SDL_LOG_PRIORITY_INFO, SDL_LOG_PRIORITY_WARN,
                                                   SDL_LOG_PRIORITY_ERROR};
  // Passed as an argument, because a percent sign in the text would otherwise be read as a format.
  SDL_LogMessage(SDL_LOG_CATEGORY_APPLICATION, Priorities[int(level)], "%s", line.c_str());
}

std::string NameOf(const std::type_info& type) {
  // The demangled name is allocated with malloc, hence std::free. It is null on failure, and the
  // raw name is used.
  std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                              std::free);
  std::string full = name ? name.get() : type.name();
  // Searching back from the first '<' skips template arguments: "ui::List<game::Item>" becomes
  // "List<game::Item>".
  size_t colon = full.rfind("::", full.find('<'));
  return colon == std::string::npos ? full : full.substr(colon + 2);
}

Capture::Capture() {
  std::lock_guard guard(lock);
  outer_ = std::exchange(capture, this);
}
Capture::~Capture() {
  std::lock_guard guard(lock);
  // Captures must end in the reverse order of their creation, or this would restore the wrong one.
  capture = outer_;
}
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

int ErrorCount() {
  std::lock_guard guard(lock);
  return errors;
}

}  // namespace Log

void LogFailure(std::string_view className, std::string_view where) {
  try {
    // Rethrows the exception being handled to learn its type; outside a handler this would
    // terminate the program.
    throw;
  } catch (const std::exception& failure) {
    Log::Error(className, "{}{}", failure.what(), where);
  } catch (...) {
    Log::Error(className, "unknown failure{}", where);
  }
}
