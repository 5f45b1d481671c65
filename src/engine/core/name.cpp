/*
 * Stores each distinct text once, at an address that growth of the set doesn't move, so equal
 * names share one pointer.
 */
#include "engine/core/name.h"

#include <unordered_set>

#include "engine/core/text.h"

const std::string* Name::Intern(std::string_view text) {
  static std::unordered_set<std::string, TextHash, std::equal_to<>> names;
  if (auto known = names.find(text); known != names.end()) return &*known;
  return ::IsBlank(text) ? nullptr : &*names.emplace(text).first;
}

const std::string& Name::Empty() {
  static const std::string empty;
  return empty;
}
