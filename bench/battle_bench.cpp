#include <benchmark/benchmark.h>
#include <malloc.h>

#include <ctime>

#include "battle/battle_show.h"
#include "battle/skirmishes.h"

namespace {

// Its length in game time; nothing when it doesn't end.
double Fight(Skirmishes& field, uint64_t seed) {
  const Log::Capture quiet;
  const double began = Clock::Now();
  field.Start(seed);
  return field.RunToTheEnd() ? Clock::Now() - began : 0;
}

// A thousand battles that nobody looks at, from the first step to the return to the pools.
void BM_Battles(benchmark::State& state) {
  const BattleShow::Unwatched unseen;
  Skirmishes field;
  double battleSeconds = 0;
  uint64_t seed = 0;
  const std::clock_t start = std::clock();
  for (auto _ : state) {
    const double seconds = Fight(field, ++seed);
    if (seconds == 0) return state.SkipWithError("a battle doesn't end");
    battleSeconds += seconds;
  }
  const double timesFaster = battleSeconds / (double(std::clock() - start) / CLOCKS_PER_SEC);
  state.counters["times faster than real time"] = timesFaster;
  if (timesFaster < 500) state.SkipWithError("slower than a simulation may be");
}
BENCHMARK(BM_Battles)->Iterations(1000)->Unit(benchmark::kMillisecond);

// The same hundred battles again and again: what they took at first is all that they ever take.
void BM_HundredBattles(benchmark::State& state) {
  const BattleShow::Unwatched unseen;
  Skirmishes field;
  size_t before = 0, after = 0;
  for (auto _ : state) {
    for (uint64_t seed = 1; seed <= 100; ++seed) Fight(field, seed);
    field.scene.Step();
    before = std::exchange(after, mallinfo2().uordblks);
  }
  const double growth = double(after) - double(before);
  state.counters["bytes more than before"] = growth;
  if (growth > 1024) state.SkipWithError("battles leave something behind");
}
BENCHMARK(BM_HundredBattles)->Iterations(4)->Unit(benchmark::kMillisecond);

}  // namespace
