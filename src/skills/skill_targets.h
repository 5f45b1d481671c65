#pragma once
#include "basics/character_types.h"
#include "battle/battle_types.h"

class CharacterBase;
class SkillContext;

// Lookups shared by skill modules and traits.

// The character's scene component and battle unit; null for a null character and outside a battle.
CharacterBase* BodyOf(const CharacterPtr& character);
BattleUnitPtr UnitOf(const CharacterPtr& character);

// The cast's target while it lives, else the opponent that the caster's unit would choose now, else null.
CharacterPtr FindTarget(const SkillContext& context);
