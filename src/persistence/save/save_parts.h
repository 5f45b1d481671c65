#pragma once
#include <span>

#include "persistence/save/save_restorer.h"

// One manager's share of the save. It captures into an empty record.
struct SavePart {
  void (*capture)(GameSaveData& data);  // may be missing
  void (*apply)(const GameSaveData& data, const SaveRestorer& restorer);
};
std::span<const SavePart> SaveParts();  // in the order in which they are applied

// Saving and loading fail while a required manager is missing.
bool HasRequiredManagers();
