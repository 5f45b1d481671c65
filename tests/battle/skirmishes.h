#pragma once
#include "battle/arena.h"
#include "characters/characters_scene.h"
#include "characters/enemy_database.h"
#include "characters/player_manager.h"
#include "support/content.h"

// Battles of the game's own heroes against its own squads, drawn by a seed: two to eight a side, all levels.
struct Skirmishes : Arena {
  Skirmishes() {
    LoadContent();
    BuildCharacterManagers(scene.Root());
  }

  void Start(uint64_t seed) {
    outcome.reset();
    Random::Seed(seed);
    const int level = Random::Range(1, 61), heroes = Random::Range(2, 9);
    EnemyDatabase::TemplateList people = PlayerManager::Instance()->sourcePlayerSOList;
    Random::Shuffle(people);
    people.resize(size_t(std::min(heroes, int(people.size()))));
    battle.SetPendingMapParty(OfLevel(people, level), 8);

    const auto& squads = EnemyDatabase::Instance()->squadCompositions;
    std::vector<EnemySquadMemberResult> members;
    while (members.empty())
      EnemyDatabase::Instance()->TryGenerateSquadMembersByComposition(
          squads[size_t(Random::Range(0, int(squads.size())))], members);
    CharacterList enemies;
    for (const EnemySquadMemberResult& member : members) {
      enemies.push_back(EnemyDatabase::Instance()->CreateRuntime(member.characterTemplate, level, true));
      if (member.HasVehicle())
        enemies.back()->SetVehicle(member.vehicle, member.vehicleVariantId, member.vehicleLevel);
    }
    battle.SetEnemyCharacterList(enemies);
    battle.StartBattle();
  }

 private:
  static CharacterList OfLevel(const EnemyDatabase::TemplateList& people, int level) {
    CharacterList characters;
    for (const CharacterStatTemplateSO* who : people)
      characters.push_back(EnemyDatabase::Instance()->CreateRuntime(who, level, true));
    return characters;
  }
};
