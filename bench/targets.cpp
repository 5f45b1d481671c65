// Prints each performance figure beside its target. Google Benchmark options run single benchmarks instead:
//
//   bench/run                           the table
//   bench/run --save, --battle          its rows on the fullest save, on the fullest battle
//   bench/run --benchmark_filter=Save   the benchmarks whose names match
#include <benchmark/benchmark.h>
#include <malloc.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <set>
#include <thread>

#include "app/game.h"
#include "app/main_loop.h"
#include "battle/battle_manager.h"
#include "battle/panels/battle_result_panel.h"
#include "battle/show/battle_show.h"
#include "battle/skirmishes.h"
#include "driver/full_save.h"
#include "engine/audio/mixer.h"
#include "engine/draw/screen.h"
#include "items/vehicle_definition.h"
#include "kit/ui_manager.h"
#include "persistence/save/save_manager.h"
#include "screens/vehicles/vehicle_inventory_panel.h"
#include "shell/login_home_page.h"
#include "shell/modes/battle_mode_controller.h"
#include "support/temp_folder.h"

namespace {

using Stopwatch = std::chrono::steady_clock;
double SecondsSince(Stopwatch::time_point start) {
  return std::chrono::duration<double>(Stopwatch::now() - start).count();
}

// The whole game, past its login page, with a folder of its own.
struct RunningGame {
  TempFolder folder;
  Game game{folder.Path()};
  BattleModeController& modes = BattleModeController::Require();
  BattleManager& battle = *modes.battleManager;

  RunningGame() {
    Random::Seed(7);
    game.GetScene().FindObject("LoginHomePage")->SetActive(false);
    game.Step(0.02f);
  }
  ~RunningGame() { Files::SetDataFolder(""); }

