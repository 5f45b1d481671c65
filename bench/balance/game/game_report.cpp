/*
 * Simulates whole campaigns for many seeds and one or two manners of playing, then prints what
 * happened and compares it with the balance targets. PlayAll runs each campaign in a child
 * process, which hands its diary back as a JSON file. The tallies reduce the diaries to samples,
 * from which the tables and the checks draw their figures. Targets gathers the verdicts, and
 * ReportGame returns whether all were met and no campaign failed. Most measures rest on RunsUntil,
 * which cuts a diary at a milestone.
 */
#include <fmt/format.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <span>

#include "balance/game/campaign.h"
#include "balance/playground.h"
#include "balance/reports.h"
#include "balance/sample.h"
#include "engine/data/files.h"
#include "engine/data/records.h"
#include "support/temp_folder.h"

namespace {

using Diaries = std::vector<Diary>;
using RunSpan = std::span<const RunRecord>;

// The players of one manner.
struct Group {
  // Refers to one of the constants in Manner; CheckLateGame tells the manners apart by this
  // address.
  const Manner& manner;
  Diaries diaries;
};
using Groups = std::vector<Group>;

// Each player has a process of its own, so that a crash costs only that one.
Groups PlayAll(const GameOptions& options) {
  constexpr float MostHours = 100;
  Groups groups;
  // The order matters: ReportGame takes the first group for the map table and the phase targets.
  // At least one group has to remain.
  if (!options.skipsCareful) groups.push_back({Manner::Careful});
  if (!options.skipsCareless) groups.push_back({Manner::Careless});
  const TempFolder folder;
  // Manner and seed make the name unique, as in careful7.json, so the processes don't overwrite
  // each other's diaries.
  const auto pathOf = [&](const Group& group, int seed) {
    return fmt::format("{}/{}{}.json", folder.Path(), group.manner.name, seed);
  };
  const char* goal = options.stopsAtEndless ? Milestone::Endless : Milestone::PastFloor50;
  const int end = options.firstSeed + options.players;
  std::string failure;
  int started = 0;
  for (int seed = options.firstSeed; seed < end; ++seed)
    for (const Group& group : groups) {
      // With four jobs the first four players start at once, and each later one waits until some
      // child has exited.
      if (started++ >= options.jobs) wait(nullptr);
      // The parent gets the child's process id and goes on to the next player; the child gets 0
      // and plays.
      if (fork() != 0) continue;
      Files::Write(pathOf(group, seed), Records::ToJson(PlayCampaign(seed, group.manner, goal, MostHours)),
                   failure);
      // Leaves without running destructors, so the child doesn't destroy its copy of the
      // TempFolder while others still use the folder. It also keeps the child from going on with
      // the loop.
      _exit(0);
    }
  // Returns -1 once no child is left. The diaries may be read only after that.
  while (wait(nullptr) > 0) {
  }
  for (Group& group : groups)
    for (int seed = options.firstSeed; seed < end; ++seed) {
      std::string text;
      Diary diary;
      // The exit status of a child isn't looked at. A missing or unreadable diary is what marks a
      // crash, and the player stays in the group, so that shares are still taken of all players.
      if (!Files::Read(pathOf(group, seed), text, failure) || !Records::FromJson(text, diary, failure))
        diary = {.seed = seed, .failure = "the game crashed"};
      group.diaries.push_back(std::move(diary));
    }
  return groups;
}

// Argument 0 is the precision of the three figures: with one decimal, a median of 12.34 between 10
// and 15.52 becomes "12.3 (10.0-15.5)".
std::string Spread(const Sample& sample, int decimals) {
  return fmt::format("{1:.{0}f} ({2:.{0}f}-{3:.{0}f})", decimals, sample.Median(), sample.Percentile(10),
                     sample.Percentile(90));
}

// Empty when the milestone wasn't reached.
RunSpan RunsUntil(const Diary& diary, std::string_view milestone) {
  // The milestone holds the number of runs played up to it, so its own run is the last of the
  // span. The span points into the diary, which must outlive it.
  const auto found = std::ranges::find(diary.milestones, milestone, &MilestoneRecord::name);
  return RunSpan(diary.runs).first(found == diary.milestones.end() ? 0 : size_t(found->runs));
}

// One value for each player who reached the milestone.
Sample SampleAt(const Diaries& diaries, std::string_view milestone, double (*measure)(RunSpan)) {
  Sample sample;
  // Players who didn't get there add nothing, so Count() tells how many did. It also means that a
  // measure may use runs.back() without a check.
  for (const Diary& diary : diaries)
    if (const RunSpan runs = RunsUntil(diary, milestone); !runs.empty()) sample.Add(measure(runs));
  return sample;
}

// The hours of a run are a running total since the start of the campaign, not its duration.
double HoursOf(RunSpan runs) { return runs.back().hours; }

double HoursAtFirstBoss(RunSpan runs) {
  // The milestone's run goes on after the boss, so the time of the won fight is closer than the
  // end of the run.
  for (const FightRecord& fight : runs.back().fights)
    if (fight.squadId == "Boss1_Jiaowai2" && fight.end == FightEnd::Won) return fight.hours;
  return HoursOf(runs);
}

// On the maps; an endless run always ends in defeats.
double PercentNotWon(RunSpan runs) {
  // Holds 1 for a fight lost or fled and 0 for a win, so the mean is the share: one defeat in four
  // fights gives 25.
  Sample lost;
  for (const RunRecord& run : runs)
    for (const FightRecord& fight : run.fights)
      if (run.floor == 0) lost.Add(fight.end != FightEnd::Won);
  return 100 * lost.Mean();
}

double LongestStandstill(RunSpan runs) {
  int longest = 0, current = 0;
  // Counts runs in a row and starts again at each step forward: step, none, none, step, none gives
  // 2.
  for (const RunRecord& run : runs)
    longest = std::max(longest, current = run.steppedForward ? 0 : current + 1);
  return longest;
}

void PrintMilestones(const Groups& groups) {
  constexpr const char* Row = "{:20}{:10}{:>7}{:>16}{:>19}{:>14}{:>18}\n";
  fmt::print("\nMilestones: median (10th-90th percentile)\n");
  fmt::print(Row, "", "", "players", "runs", "hours", "level", "% lost or fled");
  for (const std::string& name : MilestoneNames())
    for (const auto& [manner, diaries] : groups) {
      const Sample runs = SampleAt(diaries, name, [](RunSpan all) { return double(all.size()); });
      // Nobody of this manner reached the milestone, so there is nothing to take a median of.
      if (runs.Count() == 0) continue;
      fmt::print(Row, name, manner.name, runs.Count(), Spread(runs, 0),
                 Spread(SampleAt(diaries, name, HoursOf), 1),
                 Spread(SampleAt(diaries, name, [](RunSpan all) { return double(all.back().level); }), 0),
                 Spread(SampleAt(diaries, name, PercentNotWon), 1));
    }
}

// The lands after the dungeon.
struct LateGame {
  // The first three hold 0 or 1 for each event, pooled over the players, so somebody with many
  // runs weighs more. The other two hold at most one value per player.
  Sample notWon, aHeroFell, bagLost;  // of all fights and runs
  Sample gold;                        // in hand at hour 30
  Sample hoursWithoutNews;            // each player's longest time
};

LateGame TallyLateGame(const Diaries& diaries) {
  constexpr float FirstHour = 13, GoldHour = 30;
  LateGame late;
  for (const Diary& diary : diaries) {
    // The count starts at hour 13 even if the last news was earlier: a first find at 15.5 makes
    // 2.5 hours.
    float lastNews = FirstHour, longest = 0;
    const RunRecord* beforeGoldHour = nullptr;
    for (const RunRecord& run : diary.runs) {
      if (run.hours < FirstHour) continue;
      // Measured before the news resets the clock, so the run that brings the news still counts as
      // waiting. Runs after the last news count too.
      longest = std::max(longest, run.hours - lastNews);
      if (run.broughtNews) lastNews = run.hours;
      // Overwritten until hour 30 has passed, so it ends at the last run that was over by then. A
      // player without a run between the two hours adds no gold.
      if (run.hours <= GoldHour) beforeGoldHour = &run;
      // Endless floors count for news and gold, but not for bags and fights.
      if (run.floor > 0) continue;
      late.bagLost.Add(!run.keptBag);
      for (const FightRecord& fight : run.fights) {
        late.notWon.Add(fight.end != FightEnd::Won);
        late.aHeroFell.Add(fight.aHeroFell);
      }
    }
    late.hoursWithoutNews.Add(longest);
    if (beforeGoldHour) late.gold.Add(beforeGoldHour->gold);
  }
  return late;
}

void PrintLateGame(const Groups& groups) {
  fmt::print("\n{:25}{:>14}{:>14}{:>14}{:>24}\n", "Lands from hour 13 on", "fights not won", "a hero falls",
             "bags lost", "gold at hour 30");
  for (const auto& [manner, diaries] : groups) {
    const LateGame late = TallyLateGame(diaries);
    // Thirteen places and the percent sign fill the 14 places of the heading.
    fmt::print("{:25}{:13.1f}%{:13.1f}%{:13.1f}%{:>24}\n", manner.name, 100 * late.notWon.Mean(),
               100 * late.aHeroFell.Mean(), 100 * late.bagLost.Mean(), Spread(late.gold, 0));
  }
}

// `minutes` gets one value per run, so its count is also the number of runs. `level`, `won` and
// `experience` leave out boss fights.
struct MapTally {
  Sample minutes, level, fights, keptBag, won, experience, bossWon, bossLevel;
};

std::map<std::string, MapTally> TallyMaps(const Diaries& diaries) {
  std::map<std::string, MapTally> maps;
  for (const Diary& diary : diaries) {
    float hours = 0;
    for (const RunRecord& run : diary.runs) {
      MapTally& map = maps[run.mapId];
      // Takes the time since the end of the previous run, on whatever map that was: from hour 2.0
      // to 2.5 makes 30 minutes. The exchange moves the mark on in the same step.
      map.minutes.Add(60 * (run.hours - std::exchange(hours, run.hours)));
      map.fights.Add(double(run.fights.size()));
      map.keptBag.Add(run.keptBag);
      for (const FightRecord& fight : run.fights) {
        (fight.isBoss ? map.bossWon : map.won).Add(fight.end == FightEnd::Won);
        (fight.isBoss ? map.bossLevel : map.level).Add(fight.partyLevel);
        if (!fight.isBoss) map.experience.Add(fight.experience);
      }
    }
  }
  return maps;
}

// The map isn't const because looking up a profile that nobody played inserts an empty tally,
// which is then skipped.
void PrintMaps(std::map<std::string, MapTally>& maps, size_t players) {
  fmt::print(
      "\nMaps: means; minutes include the camp\n"
      "                runs minutes evacuated fights party level  won experience   boss won at level\n");
  for (const MapProfile* profile : MapsInOrder()) {
    const MapTally& map = maps[profile->mapId];
    if (map.minutes.Count() == 0) continue;
    // The first figure is runs per player: 240 runs of 100 players print as 2.4.
    fmt::print("{:14}{:6.1f}{:8.1f}{:9.0f}%{:7.1f}{:12.1f}{:4.0f}%{:11.0f}{:10.0f}%{:9.1f}\n", profile->mapId,
               double(map.minutes.Count()) / double(players), map.minutes.Mean(), 100 * map.keptBag.Mean(),
               map.fights.Mean(), map.level.Mean(), 100 * map.won.Mean(), map.experience.Mean(),
               100 * map.bossWon.Mean(), map.bossLevel.Mean());
  }
}

// Of the fights of parties that are not above the boss's level.
Sample WinsAgainst(const Diaries& diaries, std::string_view squadId) {
  // The party's level is an average, so 7.3 is already above a boss of level 7. Fights against a
  // squad above the first phase's level cap are left out too, and a flight counts as not won.
  Sample wins;
  for (const Diary& diary : diaries)
    for (const RunRecord& run : diary.runs)
      for (const FightRecord& fight : run.fights)
        if (fight.squadId == squadId && fight.partyLevel <= float(fight.enemyLevel) &&
            fight.enemyLevel <= IGameProgress::FirstPhaseLevelCap)
          wins.Add(fight.end == FightEnd::Won);
  return wins;
}

// Prints each target beside its figure, and remembers a miss.
struct Targets {
  // Goes from true to false and not back, so one miss decides the result of the report.
  bool allMet = true;

