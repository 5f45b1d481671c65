#pragma once
#include "characters/character_definitions.h"
#include "economy/economy_definitions.h"
#include "engine/data/definitions.h"
#include "engine/data/files.h"
#include "items/item_definitions.h"
#include "shell/shell_definitions.h"
#include "skills/skill_definitions.h"

// The game's own definitions, loaded at the first call; answers what was wrong with them.
inline const std::vector<std::string>& LoadContent() {
  static const std::vector<std::string> complaints = [] {
    RegisterShellDefinitions();
    RegisterCharacterDefinitions();
    RegisterSkillDefinitions();
    RegisterItemDefinitions();
    RegisterEconomyDefinitions();
    return Definitions::Load(Files::Asset("definitions"));
  }();
  return complaints;
}
