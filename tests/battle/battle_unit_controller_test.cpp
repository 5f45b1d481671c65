/*
 * Checks the timing of a unit's turns: striking, resting, walking, being slowed, stunned or
 * revived. Start places a striker and a passive victim in an arena, and each resolved hit on the
 * victim is noted in seconds since the start. The tests then run the scene and compare those
 * times, with some tolerance for the length of a frame.
 */
#include "battle/units/battle_unit_controller.h"

#include <gtest/gtest.h>

#include "battle/arena.h"

namespace {

// Two adjacent units; the first strikes every second.
struct ControllerTest : testing::Test {
  // Makes the victim a mere target: it has too much health to die, cannot move and is stunned for
  // longer than any test runs. A second Start needs the battle stopped first and hits cleared.
  void Start(const CharacterPtr& striker, Vec2Int at = {2, 2}) {
    victim = arena.Hero("B", [](auto& who) {
      who.baseMaxHealth = 1e6f;
      who.baseMoveRange = 0;
    });
    victim->DamageResolved.Always([this](auto&&...) { hits.push_back(Clock::Now() - begin); });
    begin = Clock::Now();
    ASSERT_TRUE(arena.Start({striker}, {victim}, {at}, {{3, 2}}));
    victim->ApplyStun(1000, {});
  }
  // Needs two hits; with fewer, at throws.
  double Rest() const { return hits.at(hits.size() - 1) - hits.at(hits.size() - 2); }

  const Log::Capture quiet;
  std::vector<double> hits;
  Arena arena;
  CharacterPtr victim;
  double begin = 0;
};

TEST_F(ControllerTest, ThePauseCountsFromTheEndOfTheAction) {
  const struct {
    bool motion;
    // With motion the second of rest begins after lunge and recoil: 1 + 0.26 + 0.2 = 1.46.
    double rest;
  } cases[] = {{false, 1}, {true, 1.46}};  // a lunge of 0.26 s, a recoil of 0.2 s
  for (const auto& c : cases) {
    hits.clear();
    arena.battle.settings.enableBattleMotion = c.motion;
    Start(arena.Hero("A"));
    arena.scene.Run(4);
    EXPECT_LE(hits.at(0), 0.15 + 0.26 + 0.05);
    EXPECT_NEAR(Rest(), c.rest, 0.07);
    arena.battle.StopBattle();
  }
}

TEST_F(ControllerTest, ASlowHoldsAUnitBackOnlyWhileItLasts) {
  const CharacterPtr striker = arena.Hero("A");
  Start(striker);
  while (hits.empty()) arena.scene.Step();
  for (const char* source : {"Mud", "Ice"})
    striker->Stats().attackSpeedMultiplier.AddModifier({.value = -0.5f,
                                                        .type = StatModType::Percent,
                                                        .duration = StatModDuration::Temporary,
                                                        .sourceType = StatModSourceType::Debuff,
                                                        .sourceID = source,
                                                        .remainingDuration = 2});
  // Unslowed, the next hit would come after 1.46 s at the latest. One hit at 1.9 s shows the slows
  // at work; the second by 2.9 s shows that the wait shortens as soon as they run out at 2 s.
  arena.scene.Run(1.9f);
  EXPECT_EQ(hits.size(), 1u);
  arena.scene.Run(1);
  EXPECT_EQ(hits.size(), 2u);
}

TEST_F(ControllerTest, AStunnedUnitWaits) {
  const CharacterPtr striker = arena.Hero("A");
  Start(striker);
  striker->ApplyStun(2, {});
  arena.scene.Run(3);
  // The stun of 2 s and then the lunge of 0.26 s.
  EXPECT_NEAR(hits.at(0), 2.26, 0.1);
}

TEST_F(ControllerTest, WalksIntoRangeAndLosesNoTimeThere) {
  Start(arena.Hero("A", [](auto& who) { who.baseMoveRange = 2; }), {0, 2});
  const BattleUnitPtr walker = arena.Unit(BattleSide::Player);
  while (hits.empty() && Clock::Now() < begin + 5) arena.scene.Step();
  EXPECT_EQ(walker->GridPosition(), (Vec2Int{2, 2}));
  // A short delay, a walk of two cells and a lunge, with no second of rest between walk and
  // strike.
  EXPECT_NEAR(hits.at(0), 0.075 + 0.16 + 0.26, 0.15);

  // One that doesn't arrive rests before it goes on.
  arena.battle.StopBattle();
  hits.clear();
  Start(arena.Hero("A"), {0, 2});
  arena.scene.Run(1);
  // One cell per walk leaves this striker out of reach, so no hit can have happened yet.
  EXPECT_EQ(arena.Unit(BattleSide::Player)->GridPosition(), (Vec2Int{1, 2}));
  EXPECT_TRUE(hits.empty());
}

TEST_F(ControllerTest, ARevivedUnitActsAgain) {
  const CharacterPtr striker = arena.Hero("A");
  Start(striker);
  // Keeps a living unit on the player's side while the striker is down.
  ASSERT_TRUE(arena.battle.RegisterPlayerUnit(arena.Hero("C"), {0, 0}));
  // Must be in place before the deadly hit, so that the death is one that can be undone.
  striker->AddTimedState(TimedState::PendingRevive, 5);
  striker->ReceiveDamage({.baseDamage = 1e6f, .type = DamageType::True});
  arena.scene.Run(1);
  EXPECT_TRUE(hits.empty());
  striker->OwnerCharacter()->TryReviveInBattle(1, {});
  arena.scene.Run(1);
  EXPECT_FALSE(hits.empty());
}

}  // namespace
