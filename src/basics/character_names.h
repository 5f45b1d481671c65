/*
 * Maps enum values to Chinese texts; values without a name get a fallback.
 */
#pragma once
#include "basics/character_types.h"

// Display names.
const char* ClassDisplayName(CharacterClass characterClass, const char* none = "无职业");
const char* RecoveryStateDisplayName(CharacterRecoveryState state);
const char* CataclysmDisplayName(CataclysmType type);  // "普通" for none
