/*
 * Fights ready-made parties against the maps' squads and prints two balance reports, each with its
 * targets and a verdict per row. ReportLands plays four series per map, regular squads and boss,
 * on arrival and settled, and compares their averages. ReportHeroes first fills a table with the
 * margin of every party of three and four, then reads each hero's worth from it. Both make a
 * Playground inside their loop before any party, because rosters are built through its managers,
 * and it is gone again before the next map needs one.
 */
#include <algorithm>
#include <bit>

#include "balance/playground.h"
#include "balance/ready_party.h"
#include "balance/reports.h"
#include "balance/sample.h"
#include "balance/strength.h"
#include "characters/player_manager.h"
#include "engine/core/random.h"
#include "shell/modes/encounter_battles.h"
#include "shell/modes/endless_attrition.h"

namespace {

const char* Verdict(bool isMet) { return isMet ? "" : "  MISSED"; }

const MapProfile& MapById(std::string_view mapId) {
  const std::vector<const MapProfile*> maps = MapsInOrder();
  // The id must exist, as the result is used unchecked. The list is local but holds pointers, so
  // the profile outlives it.
  return **std::ranges::find(maps, mapId, &MapProfile::mapId);
}

// Callers then set phase 2, which lifts the Playground's level cap to 50.
bool IsSecondPhase(const MapProfile& map) {
  return map.actionRule->MinEnemyLevel() > IGameProgress::FirstPhaseLevelCap;
}

// A random choice of the heroes that a player has by then.
CharacterList MakeRandomParty(const MapProfile& map, const Means& means) {
  EnemyDatabase::TemplateList heroes = HeroesAtLevel(means.level);
  Random::Shuffle(heroes);
  // Cutting after the shuffle is what makes the choice random. The minimum matters below level 5,
  // where there are only two heroes and a plain resize to 4 would add empty entries.
  heroes.resize(std::min<size_t>(heroes.size(), map.mapDefinition->enableEightCharacterParty ? 8 : 4));
  return MakeRoster(heroes, means);
}

// Lands.

struct Fights {
  // `health` gets a value for won fights only, so it reads 0% when none was won; the other three
  // count every fight.
  Sample won, health, seconds, experience;
};

// Every fight has a new, rested party.
Fights FightSquads(Playground& game, const MapProfile& map, const Means& means,
                   const std::vector<std::string>& squadIds, int rounds) {
  Fights fights;
  // Without squads no round is played, and the empty samples report 0.
  for (int round = 0; round < rounds && !squadIds.empty(); ++round) {
    const CharacterList party = MakeRandomParty(map, means);
    Visit visit(map);
    // Takes the squads in turn: with 3 squads and 10 rounds the first is fought four times, the
    // others three times.
    const EncounterPtr encounter = MakeEncounter(visit, squadIds[size_t(round) % squadIds.size()]);
    const Playground::Fight fight = game.Play(*encounter, map);
    fights.won.Add(fight.won);
    fights.seconds.Add(fight.seconds);
    if (fight.won) fights.health.Add(Health(party));
    int experience = 0;
    // Adds up what the enemies' templates promise, for lost fights too, so the figure describes
    // the squad and not the party's success.
    for (const MapEncounterEnemyRuntime& enemy : encounter->enemies)
      experience += EnemyDatabase::Require().GetById(enemy.characterId)->enemyRewardExp;
    fights.experience.Add(experience);
  }
  return fights;
}

std::string Describe(const Fights& fights) {
  return fmt::format("{:4}%{:4}%{:3.0f}s", fights.won.Percent(), fights.health.Percent(),
                     fights.seconds.Mean());
}

// The squad of the map's own boss: the first random one, else the one made of the map's enemies.
std::vector<std::string> OwnBoss(const MapProfile& map) {
  const auto& random = map.actionRule->randomBossEncounterRules;
  // A map for eight heroes uses its placed bosses even when it has random rules.
  if (!random.empty() && !map.mapDefinition->enableEightCharacterParty) return {random.front().squadId};
  return MapSquads(*map.actionRule).bosses;
}

// Heroes.

struct HeroValue {
  Sample with, withEmptyPlace;  // over all parties that have the hero
  int bestWith = 0, bestWithout = 0;
};

// The share of its health that a party keeps, or minus the share that the enemies keep: from -1 to 1.
float Margin(Playground& game, const MapProfile& map, const CharacterList& party,
             const MapNodeEncounterRuntime& encounter) {
  // The same heroes fight in many parties, so the active party is replaced and everyone healed
  // before each fight. Otherwise the wounds of the last one would count.
  PlayerManager::Require().LoadOwnedCharactersFromSave(party, PlayerManager::MaxActivePartySize, {});
  RestoreAllOwnedCharactersToFull();
  if (game.Play(encounter, map).won) return Health(party);
  float left = 0, whole = 0;
  for (const auto& enemy : game.battle.LastBattleEnemyResourceSnapshots()) left += enemy.currentHealth;
  // Builds the squad anew just to add up its full health. Enemies left with 300 of 1000 points
  // give -0.3; the cap holds the result at -1 if more is left than the fresh squad has.
  for (const CharacterPtr& enemy : BuildEncounterEnemies(encounter, map.actionRule))
    whole += enemy->Stats().maxHealth.GetValue();
  return -std::min(left / whole, 1.0f);
}

// Fights every party of three and four against the map's boss and its last regular squad. The result is
// indexed by the party's members, one bit for each hero.
std::vector<Sample> MarginsOfAllParties(Playground& game, const MapProfile& map, int rounds) {
  const EnemyDatabase::TemplateList& heroes = PlayerManager::Require().sourcePlayerSOList;
  // The map needs a boss and at least one squad quota, since front and back are taken unchecked.
  const std::string squadIds[] = {OwnBoss(map).front(), map.actionRule->squadQuotas.back().squadId};
  // One entry for each subset: six heroes make 64, of which 20 + 15 = 35 are fought per round. Bit
  // i stands for the hero at index i of sourcePlayerSOList, and ReportHeroes relies on the same
  // order.
  std::vector<Sample> margins(size_t(1) << heroes.size());
  for (int round = 0; round < rounds; ++round) {
    // Roster and encounter are made once per round and shared by all its parties, so these differ
    // in their members and not in their gear.
    const CharacterList roster = MakeRoster(heroes, Means::Settled(map));
    Visit visit(map);
    // Even rounds fight the boss, odd ones the regular squad. A single round therefore measures
    // the boss alone, and an even number weighs both alike.
    const EncounterPtr encounter = MakeEncounter(visit, squadIds[round % 2]);
    for (size_t members = 0; members < margins.size(); ++members) {
      if (std::popcount(members) != 3 && std::popcount(members) != 4) continue;
      CharacterList party;
      for (size_t hero = 0; hero < roster.size(); ++hero)
        if (members >> hero & 1) party.push_back(roster[hero]);
      // Keeps a hero from being tied to the place that his index would give him.
      Random::Shuffle(party);
      margins[members].Add(Margin(game, map, party, *encounter));
    }
  }
  return margins;
}

HeroValue ValueOfHero(const std::vector<Sample>& margins, size_t hero) {
  const size_t bit = size_t(1) << hero;
  // The lowest margin there is in percent, so any party's result can take its place.
  HeroValue value{.bestWith = -100, .bestWithout = -100};
  for (size_t members = 0; members < margins.size(); ++members) {
    if (std::popcount(members) != 4) continue;
    int& best = members & bit ? value.bestWith : value.bestWithout;
    best = std::max(best, margins[members].Percent());
    if (!(members & bit)) continue;
    value.with.Add(margins[members].Mean());
    // Clears the hero's bit and so finds the same companions without him: for hero 1 the party
    // 11011 is compared with 11001. This is why parties of three are fought as well.
    value.withEmptyPlace.Add(margins[members ^ bit].Mean());
  }
  return value;
}

}  // namespace

