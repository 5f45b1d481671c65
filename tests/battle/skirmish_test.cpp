/*
 * Plays whole seeded battles to their end and checks two promises: they leave nothing behind, and
 * they run the same whether or not anybody watches. The first test shares one field between all
 * battles to catch leftovers, while the second builds a new field for each run.
 */
#include "battle/skirmishes.h"

#include <gtest/gtest.h>

#include "battle/show/battle_show.h"
#include "battle/show/battle_temporary_objects.h"

namespace {

TEST(Skirmish, EveryBattleEndsAndLeavesNothingBehind) {
  const Log::Capture quiet;
  const BattleShow::Unwatched unseen;
  Skirmishes field;
  int objects = 0;
  for (int round = 0; round < 2; ++round) {  // in the second the pools are as large as they ever need to be
    for (uint64_t seed = 1; seed <= 30; ++seed) {
      SCOPED_TRACE(seed);
      field.Start(seed);
      EXPECT_TRUE(field.RunToTheEnd(95));
      EXPECT_EQ(field.battle.teams.SpawnedCount(), 0);
      EXPECT_EQ(BattleTemporaryObjectRegistry::Count(), 0);
      for (const BattleUnitPtr& unit : field.battle.units.all)
        EXPECT_FALSE(unit->BlocksCell() && !unit->character->IsAlive()) << unit->character->CharacterId();
      field.scene.Step();
    }
    // Both rounds use the same seeds, so the second should need no more objects than the first
    // left behind. Growth would mean that something is not returned.
    if (round == 0) objects = field.scene.ObjectCount();
  }
  EXPECT_EQ(field.scene.ObjectCount(), objects);
  EXPECT_EQ(quiet.Count(Log::Level::Error), 0);
}

// Watching must not change a battle: simulations predict what players see.
TEST(Skirmish, RunsTheSameWatchedAndUnwatched) {
  const Log::Capture quiet;
  // Sums up a battle as text: outcome, time of the end and each character's totals. Any difference
  // between two runs then fails with a readable message.
  auto story = [](uint64_t seed) {
    Skirmishes field;
    field.Start(seed);
    field.RunToTheEnd();
    std::string told =
        fmt::format("{} after {:.3f} s:", NameOf(field.outcome.value_or(BattleOutcome::None)), Clock::Now());
    for (const auto& one : field.battle.LastBattleDamageStatistics().characterStatistics)
      told += fmt::format(" {} dealt {} took {} healed {};", one.characterId, one.damageDealt.TotalDamage(),
                          one.damageTaken.TotalDamage(), one.effectiveHealing);
    return told;
  };
  for (uint64_t seed = 1; seed <= 20; ++seed) {
    const std::string watched = story(seed);
    // Declared inside the loop so that it ends with this seed and the next first run is watched
    // again.
    const BattleShow::Unwatched unseen;
    EXPECT_EQ(story(seed), watched) << "seed " << seed;
  }
}

}  // namespace
