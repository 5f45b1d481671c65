#pragma once
#include <string_view>

// Writes the exception that is being handled to the log.
void LogFailure(std::string_view className);

// Calls game code and turns an exception into a log line. Says whether it went well.
template <class Work>
bool Guarded(std::string_view className, Work&& work) {
  try {
    work();
    return true;
  } catch (...) {
    LogFailure(className);
    return false;
  }
}
