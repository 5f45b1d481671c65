#include "characters/characters_scene.h"

#include "characters/enemy_database.h"
#include "characters/player_manager.h"

void BuildCharacterManagers(SceneObject& managers) {
  auto& players = managers.AddChild("PlayerManager").Add<PlayerManager>();
  auto& enemies = managers.AddChild("EnemyDatabase").Add<EnemyDatabase>();
  for (const auto* person : Definitions::All<CharacterStatTemplateSO>())
    if (!person->isHeroSummon)
      (person->isRecruitable ? players.sourcePlayerSOList : enemies.enemies).push_back(person);
  enemies.squadCompositions = Definitions::All<EnemySquadComposition>();
}