  void Check(std::string_view target, bool isMet, const std::string& figure) {
    fmt::print("{:7}{:61}{}\n", isMet ? "met" : "MISSED", target, figure);
    allMet &= isMet;
  }
  // At least `percent` of all players, also of those who never got there, are within the hours.
  void CheckHours(const char* target, const Diaries& diaries, const Sample& hours, double from, double to,
                  int percent) {
    // `hours` holds just those who got there, while the share is taken of all diaries. With 20
    // players and 95 percent, 19 in time are enough (1900 against 1900) and 18 are not.
    const int inTime = hours.CountBetween(from, to);
    Check(target, 100 * inTime >= percent * std::ssize(diaries),
          fmt::format("{} of {}; {:.2f} to {:.2f}, median {:.2f}", inTime, diaries.size(),
                      hours.Percentile(0), hours.Percentile(100), hours.Median()));
  }
  void CheckStandstill(const char* target, const Diaries& diaries, RunSpan (*runsOf)(const Diary&),
                       int percent) {
    constexpr int MostRuns = 5;
    Sample longest;
    // A player whose span is empty adds 0 and so counts as within the limit.
    for (const Diary& diary : diaries) longest.Add(LongestStandstill(runsOf(diary)));
    const int within = longest.CountBetween(0, MostRuns);
    Check(target, 100 * within >= percent * std::ssize(diaries),
          fmt::format("{} of {}; {} at worst", within, diaries.size(), longest.Percentile(100)));
  }
};

// Somebody who never got there is judged by all his runs, so that a long standstill before giving
// up isn't hidden.
RunSpan RunsUpToEndless(const Diary& diary) {
  const RunSpan runs = RunsUntil(diary, Milestone::Endless);
  return runs.empty() ? RunSpan(diary.runs) : runs;
}

// The runs after the one that beat the dungeon. Without that milestone there is no second phase,
// and the span is empty.
RunSpan RunsOfSecondPhase(const Diary& diary) {
  const size_t before = RunsUntil(diary, Milestone::Dungeon).size();
  return before == 0 ? RunSpan() : RunSpan(diary.runs).subspan(before);
}

void CheckArrival(Targets& targets, const Group& group) {
  const Diaries& diaries = group.diaries;
  const int arrived = SampleAt(diaries, Milestone::Endless, HoursOf).Count();
  const auto stuck = std::ranges::count_if(diaries, &Diary::stuck);
  targets.Check(fmt::format("95 % of the {} reach the endless floors", group.manner.name),
                100 * arrived >= 95 * std::ssize(diaries), fmt::format("{} of {}", arrived, diaries.size()));
  // Checked apart from the share above: a single stuck player misses this target even if 95 %
  // arrive.
  targets.Check("none of them is stuck", stuck == 0, std::to_string(stuck));
}

// Limits that bad luck alone doesn't exceed.
void CheckRoughHours(Targets& targets, const Diaries& diaries) {
  // At 100 percent one player outside the hours, or one who never got there, misses the target.
  targets.CheckHours("the first boss falls within two hours", diaries,
                     SampleAt(diaries, Milestone::FirstBoss, HoursAtFirstBoss), 0, 2, 100);
  targets.CheckHours("the dungeon falls after 8 to 30 hours", diaries,
                     SampleAt(diaries, Milestone::Dungeon, HoursOf), 8, 30, 100);
}

void CheckFirstPhase(Targets& targets, const Diaries& diaries) {
  // The milestone's run is the last of the span, so its floor is where the first endless run
  // ended. The target below accepts a median from 12 to 18.
  const Sample floor =
      SampleAt(diaries, Milestone::Endless, [](RunSpan runs) { return double(runs.back().floor); });
  const Sample reactor = WinsAgainst(diaries, "Boss1_Gyy2");
  targets.CheckHours("95 % defeat the first boss within an hour", diaries,
                     SampleAt(diaries, Milestone::FirstBoss, HoursAtFirstBoss), 0, 1, 95);
  targets.CheckHours("the dungeon falls after 10 to 25 hours", diaries,
                     SampleAt(diaries, Milestone::Dungeon, HoursOf), 10, 25, 100);
  targets.CheckStandstill("at most five runs without a step, up to the endless floors", diaries,
                          RunsUpToEndless, 100);
  targets.Check("Boss1_Gyy2 is mostly won by a party not above its level", reactor.Mean() > 0.5,
                fmt::format("{:.0f} % of {} fights", 100 * reactor.Mean(), reactor.Count()));
  targets.Check("the first endless run ends near floor 15", std::abs(floor.Median() - 15) <= 3,
                Spread(floor, 0));
}

void CheckSecondPhase(Targets& targets, const Diaries& diaries, std::map<std::string, MapTally>& maps) {
  Sample hardMaps;
  // Hard maps are those whose weakest enemies are above the first phase's cap. Maps without a
  // plain fight have no mean and stay out.
  for (const MapProfile* map : MapsInOrder())
    if (map->actionRule->MinEnemyLevel() > IGameProgress::FirstPhaseLevelCap &&
        maps[map->mapId].experience.Count() > 0)
      hardMaps.Add(maps[map->mapId].experience.Mean());
  const double city = maps["6city"].experience.Mean();
  // The poorest hard map decides: means of 95 and 140 miss the target if the city pays 100.
  targets.Check(
      "a hard map's fight pays no less than the city's", hardMaps.Percentile(0) >= city,
      fmt::format("{:.0f} to {:.0f} against {:.0f}", hardMaps.Percentile(0), hardMaps.Percentile(100), city));
  // It has twice as many runs, and among a hundred players somebody is unlucky.
  targets.CheckStandstill("95 % have at most five runs without a step in the second phase", diaries,
                          RunsOfSecondPhase, 95);
  const int past = SampleAt(diaries, Milestone::PastFloor50, HoursOf).Count();
  // More than half of the players are needed: 51 of 100 meet it, 50 don't.
  targets.Check("the best party gets past floor 50", 2 * past > std::ssize(diaries),
                fmt::format("{} of {}", past, diaries.size()));
}

void CheckLateGame(Targets& targets, const Group& group) {
  constexpr double MostHoursWithoutNews = 2;
  const auto& [manner, diaries] = group;
  const LateGame late = TallyLateGame(diaries);
  const bool isCareful = &manner == &Manner::Careful;
  // The careless are expected to lose more bags. Too few losses miss the target as well as too
  // many, since a map without risk is out of balance too.
  const double least = isCareful ? 1 : 10, most = isCareful ? 4 : 20, lost = 100 * late.bagLost.Mean();
  targets.Check(fmt::format("after hour 13 the {} lose {} to {} % of their bags", manner.name, least, most),
                lost >= least && lost <= most, fmt::format("{:.1f} %", lost));
  // The worst player decides, and exactly two hours is already a miss.
  targets.Check("none of them spends two hours without anything new",
                late.hoursWithoutNews.Percentile(100) < MostHoursWithoutNews,
                fmt::format("{:.1f} at worst", late.hoursWithoutNews.Percentile(100)));
  // Chance decides the last floors: one lucky descent is worth some hours.
  targets.CheckHours("eight of ten get past floor 50 after 28 to 40 hours", diaries,
                     SampleAt(diaries, Milestone::PastFloor50, HoursOf), 28, 40, 80);
}

void PrintRuns(const Diary& diary) {
  fmt::print("run  hours level heroes   gold  map            fights: odds of those not won, B for a boss\n");
  for (int number = 0; const RunRecord& run : diary.runs) {
    std::string fights;
    // A fight won against a plain squad and then a boss defeated print as "+B+".
    for (const FightRecord& fight : run.fights)
      fights +=
          (fight.isBoss ? "B" : "") +
          (fight.end == FightEnd::Won ? "+" : fmt::format("({} {:.1f})", NameOf(fight.end), fight.odds));
    fmt::print("{:3}{:7.2f}{:6.1f}{:7}{:7}  {:15}{}{}{}\n", ++number, run.hours, run.level, run.heroes,
               run.gold, run.floor > 0 ? fmt::format("floor {}", run.floor) : run.mapId, fights,
               run.keptBag ? "" : ", bag lost", run.steppedForward ? "" : ", no step");
  }
}

}  // namespace