bool ReportLands(int rounds, const std::string& onlyMap) {
  constexpr int MinRegularWins = 85, MinBossWins = 55, MaxBossHealth = 75;
  fmt::print(
      "\nLands: fights won, health left after a win, length\n"
      "Targets: on arrival {}% of the regular fights are won. A settled party wins {}% against the boss and\n"
      "keeps at most {}% of its health. A later fight pays no less experience than one in the city.\n"
      "{:22}{:>16}{:>16}{:>16}{:>16}{:>12}\n",
      MinRegularWins, MinBossWins, MaxBossHealth, "", "on arrival", "settled", "boss on arrival",
      "boss settled", "experience");
  bool allMet = true;
  double cityExperience = 0;
  for (const MapProfile* map : MapsInOrder()) {
    if (!onlyMap.empty() && map->mapId != onlyMap) continue;
    const MapActionRuleSO& rule = *map->actionRule;
    // The seed comes from the map's level and not from its turn in the loop, so choosing a single
    // map doesn't change it.
    Playground game(uint64_t(rule.MinEnemyLevel()));
    if (IsSecondPhase(*map)) game.progress.phase = 2;
    // A win must not change the heroes, whose health is measured right after it.
    game.battle.settings.grantExpOnPlayerWin = false;
    const std::vector<std::string> regular = MapSquads(rule).regular, boss = OwnBoss(*map);
    const Fights arriving = FightSquads(game, *map, Means::OnArrival(*map), regular, rounds);
    const Fights settled = FightSquads(game, *map, Means::Settled(*map), regular, rounds);
    const Fights earlyBoss = FightSquads(game, *map, Means::OnArrival(*map), boss, rounds);
    const Fights settledBoss = FightSquads(game, *map, Means::Settled(*map), boss, rounds);
    const double experience = settled.experience.Mean();
    // Stays 0 for maps before the city, or when the city isn't reported, and then any experience
    // is enough.
    if (map->mapId == "6city") cityExperience = experience;
    // A boss that is never beaten passes the health limit with 0%, so it is the win limit that
    // catches this case.
    const bool isMet = arriving.won.Percent() >= MinRegularWins && settledBoss.won.Percent() >= MinBossWins &&
                       settledBoss.health.Percent() <= MaxBossHealth && experience >= cityExperience;
    fmt::print("{:16}{:>6}{:>16}{:>16}{:>16}{:>16}{:12.0f}{}\n", map->mapId,
               fmt::format("{}-{}", rule.MinEnemyLevel(), rule.MaxEnemyLevel()), Describe(arriving),
               Describe(settled), Describe(earlyBoss), Describe(settledBoss), experience, Verdict(isMet));
    allMet &= isMet;
  }
  return allMet;
}

