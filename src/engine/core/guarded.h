#pragma once
#include <string_view>

// Writes the exception that is being handled to the log. `where` follows its text.
void LogFailure(std::string_view className, std::string_view where = "");

// Calls game code and logs an exception instead of passing it on. Returns false if it threw.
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
