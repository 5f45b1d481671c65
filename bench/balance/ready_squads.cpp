#include <algorithm>
#include <optional>

#include "balance/outing.h"
#include "balance/reports.h"
#include "balance/strength.h"
#include "characters/enemy_database.h"
#include "characters/player_manager.h"
#include "engine/core/random.h"

namespace {

constexpr int PiecesFound = 24;  // by a squad in about three runs

struct Mean {
  double total = 0;
  int count = 0;

  void Add(double value) { total += value, ++count; }
  int Percent() const { return count ? int(100 * total / count + 0.5) : 0; }
};

// A squad of one level, with every team skill it can learn.
CharacterList MakeSquad(EnemyDatabase::TemplateList people, size_t size, int level) {
  people.resize(std::min(size, people.size()));
  CharacterList squad;
  std::vector<std::string> ids;
  for (const CharacterStatTemplateSO* who : people) {
    squad.push_back(EnemyDatabase::Require().CreateRuntime(who, level));
    while (squad.back()->TryUpgradePrimarySkillLevel()) {
    }
    ids.push_back(who->characterID);
  }
  ids.resize(std::min<size_t>(ids.size(), PlayerManager::MaxActivePartySize));
  PlayerManager::Require().LoadOwnedCharactersFromSave(squad, PlayerManager::MaxActivePartySize, ids);
  return squad;
}

// Gives each piece to the first hero it improves.
void Outfit(const CharacterList& squad, const MapProfile& map) {
  const MapDropTableSO* table = map.actionRule->searchDropTable;
  for (size_t i = 0; table && i < PiecesFound * squad.size() / 4; ++i)
    if (const auto drop = table->TryRollDrop(0, {ItemType::Equipment, map.mapId, true}))
      if (const EquipItemPtr piece = EquipItemRuntime::From(MapSearch::CreateSearchRuntime(drop->item)))
        std::ranges::any_of(squad, [&](const CharacterPtr& hero) {
          return piece->GetEffectiveRequiredLevel(0) <= hero->Level() && PutOnIfBetter(*hero, piece);
        });
  for (const CharacterPtr& hero : squad) hero->Stats().Refill();
}

size_t SquadSize(const MapProfile& map) { return map.mapDefinition->enableEightCharacterParty ? 8 : 4; }

}  // namespace

void ReportGear(int rounds, const std::string& onlyMap) {
  struct Squad {
    const char* name;
    std::optional<size_t> gearFrom;  // number of maps earlier
    bool isSettled;                  // of the enemies' highest level, not their lowest
  };
  constexpr Squad SquadsToTry[] = {{"no gear", {}, false},
                                   {"from three before", 3, false},
                                   {"from before", 1, false},
                                   {"from here", 0, true}};
  fmt::print("\nGear: a full squad against regular ones: won, health left; against the boss: won\n{:34}", "");
  for (const Squad& squad : SquadsToTry) fmt::print("{:>17}", squad.name);
  fmt::print("\n");
  const std::vector<const MapProfile*> maps = MapsInOrder();
  for (size_t m = 0; m < maps.size(); ++m) {
    const MapProfile& map = *maps[m];
    if (!onlyMap.empty() && map.mapId != onlyMap) continue;
    const MapActionRuleSO& rule = *map.actionRule;
    Playground game(m + 1);
    if (rule.MinEnemyLevel() > 30) game.progress.phase = 2;
    const MapSquads squads(rule);
    fmt::print("{:14}{:10}{:>5}     ", map.mapId, map.displayName,
               fmt::format("{}-{}", rule.MinEnemyLevel(), rule.MaxEnemyLevel()));
    for (const Squad& kind : SquadsToTry) {
      Mean regular, health, boss;
      for (int round = 0; round < rounds && kind.gearFrom.value_or(0) <= m; ++round) {
        EnemyDatabase::TemplateList people = PlayerManager::Require().sourcePlayerSOList;
        Random::Shuffle(people);
        const CharacterList squad =
            MakeSquad(people, SquadSize(map), kind.isSettled ? rule.MaxEnemyLevel() : rule.MinEnemyLevel());
        if (kind.gearFrom) Outfit(squad, *maps[m - *kind.gearFrom]);
        Visit visit(map);
        if (const EncounterPtr enemies = MakeEncounter(visit, Random::Pick(squads.bosses)))
          boss.Add(game.Try(*enemies, map).won);
        if (const EncounterPtr enemies = MakeEncounter(visit, Random::Pick(squads.regular))) {
          const bool won = game.Play(*enemies, map).won;
          regular.Add(won);
          health.Add(won ? Health(squad) : 0);
        }
      }
      fmt::print("{:>17}", regular.count ? fmt::format("{}% {}%  {:3}%", regular.Percent(), health.Percent(),
                                                       boss.Percent())
                                         : "");
    }
    fmt::print("\n");
  }
}

void ReportHeroes(int rounds, const std::string& onlyMap) {
  fmt::print("\nHeroes: health left after a fight, nothing after a defeat: with each of them, and without\n");
  std::map<std::string, std::vector<std::pair<Mean, Mean>>> health;
  const std::vector<const MapProfile*> maps = MapsInOrder();
  fmt::print("{:8}", "");
  for (size_t m = 0; m < maps.size(); ++m) {
    const MapProfile& map = *maps[m];
    if (SquadSize(map) > 4 || (!onlyMap.empty() && map.mapId != onlyMap)) continue;
    fmt::print("{:>9.8}", map.mapId);
    Playground game(m + 1);
    if (map.actionRule->MinEnemyLevel() > 30) game.progress.phase = 2;
    const MapSquads squads(*map.actionRule);
    EnemyDatabase::TemplateList people = PlayerManager::Require().sourcePlayerSOList;
    for (const CharacterStatTemplateSO* who : people) health[who->characterName].emplace_back();
    for (int round = 0; round < rounds; ++round) {
      Random::Shuffle(people);
      const CharacterList squad = MakeSquad(people, 4, map.actionRule->MinEnemyLevel());
      Outfit(squad, map);
      Visit visit(map);
      const EncounterPtr enemies =
          MakeEncounter(visit, Random::Pick(round % 2 ? squads.bosses : squads.regular));
      const float left = enemies && game.Play(*enemies, map).won ? Health(squad) : 0;
      for (size_t i = 0; i < people.size(); ++i) {
        auto& [with, without] = health[people[i]->characterName].back();
        (i < 4 ? with : without).Add(left);
      }
    }
  }
  fmt::print("\n");
  for (const auto& [name, lands] : health) {
    fmt::print("{:8}", name);
    for (const auto& [with, without] : lands)
      fmt::print("{:>9}", fmt::format("{}/{}", with.Percent(), without.Percent()));
    fmt::print("\n");
  }
}