  void Fight(const CharacterList& players, const CharacterList& enemies) {
    modes.encounters.StartBattleAgainst(enemies);
    battle.SetPendingMapParty(players, 8);
    while (!battle.IsBattleRunning()) game.Step(0.02f);
  }
  // Waits for the battle's end and returns to the camp.
  void LeaveBattle() {
    auto& result = UIManager::Require().Registry().Get<BattleResultPanel>();
    while (!result.IsOpen()) game.Step(1 / 30.0f);
    modes.ExitToMainMenu();
    while (result.IsOpen()) game.Step(1 / 30.0f);
  }
};

// Every enemy that has a skill, in squads of eight; the last is filled up from the first.
std::vector<CharacterList> SquadsOfAllSkills() {
  auto casters = Definitions::All<CharacterStatTemplateSO>();
  std::erase_if(casters, [](auto* one) { return one->isRecruitable || !one->primarySkillConfig.definition; });
  std::vector<CharacterList> squads((casters.size() + 7) / 8);
  for (size_t i = 0; i < squads.size() * 8; ++i)
    squads[i / 8].push_back(EnemyDatabase::Require().CreateRuntime(casters[i % casters.size()], 50, true));
  return squads;
}

// Nobody dies or runs out of mana, so the field stays full and every skill comes again and again.
void KeepFighting(const CharacterList& fighters) {
  for (const CharacterPtr& fighter : fighters) {
    CharacterStats& stats = fighter->Stats();
    if (stats.maxHealth.GetValue() < 1e6f)
      stats.maxHealth.AddModifier({.value = 1e6f, .type = StatModType::Flat});
    stats.currentHealth = stats.maxHealth.GetValue() * 0.4f;  // wounded, for the skills that wait for that
    stats.currentMana = stats.maxMana.GetValue();
  }
}

struct BattleFrames {
  double median = 0, slow = 0;             // of the worst squad, in milliseconds without the driver's time
  std::set<std::string> skilled, casting;  // active skills: all on the field, and those that were cast
};

// The eight heroes of the fullest save against one squad, for 30 seconds.
void MeasureBattle(RunningGame& running, Screen& screen, const CharacterList& enemies, BattleFrames& result) {
  const CharacterList heroes = PlayerManager::Require().PlayerCharacterList();
  running.Fight(heroes, enemies);
  std::vector<double> frames;
  for (int i = 0; i < 1800 && running.battle.IsBattleRunning(); ++i) {
    KeepFighting(heroes);
    KeepFighting(enemies);
    const auto start = Stopwatch::now();
    running.game.Step(1 / 60.0f);
    const double step = SecondsSince(start);
    screen.Draw(running.game.GetScene());
    // The first frames load pictures.
    if (i >= 100) frames.push_back((step + screen.LastFrame().paintSeconds) * 1000);
    if (screen.LastFrame().loading) std::this_thread::sleep_until(start + std::chrono::microseconds(16667));
    for (const BattleUnitPtr& unit : running.battle.units.all) {
      const SkillDefinitionSO* skill = unit->character->Template().primarySkillConfig.definition;
      if (!skill || skill->descriptionTemplate.find("被动") != std::string::npos) continue;  // never cast
      result.skilled.insert(skill->name);
      if (unit->body && unit->body->cast.IsCasting()) result.casting.insert(skill->name);
    }
  }
  std::ranges::sort(frames);
  result.median = std::max(result.median, frames.at(frames.size() / 2));
  result.slow = std::max(result.slow, frames.at(frames.size() * 99 / 100));
  running.battle.DebugForceEndBattle(BattleOutcome::PlayerWin);
  running.LeaveBattle();
}

BattleFrames FramesOfFullestBattles() {
  const Log::Capture quiet;
  RunningGame running;
  const auto screen = Screen::Open({.window = false, .live = true, .rendered = false});
  if (!screen) return {};
  FillToTheBrim();
  BattleFrames result;
  for (const CharacterList& squad : SquadsOfAllSkills()) MeasureBattle(running, *screen, squad, result);
  return result;
}

// Percent of a core in the camp while nothing moves, without sound.
double RestingLoad() {
  const Log::Capture quiet;
  RunningGame running;
  const auto screen = Screen::Open({.window = false, .live = true});
  if (!screen) return 0;
  MainLoop loop(running.game.GetScene(), *screen);
  const auto play = [&](float seconds) {
    for (const auto start = Stopwatch::now(); SecondsSince(start) < seconds;) loop.RunFrame();
  };
  play(4);  // until the menu has slid in and all pictures are loaded
  const std::clock_t before = std::clock();
  play(5);
  return double(std::clock() - before) / CLOCKS_PER_SEC / 5 * 100;
}

// The slowest frame while a list of 100 different vehicles opens and scrolls to its end, in milliseconds
// without the driver's time.
double SlowestFrameOfVehicleList() {
  const Log::Capture quiet;
  RunningGame running;
  const auto screen = Screen::Open({.window = false, .live = true});
  if (!screen) return 0;
  const auto vehicles = Definitions::All<VehicleDefinitionSO>();
  VehicleInventoryManager& owned = VehicleInventoryManager::Require();
  for (size_t i = 0; !owned.IsFull(); ++i) {
    const VehicleDefinitionSO* vehicle = vehicles[i % vehicles.size()];
    owned.AddVehicle(vehicle, vehicle->variants[i / vehicles.size() % vehicle->variants.size()].variantId);
  }
  constexpr int OpeningFrame = 60, ScrollStep = 80;
  auto& panel = *FindPanel<VehicleInventoryPanel>();
  double slowest = 0;
  for (int i = 0; i < 450; ++i) {
    const auto start = Stopwatch::now();
    if (i == OpeningFrame) panel.Open();
    if (i > OpeningFrame + 30)
      panel.Object().FindInChildren<ScrollView>()->SetOffset(float((i - OpeningFrame - 30) * ScrollStep));
    running.game.Step(1 / 60.0f);
    const double step = SecondsSince(start);
    screen->Draw(running.game.GetScene());
    if (i >= OpeningFrame) slowest = std::max(slowest, (step + screen->LastFrame().paintSeconds) * 1000);
  }
  return slowest;
}

// Speed of undrawn battles, as a multiple of real time.
double BattleSpeed(uint64_t battles = 500) {
  const BattleShow::Unwatched unseen;
  Skirmishes field;
  double seconds = 0;
  const auto start = Stopwatch::now();
  for (uint64_t seed = 1; seed <= battles; ++seed) {
    const Log::Capture quiet;
    const double began = Clock::Now();
    field.Start(seed);
    if (!field.RunToTheEnd() || quiet.Count(Log::Level::Error) > 0) return 0;
    seconds += Clock::Now() - began;
  }
  return seconds / SecondsSince(start);
}

// A child process starts the game and draws its first frame: the login page, or the camp of the saved game.
int ShowFirstFrame(const char* folder, bool load) {
  const Log::Capture quiet;
  const auto screen = Screen::Open({.window = false});
  if (!screen) return 1;
  Mixer::Open();
  Game game(folder);
  game.Step(1 / 60.0f);
  if (load) {
    game.GetScene().FindObject("LoginHomePage")->Get<LoginHomePage>().LoginWithChannel("offline");
    game.Step(1 / 60.0f);
    if (!VehicleInventoryManager::Require().IsFull()) return 1;
    game.Step(1 / 60.0f);
  }
  screen->Draw(game.GetScene());
  screen->Pixel({0, 0});
  _exit(0);
}

double SecondsToFirstFrame(std::string option, std::string folder) {
  double best = 1e9;
  for (int i = 0; i < 5; ++i) {
    std::string program = "bench";
    char* arguments[] = {program.data(), option.data(), folder.data(), nullptr};
    const auto start = Stopwatch::now();
    pid_t child = 0;
    int status = 1;
    if (posix_spawn(&child, "/proc/self/exe", nullptr, nullptr, arguments, environ) == 0)
      waitpid(child, &status, 0);
    if (status != 0) return 0;
    best = std::min(best, SecondsSince(start));
  }
  return best;
}

// The median of 21 runs; 0 when one fails.
double MedianMilliseconds(const std::function<bool()>& work) {
  std::vector<double> times;
  for (int i = 0; i < 21; ++i) {
    const auto start = Stopwatch::now();
    if (!work()) return 0;
    times.push_back(SecondsSince(start) * 1000);
  }
  std::ranges::nth_element(times, times.begin() + 10);
  return times[10];
}

// A hundred battles on the screen, from the camp and back.
void FightHundredTimes(RunningGame& running) {
  for (uint64_t seed = 1; seed <= 100; ++seed) {
    const Log::Capture quiet;
    Random::Seed(seed);
    CharacterList players;
    for (const auto* person : PlayerManager::Require().sourcePlayerSOList)
      if (players.size() < 4) players.push_back(CharacterRuntime::Create(person));
    running.Fight(players, EnemyDatabase::Require().CreateRandomRuntimes(3, true, 1));
    running.battle.SetBattleSpeedLevel(3);
    running.LeaveBattle();
  }
}

// Memory growth over a hundred battles after warm-up, in kilobytes.
double GrowthOfHundredBattles() {
  const Log::Capture quiet;
  RunningGame running;
  for (int i = 0; i < 5; ++i) FightHundredTimes(running);
  const size_t before = mallinfo2().uordblks;
  FightHundredTimes(running);
  return (double(mallinfo2().uordblks) - double(before)) / 1024;
}

bool Row(const char* what, double measured, const char* unit, bool met, const char* target) {
  std::printf("%-44s %10.2f %-6s %-20s %s\n", what, measured, unit, target, met ? "" : "MISSED");
  std::fflush(stdout);
  return met;
}

bool PrintRowsOfFullestSave() {
  const Log::Capture quiet;
  RunningGame running;
  FillToTheBrim();
  const double save = MedianMilliseconds([] { return SaveManager::Require().SaveCurrent(); });
  const double login = SecondsToFirstFrame("--login", running.folder.Path());
  const double camp = SecondsToFirstFrame("--camp", running.folder.Path());
  bool met = Row("from start to login page", login, "s", login > 0 && login < 1, "below 1 s");
  met &= Row("from start to the camp of the fullest save", camp, "s", camp > 0 && camp < 1, "below 1 s");
  met &= Row("writing the fullest save", save, "ms", save > 0 && save < 20, "below 20 ms");
  return met;
}

bool PrintRowsOfFullestBattles() {
  const auto [frame, slow, skilled, casting] = FramesOfFullestBattles();
  bool met = Row("a frame of the fullest battle", frame, "ms", frame > 0 && frame < 2, "below 2 ms");
  met &= Row("the slowest in a hundred of them", slow, "ms", slow > 0 && slow < 2, "below 2 ms");
  met &= Row("active skills cast in them", double(casting.size()), "", casting == skilled,
             fmt::format("all {}", skilled.size()).c_str());
  for (const std::string& id : skilled)
    if (!casting.contains(id)) std::printf("  %s was never cast\n", id.c_str());
  return met;
}

int PrintTable() {
  bool met = PrintRowsOfFullestSave();
  met &= PrintRowsOfFullestBattles();
  const double resting = RestingLoad();
  met &= Row("a resting screen, of one core", resting, "%", resting > 0 && resting < 0.5, "below 0.5 %");
  const double list = SlowestFrameOfVehicleList();
  met &= Row("the slowest frame of a list of 100 vehicles", list, "ms", list > 0 && list < 8, "below 8 ms");
  const double speed = BattleSpeed();
  met &=
      Row("a battle without drawing, against real time", speed, "times", speed >= 500, "at least 500 times");
  const double growth = GrowthOfHundredBattles();
  met &= Row("growth in memory over a hundred battles", growth, "KB", growth < 1, "none");
  return met ? 0 : 1;
}

int PrintLongRun(uint64_t battles) {
  const double speed = BattleSpeed(battles);
  return Row("seeded battles, against real time", speed, "times", speed >= 2000, "at least 2000 times") ? 0
                                                                                                        : 1;
}

}  // namespace

int main(int count, char** arguments) {
  if (count == 1) return PrintTable();
  if (count == 2 && std::string(arguments[1]) == "--save") return !PrintRowsOfFullestSave();
  if (count == 2 && std::string(arguments[1]) == "--battle") return !PrintRowsOfFullestBattles();
  if (count == 3 && std::string(arguments[1]) == "--login") return ShowFirstFrame(arguments[2], false);
  if (count == 3 && std::string(arguments[1]) == "--camp") return ShowFirstFrame(arguments[2], true);
  if (count == 3 && std::string(arguments[1]) == "--battles") return PrintLongRun(std::stoull(arguments[2]));
  benchmark::Initialize(&count, arguments);
  if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 1;
  benchmark::RunSpecifiedBenchmarks();
  return 0;
}
