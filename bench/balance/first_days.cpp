/*
 * Simulates the first runs of many players and prints their means. ReportFirstDays calls Live once
 * for each seed, and Live adds what happened to one shared Diary, which the two Print functions
 * read when all players are done. Fights against every map's squads are tried at fixed stages,
 * apart from the runs that the player really makes.
 */
#include <algorithm>

#include "balance/outing.h"
#include "balance/reports.h"
#include "balance/strength.h"
#include "basics/resources.h"
#include "characters/player_manager.h"
#include "engine/core/random.h"

namespace {

// Zero is the squad before its first run. Diary has a map of the same name, whose keys are these
// numbers.
constexpr int Stages[] = {0, 3, 10};  // runs completed when a squad is tried on every map

// Fights won and lost, and the heroes who fell in them, whichever way they ended.
struct Tally {
  int won = 0, lost = 0, fallen = 0;

  void Count(const Playground::Fight& fight) {
    ++(fight.won ? won : lost);
    fallen += fight.fallen;
  }
  // Fourteen characters, as many as the blank that PrintFights puts where a map has no tally.
  std::string Text() const { return fmt::format("{:4} {:4} {:4}", won, lost, fallen); }
};

// A running mean. Yes-or-no values are added as 1 and 0, so that their mean is a share: three of
// four make 0.75.
struct Sum {
  double total = 0;
  int count = 0;

