#pragma once
#include "persistence/save/save_restorer.h"

// The player's items in a save: marks, bags, the warehouse and its bought pages.
void CaptureInventory(GameSaveData& data);
// Items that no longer fit their grid go to the warehouse.
void ApplyInventory(const GameSaveData& data, const SaveRestorer& restorer);
