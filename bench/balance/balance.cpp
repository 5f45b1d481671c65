// Prints balance reports, each figure beside its target, and exits with 1 when one is missed. Without a
// report's name it prints all.
//
//   balance game [--players 100] [--seed 1] [--jobs 4]          new saves, played past floor 50
//                [--careful | --careless]                       one kind of player; without, both
//                [--short]                                      only through the first endless run
//                [--rough]                                      wide limits, for a single seed
//   balance [lands] [heroes] [--players 100] [--map cunluo1]    ready-made parties
#include <fmt/format.h>

#include <charconv>
#include <cstdio>
#include <cstring>
#include <map>
#include <set>
#include <thread>

#include "balance/reports.h"
#include "battle/show/battle_show.h"
#include "support/content.h"

int main(int count, char** arguments) {
  GameOptions game{.jobs = int(std::thread::hardware_concurrency())};
  const std::map<std::string, int*> numbers = {
      {"--players", &game.players}, {"--seed", &game.firstSeed}, {"--jobs", &game.jobs}};
  std::string onlyMap;
  std::set<std::string> reports;
  for (int i = 1; i < count; ++i) {
    const std::string argument = arguments[i];
    if (argument == "--short")
      game.stopsAtEndless = true;
    else if (argument == "--careful")
      game.skipsCareless = true;
    else if (argument == "--careless")
      game.skipsCareful = true;
    else if (argument == "--rough")
      game.isRough = true;
    else if (argument == "--map" && i + 1 < count)
      onlyMap = arguments[++i];
    else if (!numbers.contains(argument))
      reports.insert(argument);
    else if (++i < count)
      std::from_chars(arguments[i], arguments[i] + std::strlen(arguments[i]), *numbers.at(argument));
  }
  const auto wants = [&](const char* report) { return reports.empty() || reports.contains(report); };
  for (const std::string& complaint : LoadContent()) fmt::print(stderr, "{}\n", complaint);

  const BattleShow::Unwatched unseen;
  bool allMet = !wants("game") || ReportGame(game);
  if (wants("lands")) allMet &= ReportLands(game.players, onlyMap);
  if (wants("heroes")) allMet &= ReportHeroes(2 + game.players / 10 * 2, onlyMap);
  return allMet ? 0 : 1;
}
