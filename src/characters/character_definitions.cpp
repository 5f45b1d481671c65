/*
 * Registers three kinds of character data with Definitions in one call.
 */
#include "characters/character_definitions.h"

#include "characters/enemy_database.h"

void RegisterCharacterDefinitions() {
  Definitions::Register<CharacterStatTemplateSO, ExperienceCurveSO, EnemySquadComposition>();
}
