/*
 * Times writing and reading the save of a game filled by FillToTheBrim. The data is captured once
 * from a real game, and the fixture then copies it and writes it to a file before each run. Both
 * benchmarks therefore start from the same contents.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "app/game.h"
#include "driver/full_save.h"
#include "engine/core/log.h"
#include "engine/data/files.h"
#include "persistence/save/save_data.h"
#include "persistence/save/save_manager.h"
#include "support/temp_folder.h"

namespace {

const GameSaveData& FullestSave() {
  // The game is built on the first call only; later calls return the same data.
  static const GameSaveData data = [] {
    const Log::Capture quiet;
    const TempFolder folder;
    Game game(folder.Path());
    game.Step(0.02f);
    FillToTheBrim();
    // Game's constructor set this folder for the whole process, so the setting would outlast the
    // local folder.
    Files::SetDataFolder("");
    return SaveManager::Require().CaptureSaveData("", "");
  }();
  return data;
}

// In memory, so that the disk doesn't count.
class SaveBench : public benchmark::Fixture {
 public:
  void SetUp(benchmark::State&) override {
    data = FullestSave();
    // Read needs this file even when the Write benchmark is filtered out.
    files.Write(path, data, failure);
  }
  void TearDown(benchmark::State&) override { std::filesystem::remove_all("/dev/shm/dunrevel-bench"); }

  const std::string path = "/dev/shm/dunrevel-bench/save.dat";
  GameSaveData data;
  SaveFiles files;
  std::string failure;
};

BENCHMARK_DEFINE_F(SaveBench, Write)(benchmark::State& state) {
  for (auto _ : state)
    if (!files.Write(path, data, failure)) return state.SkipWithError(failure.c_str());
}
BENCHMARK_REGISTER_F(SaveBench, Write)->Unit(benchmark::kMillisecond);

BENCHMARK_DEFINE_F(SaveBench, Read)(benchmark::State& state) {
  for (auto _ : state)
    if (!SaveFiles::Read(path, data, failure)) return state.SkipWithError(failure.c_str());
}
BENCHMARK_REGISTER_F(SaveBench, Read)->Unit(benchmark::kMillisecond);

}  // namespace
