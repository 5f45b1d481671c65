#pragma once
#include <string>
#include <utility>

// Ends a Can… or Try… operation: `return Refuse(reason, "金币不足。");`
inline bool Refuse(std::string& reason, std::string text) {
  reason = std::move(text);
  return false;
}
