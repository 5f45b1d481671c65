#include "engine/core/name.h"

#include <unordered_set>

#include "engine/core/text.h"

const std::string* Name::Intern(std::string_view text) {
  struct Hash {
    using is_transparent = void;
    size_t operator()(std::string_view value) const { return std::hash<std::string_view>()(value); }
  };
  static std::unordered_set<std::string, Hash, std::equal_to<>> names;
  if (auto known = names.find(text); known != names.end()) return &*known;
  return ::IsBlank(text) ? nullptr : &*names.emplace(text).first;
}

const std::string& Name::Empty() {
  static const std::string empty;
  return empty;
}
