#pragma once
#include <vector>

#include "battle/battle_rewards.h"
#include "map/encounters/map_encounter.h"

// The health that both sides carry from one endless battle to the next.

// After a lost battle: the floor's enemies keep their losses for the next attempt.
void CarryOverEndlessEnemies(MapNodeEncounterRuntime& encounter,
                             const std::vector<BattleEnemyResourceSnapshot>& snapshots);
// Heals or revives by a fraction of maximum health.
void RecoverHealth(const CharacterList& characters, float fraction);
void RestoreAllOwnedCharactersToFull();
