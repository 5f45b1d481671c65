#pragma once
#include "basics/character_types.h"
#include "items/equip_item_runtime.h"

// How a player judges people and gear: by what the screens tell him.

float Strength(const CharacterRuntime& hero);
// Above 1 when the party should win.
float Odds(const CharacterList& party, const CharacterList& enemies);
float Health(const CharacterList& party);  // share of the whole team's; the fallen have none
float AverageLevel(const CharacterList& party);

EquipItemPtr WornInPlaceOf(const CharacterRuntime& hero, const EquipItemRuntime& piece);  // or null
bool IsBetter(CharacterRuntime& hero, const EquipItemPtr& piece);                         // than what is worn
bool PutOnIfBetter(CharacterRuntime& hero, const EquipItemPtr& piece);
