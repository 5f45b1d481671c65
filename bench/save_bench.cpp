#include <benchmark/benchmark.h>

#include <filesystem>

#include "app/bootstrap.h"
#include "engine/data/definitions.h"
#include "engine/data/files.h"
#include "persistence/save/save_files.h"

namespace {

// A late-game save: all heroes in full gear, every warehouse page full.
GameSaveData FullGame() {
  const std::vector<AffixSaveData> affixes(4, {.affixId = "Affix_Attack_Percent", .value = 0.123f});
  const InventoryItemSaveData item{.itemId = "Equipment_0001", .affixes = affixes};
  const InventoryPageSaveData page{10, 12, std::vector(40, item)};
  GameSaveData data;
  CharacterSaveData hero{.characterId = "P_001"};
  hero.equipments.assign(6, {.itemId = "Equipment_0001", .affixes = affixes});
  data.characters.assign(20, hero);
  data.inventory.bag = page;
  for (auto* pages :
       {&data.inventory.consumablePages, &data.inventory.equipmentPages, &data.inventory.materialPages,
        &data.inventory.buildingMaterialPages, &data.inventory.questItemPages,
        &data.inventory.miscellaneousPages, &data.inventory.reagentPages, &data.inventory.charmPages})
    pages->assign(4, page);
  data.vehicles.ownedVehicles.resize(100);
  return data;
}

// In memory, so that the disk doesn't count.
class SaveBench : public benchmark::Fixture {
 public:
  void SetUp(benchmark::State&) override {
    if (Definitions::Named("SaveSettings").empty()) {
      RegisterDefinitionClasses();
      Definitions::Load(Files::Asset("definitions/persistence"));
    }
    files.Write(path, data, failure);
  }
  void TearDown(benchmark::State&) override { std::filesystem::remove_all("/dev/shm/dunrevel-bench"); }

  const std::string path = "/dev/shm/dunrevel-bench/save.dat";
  GameSaveData data = FullGame();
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
