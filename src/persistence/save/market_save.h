#pragma once
#include "persistence/save/save_restorer.h"

// The collection and the black market in a save. A scene without their managers keeps the loaded records.
void CaptureCollections(GameSaveData& data);
void ApplyCollections(const GameSaveData& data, const SaveRestorer& restorer);
void CaptureBlackMarket(GameSaveData& data);
void ApplyBlackMarket(const GameSaveData& data, const SaveRestorer& restorer);
