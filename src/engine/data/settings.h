#pragma once
#include "engine/core/log.h"
#include "engine/data/definitions.h"

// The definition of that name, which the game needs. If the content lacks it, that is logged and the class's
// defaults apply. Tests may run without any content.
template <class T>
const T& Settings(std::string_view name) {
  static const T defaults;
  if (const T* found = Definitions::Find<T>(name)) return *found;
  if (!Definitions::All<Definition>().empty())
    Log::Error("Definitions", "{} is missing from the content.", name);
  return defaults;
}