bool ReportGame(const GameOptions& options) {
  const Groups groups = PlayAll(options);
  if (options.players == 1)
    for (const Group& group : groups) PrintRuns(group.diaries.front());
  // The careful players, unless they were skipped. The map table and the phase targets describe
  // this group alone.
  const Diaries& diaries = groups.front().diaries;
  std::map<std::string, MapTally> maps = TallyMaps(diaries);
  PrintMaps(maps, diaries.size());
  PrintMilestones(groups);
  if (!options.stopsAtEndless) PrintLateGame(groups);
  fmt::print("\nTargets\n");
  Targets targets;
  for (const Group& group : groups) {
    CheckArrival(targets, group);
    // Arrival is checked in every mode. A rough report replaces the finer targets with wide
    // limits, and one that stops at the endless floors leaves out the targets that lie beyond
    // them.
    if (options.isRough) CheckRoughHours(targets, group.diaries);
    if (!options.isRough && !options.stopsAtEndless) CheckLateGame(targets, group);
  }
  if (!options.isRough) CheckFirstPhase(targets, diaries);
  if (!options.isRough && !options.stopsAtEndless) CheckSecondPhase(targets, diaries, maps);

  for (const Group& group : groups)
    for (const Diary& diary : group.diaries) {
      if (!diary.stuck && diary.failure.empty()) continue;
      fmt::print("The {} player of seed {} ended after {} runs: {}\n", group.manner.name, diary.seed,
                 diary.runs.size(), diary.stuck ? "stuck" : diary.failure);
      // Only a recorded failure counts here; CheckArrival has already counted the stuck players.
      targets.allMet &= diary.failure.empty();
    }
  return targets.allMet;
}
