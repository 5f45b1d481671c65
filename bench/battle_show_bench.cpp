/*
 * Times the frames of a crowded battle and reports an error when they average more than two
 * milliseconds. FullField builds the managers and the battle scene once on a screen without a
 * window, and Begin lines up new fighters whenever no battle is running. The measured time is the
 * scene's step plus the painting, so setting up a battle isn't counted.
 */
#include <benchmark/benchmark.h>

#include <chrono>

#include "battle/battle_manager.h"
#include "battle/battle_scene.h"
#include "economy/vehicle_definition.h"
#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "engine/core/scene.h"
#include "engine/draw/screen.h"
#include "shell/game.h"

namespace {

// Eight against eight who hardly ever fall, half of them on vehicles: all bars, badges, shots and numbers.
struct FullField {
  // Declared first, so it is there before the other members are built and goes after them.
  const Log::Capture quiet;
  std::unique_ptr<Screen> screen = Screen::Open({.window = false});
  Scene scene;
  BattleManager& battle = BuildBattleManager(scene.Root().AddChild("Managers"));

  FullField() {
    LoadContent();
    Random::Seed(7);
    BuildBattleScene(scene.Root().AddChild("BattleRoot"), battle);
  }

  void Begin() {
    const auto vehicles = Definitions::All<VehicleDefinitionSO>();
    CharacterList players, enemies;
    for (const auto* person : Definitions::All<CharacterStatTemplateSO>()) {
      CharacterList& side = person->isRecruitable ? players : enemies;
      if (side.size() == 8) continue;
      const CharacterPtr fighter = CharacterRuntime::Create(person);
      const VehicleDefinitionSO* vehicle = vehicles[side.size() % vehicles.size()];
      // Fighters 0, 2, 4 and 6 of a side ride, each with the last variant of the vehicle.
      if (side.size() % 2 == 0) fighter->SetVehicle(vehicle, vehicle->variants.back().variantId, 1);
      fighter->Stats().maxHealth.AddModifier({.value = 1000, .type = StatModType::Percent});
      // Set after the modifier, so that the fighter starts with the raised maximum.
      fighter->Stats().currentHealth = fighter->Stats().maxHealth.GetValue();
      side.push_back(fighter);
    }
    battle.SetEnemyCharacterList(enemies);
    battle.SetPendingMapParty(players, 8);
    battle.StartBattle();
  }
};

void BM_FullestBattleFrame(benchmark::State& state) {
  FullField field;
  double total = 0;
  for (auto _ : state) {
    if (!field.battle.IsBattleRunning()) field.Begin();
    const auto start = std::chrono::steady_clock::now();
    field.scene.Step();
    const std::chrono::duration<double> step = std::chrono::steady_clock::now() - start;
    field.screen->Draw(field.scene);
    const double seconds = step.count() + field.screen->LastFrame().paintSeconds;
    total += seconds;
    state.SetIterationTime(seconds);
  }
  // Judges the average: 4000 frames may take 8 seconds in total, and single slow frames are
  // forgiven.
  if (total / double(state.iterations()) > 0.002) state.SkipWithError("a phone would stutter");
}
BENCHMARK(BM_FullestBattleFrame)->Iterations(4000)->UseManualTime()->Unit(benchmark::kMicrosecond);

}  // namespace
