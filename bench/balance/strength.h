#pragma once
#include "basics/character_types.h"
#include "items/equipment/equip_item_runtime.h"

// Estimates of hero and gear strength from the figures that a player can see.

float Strength(const CharacterRuntime& hero);
float Health(const CharacterList& party);  // share of the team's maximum; dead members count as 0
float AverageLevel(const CharacterList& party);

EquipItemPtr WornInPlaceOf(const CharacterRuntime& hero, const EquipItemRuntime& piece);  // or null
bool IsBetter(CharacterRuntime& hero, const EquipItemPtr& piece);                         // than what is worn
bool PutOnIfBetter(CharacterRuntime& hero, const EquipItemPtr& piece);
