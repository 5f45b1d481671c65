#pragma once
#include "engine/data/definitions.h"
#include "engine/data/files.h"
#include "shell/bootstrap.h"

// The game's own definitions, loaded at the first call; answers what was wrong with them.
inline const std::vector<std::string>& LoadContent() {
  static const std::vector<std::string> complaints = [] {
    RegisterDefinitionClasses();
    return Definitions::Load(Files::Asset("definitions"));
  }();
  return complaints;
}
