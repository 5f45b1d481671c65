// Prints each performance figure beside its target. Google Benchmark options run single benchmarks instead:
//
//   bench/run                           the table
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

#include "app/game.h"
#include "battle/battle_manager.h"
#include "battle/panels/battle_result_panel.h"
#include "battle/show/battle_show.h"
#include "battle/skirmishes.h"
#include "engine/audio/sound_source.h"
#include "engine/core/frame_pacer.h"
#include "engine/draw/screen.h"
#include "inventory/inventory_fillers.h"
#include "items/vehicle_definition.h"
#include "kit/ui_manager.h"
#include "persistence/save/save_manager.h"
#include "screens/vehicles/vehicle_inventory_panel.h"
#include "shell/battle_mode_controller.h"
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
};

// Eight against eight with very high health, half on vehicles: shows all bars, badges, shots and numbers.
void BeginFullestBattle(RunningGame& running) {
  const auto vehicles = Definitions::All<VehicleDefinitionSO>();
  CharacterList players, enemies;
  for (const auto* person : Definitions::All<CharacterStatTemplateSO>()) {
    CharacterList& side = person->isRecruitable ? players : enemies;
    if (side.size() == 8) continue;
    const CharacterPtr fighter = CharacterRuntime::Create(person);
    const VehicleDefinitionSO* vehicle = vehicles[side.size() % vehicles.size()];
    if (side.size() % 2 == 0) fighter->SetVehicle(vehicle, vehicle->variants.back().variantId, 1);
    fighter->Stats().maxHealth.AddModifier({.value = 1000, .type = StatModType::Percent});
    fighter->Stats().currentHealth = fighter->Stats().maxHealth.GetValue();
    side.push_back(fighter);
  }
  running.Fight(players, enemies);
}

// Median and 99th percentile of 1000 frames, in milliseconds without the driver's time.
std::pair<double, double> FramesOfFullestBattle() {
  const Log::Capture quiet;
  RunningGame running;
  const auto screen = Screen::Open({.window = false});
  if (!screen) return {};
  BeginFullestBattle(running);
  std::vector<double> frames;
  for (int i = 0; i < 1100; ++i) {
    if (!running.battle.IsBattleRunning()) BeginFullestBattle(running);
    const auto start = Stopwatch::now();
    running.game.Step(1 / 60.0f);
    const double step = SecondsSince(start);
    screen->Draw(running.game.GetScene());
    // The first frames load pictures.
    if (i >= 100) frames.push_back((step + screen->LastFrame().paintSeconds) * 1000);
  }
  std::ranges::sort(frames);
  return {frames[500], frames[989]};
}

// Percent of a core in the camp while nothing moves, without sound.
double RestingLoad() {
  const Log::Capture quiet;
  RunningGame running;
  const auto screen = Screen::Open({.window = false, .live = true});
  if (!screen) return 0;
  const auto play = [&](float seconds) {
    for (const auto start = Stopwatch::now(); SecondsSince(start) < seconds;) {
      screen->WaitForEvent(FramePacer::RestingFrameSeconds);
      screen->PumpEvents();
      running.game.Step(FramePacer::RestingFrameSeconds);
      screen->Draw(running.game.GetScene());
    }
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

// A child process starts the game and draws its first frame.
int ShowLoginPage(const char* folder) {
  const Log::Capture quiet;
  const auto screen = Screen::Open({.window = false});
  if (!screen) return 1;
  AudioDevice::Open();
  Game game(folder);
  game.Step(1 / 60.0f);
  screen->Draw(game.GetScene());
  screen->Pixel({0, 0});
  _exit(0);
}

double SecondsToLoginPage() {
  double best = 1e9;
  for (int i = 0; i < 5; ++i) {
    const TempFolder folder;
    std::string program = "bench", option = "--login", path = folder.Path();
    char* arguments[] = {program.data(), option.data(), path.data(), nullptr};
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

// Milliseconds to write a save to disk, with all heroes and two of each item in the warehouse.
double SaveTime() {
  const Log::Capture quiet;
  RunningGame running;
  CharacterList everybody;
  for (const auto* person : PlayerManager::Require().sourcePlayerSOList)
    everybody.push_back(CharacterRuntime::Create(person));
  PlayerManager::Require().LoadOwnedCharactersFromSave(everybody, 4, {});
  int failed = 0;
  for (int i = 0; i < 2; ++i)
    InventoryFillers::DebugAddAllItemsToWarehouse(InventoryManager::Require(), 10, failed);
  std::vector<double> saves;
  for (int i = 0; i < 21; ++i) {
    const auto start = Stopwatch::now();
    if (!SaveManager::Require().SaveCurrent()) return 0;
    saves.push_back(SecondsSince(start) * 1000);
  }
  std::ranges::nth_element(saves, saves.begin() + 10);
  return saves[10];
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
    auto& result = UIManager::Require().Registry().Get<BattleResultPanel>();
    while (!result.IsOpen()) running.game.Step(1 / 30.0f);
    running.modes.ExitToMainMenu();
    while (result.IsOpen()) running.game.Step(1 / 30.0f);
  }
}

// Memory growth over a hundred battles after warm-up, in kilobytes.
double GrowthOfHundredBattles() {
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

int PrintTable() {
  bool met = true;
  const double login = SecondsToLoginPage();
  met &= Row("from start to login page", login, "s", login > 0 && login < 1, "below 1 s");
  const auto [frame, slow] = FramesOfFullestBattle();
  met &= Row("a frame of the fullest battle", frame, "ms", frame > 0 && frame < 2, "below 2 ms");
  met &= Row("the slowest in a hundred of them", slow, "ms", slow > 0 && slow < 2, "below 2 ms");
  const double resting = RestingLoad();
  met &= Row("a resting screen, of one core", resting, "%", resting > 0 && resting < 0.5, "below 0.5 %");
  const double list = SlowestFrameOfVehicleList();
  met &= Row("the slowest frame of a list of 100 vehicles", list, "ms", list > 0 && list < 8, "below 8 ms");
  const double speed = BattleSpeed();
  met &=
      Row("a battle without drawing, against real time", speed, "times", speed >= 500, "at least 500 times");
  const double save = SaveTime();
  met &= Row("a save", save, "ms", save > 0 && save < 20, "below 20 ms");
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
  if (count == 3 && std::string(arguments[1]) == "--login") return ShowLoginPage(arguments[2]);
  if (count == 3 && std::string(arguments[1]) == "--battles") return PrintLongRun(std::stoull(arguments[2]));
  benchmark::Initialize(&count, arguments);
  if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 1;
  benchmark::RunSpecifiedBenchmarks();
  return 0;
}
