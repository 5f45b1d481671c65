/*
 * Builds a complete random battle from one seed. It loads the game's content and managers once,
 * and each start then draws a level, a party with skills and traits, and an enemy squad before
 * handing both sides to the battle. One field can be started again and again.
 */
#pragma once
#include "battle/arena.h"
#include "characters/abilities/skill_definition.h"
#include "characters/characters_scene.h"
#include "characters/enemy_database.h"
#include "characters/player_manager.h"
#include "support/content.h"

// Battles of the game's own heroes against its own squads, drawn by a seed: two to eight a side, all levels,
// the heroes with their skills and up to six traits.
struct Skirmishes : Arena {
  Skirmishes() {
    LoadContent();
    BuildCharacterManagers(scene.Root());
  }

  void Start(uint64_t seed) {
    outcome.reset();
    // Seeded before the first draw, so everything below depends on the seed alone. The order of
    // the draws matters too: one more or one fewer changes every battle after it.
    Random::Seed(seed);
    // The upper bound is left out, so levels go from 1 to 60 and heroes from 2 to 8.
    const int level = Random::Range(1, 61), heroes = Random::Range(2, 9);
    EnemyDatabase::TemplateList people = PlayerManager::Instance()->sourcePlayerSOList;
    Random::Shuffle(people);
    // Cut after shuffling, which makes it a random choice without repeats. The smaller number
    // wins, because growing the list would add null templates.
    people.resize(size_t(std::min(heroes, int(people.size()))));
    const CharacterList party = OfLevel(people, level);
    for (const CharacterPtr& hero : party) TeachSkillAndTraits(*hero);
    battle.SetPendingMapParty(party, 8);

    const auto& squads = EnemyDatabase::Instance()->squadCompositions;
    std::vector<EnemySquadMemberResult> members;
    // A composition may yield nobody, so squads are drawn until there is at least one enemy.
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
  static void TeachSkillAndTraits(CharacterRuntime& hero) {
    hero.RestorePrimarySkillLevel(Random::Range(1, SkillDefinitionSO::MaxSkillLevel + 1));
    std::vector<const CharacterTraitDefinitionSO*> usable = Definitions::All<CharacterTraitDefinitionSO>();
    std::erase_if(usable, [&](const auto* trait) { return !trait->IsAvailableFor(hero); });
    // Each trait is picked from the whole list, so one can come up twice. The counter gives every
    // pick its own source name, from Skirmish6 down to Skirmish1 at most.
    for (int left = Random::Range(0, 7); left > 0; --left)
      hero.RegisterTemporaryTraitDefinitions({Random::Pick(usable)}, "Skirmish" + std::to_string(left));
  }
  static CharacterList OfLevel(const EnemyDatabase::TemplateList& people, int level) {
    CharacterList characters;
    for (const CharacterStatTemplateSO* who : people)
      characters.push_back(EnemyDatabase::Instance()->CreateRuntime(who, level, true));
    return characters;
  }
};
