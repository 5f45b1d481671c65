#include "items/item_database.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

Color RarityConfig::GetColor(Rarity rarity) const { Unwritten("RarityConfig::GetColor"); }
bool ItemUnlockUtility::IsUnlocked(const ItemData* item) { Unwritten("ItemUnlockUtility::IsUnlocked"); }
