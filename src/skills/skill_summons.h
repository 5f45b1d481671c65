#pragma once
#include <string>

#include "battle/units/battle_unit_runtime.h"

// A summon's figures; everything else is its template's at the owner's level.
struct SummonStats {
  float attack = 1;       // the base value; rounded, at least 1
  float healthScale = 1;  // of its own base health
  float healthBonus = 0;  // added after the scale
  DamageType attackDamageType = DamageType::Physical;
  float physicalResistBonus = 0, magicResistBonus = 0;
  std::string bonusSourcePrefix;  // the bonuses' source ids are this with ".PRes" and ".MRes"
};

// The id under which the battle counts the character's summons.
std::string BuildSummonOwnerId(const CharacterRuntime& owner);
int CountLivingSummonsOf(const BattleUnitRuntime& owner);

// A full-health model bound to its owner, not yet in the battle.
CharacterPtr CreateSummon(const CharacterStatTemplateSO& summonTemplate, const CharacterPtr& owner,
                          const SummonStats& stats);
// Places it near the owner; null without a free cell.
BattleUnitPtr AddSummon(const CharacterPtr& summon, const BattleUnitPtr& owner);
