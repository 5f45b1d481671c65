// Simulates the first days many times and prints balance reports: win rates, income per run, the gear that
// each map needs, and the value of each hero.
//
//   balance [fights] [economy] [lands] [heroes] [endless] [--players 100] [--days 10] [--map cunluo1]
#include <fmt/format.h>

#include <charconv>
#include <cstdio>
#include <cstring>
#include <set>

#include "balance/reports.h"
#include "battle/show/battle_show.h"
#include "engine/core/text.h"
#include "support/content.h"

int main(int count, char** arguments) {
  int players = 100, days = 10;
  std::string onlyMap;
  std::set<std::string> parts;
  for (int i = 1; i < count; ++i) {
    const std::string argument = arguments[i];
    int* number = argument == "--players" ? &players : argument == "--days" ? &days : nullptr;
    if (argument == "--map" && i + 1 < count)
      onlyMap = arguments[++i];
    else if (!number)
      parts.insert(argument);
    else if (++i < count)
      std::from_chars(arguments[i], arguments[i] + std::strlen(arguments[i]), *number);
  }
  const auto wants = [&](const char* part) { return parts.empty() || parts.contains(part); };
  for (const std::string& complaint : LoadContent()) fmt::print(stderr, "{}\n", complaint);

  const BattleShow::Unwatched unseen;
  if (wants("fights") || wants("economy")) ReportFirstDays(players, days, wants("fights"), wants("economy"));
  if (wants("lands")) ReportLands(players, onlyMap);
  if (wants("heroes")) ReportHeroes(2 + players / 10 * 2, onlyMap);
  if (wants("endless")) ReportEndless(1 + players / 5);
}
