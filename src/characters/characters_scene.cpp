/*
 * Adds the two managers to the scene and sorts each character definition into the recruitable or
 * the enemy list. Hero summons go into neither; squad compositions are copied whole.
 */
#include "characters/characters_scene.h"

#include "characters/enemy_database.h"
#include "characters/player_manager.h"

void BuildCharacterManagers(SceneObject& managers) {
  auto& players = managers.AddChild("PlayerManager").Add<PlayerManager>();
  auto& enemies = managers.AddChild("EnemyDatabase").Add<EnemyDatabase>();
  for (const auto* character : Definitions::All<CharacterStatTemplateSO>())
    if (!character->isHeroSummon)
      (character->isRecruitable ? players.sourcePlayerSOList : enemies.enemies).push_back(character);
  enemies.squadCompositions = Definitions::All<EnemySquadComposition>();
}