bool ReportHeroes(int rounds, const std::string& onlyMap) {
  constexpr int MinHelp = 15, MaxNeed = 15;
  fmt::print(
      "\nHeroes: a fight's margin is the party's health left, or minus the enemies', in percent\n"
      "Targets: a hero helps by {} points or more over an empty place; the best party with him needs him by\n"
      "{} points at most over the best without him.\n",
      MinHelp, MaxNeed);
  bool allMet = true;
  for (const char* mapId : {"cunluo1", "gyy2", "7dixiacheng1", "gyy2_hard"}) {
    // A map outside the list above prints no rows and leaves the result true.
    if (!onlyMap.empty() && mapId != onlyMap) continue;
    const MapProfile& map = MapById(mapId);
    Playground game(1);
    if (IsSecondPhase(map)) game.progress.phase = 2;
    game.battle.settings.grantExpOnPlayerWin = false;
    const std::vector<Sample> margins = MarginsOfAllParties(game, map, rounds);
    fmt::print("{:16}  margin  helps  needed\n", fmt::format("{} {}", mapId, Means::Settled(map).level));
    const EnemyDatabase::TemplateList& heroes = PlayerManager::Require().sourcePlayerSOList;
    for (size_t hero = 0; hero < heroes.size(); ++hero) {
      const HeroValue value = ValueOfHero(margins, hero);
      // With 40% beside the hero and 20% with his place empty he helps by 20, which is enough. If
      // the best parties reach 70% with him and 50% without, he is needed by 20, which is too
      // much.
      const int help = value.with.Percent() - value.withEmptyPlace.Percent();
      const int need = value.bestWith - value.bestWithout;
      const bool isMet = help >= MinHelp && need <= MaxNeed;
      fmt::print("  {} {:8}{:8}{:7}{:8}{}\n", heroes[hero]->characterID, heroes[hero]->characterName,
                 value.with.Percent(), help, need, Verdict(isMet));
      allMet &= isMet;
    }
  }
  return allMet;
}