  void Add(double value) { total += value, ++count; }
  // 0 when nothing was added, which avoids a division by zero.
  double Mean() const { return count ? total / count : 0; }
};

CharacterList Party() { return PlayerManager::Require().GetActivePartyCharacters(); }

// Fights and money of many players' first days.

struct Stage {
  Sum people, level;
  std::map<const MapProfile*, Tally> regular, bosses;
};

struct Runs {
  Sum people, level, minEnemyLevel, cameHome, places, won, fallen, minutes, bag, sold, steps, gold;
};

// Maps are keyed by address, whose order means nothing, so the reports walk MapsInOrder and look
// each one up.
struct Diary {
  std::map<int, Stage> Stages;
  std::map<int, Runs> byDay;
  std::map<const MapProfile*, Runs> byMap;
  std::map<std::string, Sum> dayOf;
};

void TryEverywhere(Playground& game, Stage& stage) {
  stage.people.Add(double(Party().size()));
  stage.level.Add(AverageLevel(Party()));
  // A squad that yields no encounter isn't counted. The tally exists by then all the same, and
  // prints zeros.
  const auto meet = [&](const MapProfile* map, const std::string& squad, Tally& tally) {
    Visit visit(*map);
    if (const EncounterPtr encounter = MakeEncounter(visit, squad)) tally.Count(game.Try(*encounter, *map));
  };
  for (const MapProfile* map : MapsInOrder()) {
    const MapSquads squads(*map->actionRule);
    for (int i = 0; i < 2; ++i) meet(map, Random::Pick(squads.regular), stage.regular[map]);
    // A map without bosses gets no entry here and prints blanks.
    if (!squads.bosses.empty()) meet(map, Random::Pick(squads.bosses), stage.bosses[map]);
  }
}

// One player's life, with a game of its own. It runs from day 0 and looks at the stages before it
// checks for the end, so with 10 days the stage of 10 runs is still tried, after the tenth outing.
// With 3 days, stages 0 and 3 are tried and 10 is missing.
void Live(uint64_t seed, int days, bool tryFights, Diary& diary) {
  Playground game(seed);
  Player player;
  for (int day = 0;; ++day) {
    if (tryFights && std::ranges::find(Stages, day) != std::end(Stages))
      TryEverywhere(game, diary.Stages[day]);
    if (day >= days) break;
    const MapProfile& map = player.ChooseMap();
    // Taken before the outing, to describe the squad that set out and not the one that came back.
    const size_t people = PlayerManager::Require().PlayerCharacterList().size();
    const float level = AverageLevel(Party());
    Outing outing(game, player, map);
    outing.Play();
    player.ComeHome(map, !outing.cameHome);
    // Read between the return and the evening, so that the differences below hold what the evening
    // alone brought in.
    const int64_t before = player.Income();
    const int steps = player.Steps();
    player.Evening(day + 1);
    // The same outing goes into two groupings, by day from 1 and by map.
    for (Runs* runs : {&diary.byDay[day + 1], &diary.byMap[&map]}) {
      runs->people.Add(double(people));
      runs->level.Add(level);
      runs->minEnemyLevel.Add(map.actionRule->MinEnemyLevel());
      runs->cameHome.Add(outing.cameHome);
      runs->places.Add(outing.places);
      runs->won.Add(outing.won);
      runs->fallen.Add(outing.fallen);
      runs->minutes.Add(outing.seconds / 60);
      runs->bag.Add(double(outing.bagValue));
      runs->sold.Add(double(player.Income() - before));
      runs->steps.Add(player.Steps() - steps);
      // What is left after the evening's spending.
      runs->gold.Add(double(ResourceService::Require().Get(ResourceType::Gold)));
    }
  }
  // Players who never reached a step add nothing to it. Its mean is therefore over those who did,
  // and its count tells how many they were.
  for (const auto& [step, day] : player.dayOf) diary.dayOf[step].Add(day);
}

void PrintFights(const Diary& diary) {
  // The blank of 30 covers the columns that start each row: 14, 10 and 5 characters and a space.
  fmt::print("Fights: regular squads, then the boss\n{:30}", "");
  for (const auto& [runs, stage] : diary.Stages)
    fmt::print("| {:29}", fmt::format("{} runs: {:.1f} people, level {:.0f}", runs, stage.people.Mean(),
                                      stage.level.Mean()));
  fmt::print("\n{:30}", "");
  for (size_t i = 0; i < diary.Stages.size(); ++i) fmt::print("| won lost fell  won lost fell ");
  fmt::print("\n");
  for (const MapProfile* map : MapsInOrder()) {
    const MapActionRuleSO& rule = *map->actionRule;
    fmt::print("{:14}{:10}{:>5} ", map->mapId, map->displayName,
               fmt::format("{}-{}", rule.MinEnemyLevel(), rule.MaxEnemyLevel()));
    for (const auto& [runs, stage] : diary.Stages) {
      const auto text = [&](const auto& tallies) {
        const auto found = tallies.find(map);
        return found == tallies.end() ? std::string(14, ' ') : found->second.Text();
      };
      fmt::print("|{} {}", text(stage.regular), text(stage.bosses));
    }
    fmt::print("\n");
  }
}

// Each outing adds one value to every Sum, so the count of any of them, here `people`, is the
// number of outings.
void PrintRuns(const std::string& which, const Runs& runs) {
  fmt::print(
      "{:14}{:6} {:6.1f} {:5.1f} {:7.1f} {:4.0f}% {:6.1f} {:4.1f} {:6.1f} {:7.1f} {:5.0f} {:5.0f} {:5.1f} "
      "{:6.0f}\n",
      which, runs.people.count, runs.people.Mean(), runs.level.Mean(), runs.minEnemyLevel.Mean(),
      100 * runs.cameHome.Mean(), runs.places.Mean(), runs.won.Mean(), runs.fallen.Mean(),
      runs.minutes.Mean(), runs.bag.Mean(), runs.sold.Mean(), runs.steps.Mean(), runs.gold.Mean());
}

void PrintEconomy(const Diary& diary, int players) {
  fmt::print(
      "\nRuns: means of {} players\n"
      "                runs people level enemies  home places  won fallen minutes   bag  sold steps gold "
      "left\n",
      players);
  for (const auto& [day, runs] : diary.byDay) PrintRuns("run " + std::to_string(day), runs);
  fmt::print("\n");
  // Maps that nobody visited are left out.
  for (const MapProfile* map : MapsInOrder())
    if (const auto runs = diary.byMap.find(map); runs != diary.byMap.end())
      PrintRuns(map->mapId, runs->second);
  fmt::print("\nSteps: after how many runs, and by how many of the players\n");
  // Copied because a map can't be sorted by its values. Steps with equal means stay in
  // alphabetical order.
  std::vector<std::pair<std::string, Sum>> steps(diary.dayOf.begin(), diary.dayOf.end());
  std::ranges::stable_sort(steps, {}, [](const auto& step) { return step.second.Mean(); });
  // If 40 of 100 players got there, this prints 40%, and the mean is over those 40.
  for (const auto& [step, day] : steps)
    fmt::print("{:16} {:5.1f} {:4.0f}%\n", step, day.Mean(), 100.0 * day.count / players);
}

}  // namespace

void ReportFirstDays(int players, int days, bool fights, bool economy) {
  Diary diary;
  // Seeds start at 1, so a larger number of players includes those of a smaller one.
  for (int i = 0; i < players; ++i) Live(uint64_t(i + 1), days, fights, diary);
  if (fights) PrintFights(diary);
  if (economy) PrintEconomy(diary, players);
}
