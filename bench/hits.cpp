/*
 * Measures the cost of a hit with traits, criticals, dodges and vehicles involved. Two fighters
 * take turns as target and source, and after every fourth hit both are moved on by a second and
 * refilled, so the exchange can last for as many iterations as the library wants.
 */
#include <benchmark/benchmark.h>

#include "characters/character_runtime.h"
#include "characters/character_template.h"

namespace {

// Four traits with typical on-hit work.
struct Tough : CharacterTraitDefinitionSO {
  void OnBeforeTakeDamage(CharacterRuntime&, DamageInfo& info) const override { info.baseDamage *= 0.9f; }
};
struct Nimble : CharacterTraitDefinitionSO {
  float GetDodgeRateCapBonus(const CharacterRuntime&) const override { return 0.1f; }
  void OnBeforeTakeDamage(CharacterRuntime& who, DamageInfo& info) const override {
    // Helps only below 50 health, so the hook's work depends on the state of the fight.
    if (who.Stats().currentHealth < 50) info.targetBonusDodgeRate += 0.1f;
  }
};
struct Keen : CharacterTraitDefinitionSO {
  float GetCriticalRateCapBonus(const CharacterRuntime&) const override { return 0.1f; }
  float GetCriticalDamageCapBonus(const CharacterRuntime&) const override { return 0.5f; }
};
struct Alert : CharacterTraitDefinitionSO {
  void OnAfterTakeDamage(CharacterRuntime& who, const DamageInfo&,
                         const DamageResult& result) const override {
    if (result.isDodged) who.AddTimedState(alert, 1);
  }
  // Made once with the trait, so a dodge doesn't have to build the name again.
  const Name alert = "Alert";
};

// Two riders with opposed cataclysms strike each other, twice a second each.
void BM_Hits(benchmark::State& state) {
  // The traits come before the template and the fighters, which refer to them, and so are
  // destroyed after them.
  const Tough tough;
  const Nimble nimble;
  const Keen keen;
  const Alert alert;
  VehicleDefinitionSO bikes[2];
  bikes[0].variants = {{.cataclysmType = CataclysmType::Weathering, .cataclysmLevel = 1}};
  bikes[1].variants = {{.cataclysmType = CataclysmType::Radiation, .cataclysmLevel = 1}};
  CharacterStatTemplateSO person;
  person.basePhysicalResist = 10;
  person.characterTraits = {&tough, &nimble, &keen, &alert};
  CharacterPtr fighters[2];
  for (int i = 0; i < 2; ++i) {
    fighters[i] = CharacterRuntime::Create(&person);
    fighters[i]->SetVehicle(&bikes[i]);
    fighters[i]->BeginBattleSession();
  }

  int hits = 0, dead = 0;
  for (auto _ : state) {
    CharacterRuntime& target = *fighters[hits % 2];
    // Braces are evaluated from left to right and ++hits stands last, so target and source use the
    // old count: at 0, fighter 1 strikes fighter 0. Each hit gets a new event id.
    DamageInfo hit{.baseDamage = 10,
                   .canCrit = true,
                   .critChance = 0.3f,
                   .critMultiplier = 1.5f,
                   .sourceRuntime = fighters[(hits + 1) % 2],
                   .sourceId = "BasicAttack",
                   .cataclysmEventId = ++hits};
    dead += target.TakeDamage(hit).targetDied;
    // Four hits are two for each fighter, which make up the one second that passes below.
    if (hits % 4) continue;
    for (const CharacterPtr& fighter : fighters) {
      fighter->UpdateTemporaryModifiers(1);
      fighter->Stats().Refill();
    }
  }
  // A death would mean that some hits struck a dead target, so the timing is rejected.
  if (dead) state.SkipWithError("the dead are hit too quickly to count");
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(BM_Hits);

}  // namespace
