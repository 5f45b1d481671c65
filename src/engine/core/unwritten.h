#pragma once
#include <stdexcept>
#include <string>

// The body of an operation that is declared but not built yet: a call fails loudly.
[[noreturn]] inline void Unwritten(const char* operation) {
  throw std::logic_error(std::string("not built yet: ") + operation);
}
