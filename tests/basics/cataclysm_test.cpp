/*
 * Checks the rules of the cataclysm types: who counters whom, how many stacks a source applies and
 * for how long, and how strong they get. It then follows a CataclysmStackRuntime through adding,
 * ticking, consuming and running out, and TimedStates through overlapping additions.
 */
#include "basics/cataclysm.h"

#include <gtest/gtest.h>

#include "characters/timed_states.h"

namespace {

using enum CataclysmType;

TEST(Cataclysm, EachTypeCountersExactlyOneOther) {
  // Each type counters the next one, and the last counters the first.
  const CataclysmType cycle[] = {Radiation, Ossification, Weathering, PyroErosion, Frostbite};
  for (int i = 0; i < 5; ++i)
    for (int j = 0; j < 5; ++j) {
      // Adding 5 keeps the remainder from being negative: for Frostbite against Radiation, (0 - 4
      // + 5) % 5 = 1, an advantage. A result of 4 means that the target is one step behind and
      // counters the attacker.
      const int ahead = (j - i + 5) % 5;
      const float expected = ahead == 1 ? 1.2f : ahead == 4 ? 0.8f : 1;
      EXPECT_EQ(CataclysmResolver::GetDamageMultiplier(cycle[i], cycle[j]), expected) << i << j;
    }
  EXPECT_EQ(CataclysmResolver::GetDamageMultiplier(Weathering, None), 1.2f);
  EXPECT_EQ(CataclysmResolver::GetDamageMultiplier(None, Weathering), 0.8f);
  EXPECT_EQ(CataclysmResolver::GetDamageMultiplier(None, None), 1);
}

TEST(Cataclysm, SourceLevelSetsStackCountAndDuration) {
  const struct {
    int level, neutral, advantage, disadvantage;
    // Levels outside 1 to 3 count as the nearest of them. An advantage adds a stack and a
    // disadvantage takes one away, but at least one is left.
    float duration;
  } cases[] = {{0, 1, 2, 1, 3}, {1, 1, 2, 1, 3}, {2, 2, 3, 1, 4}, {3, 3, 4, 2, 5}, {7, 3, 4, 2, 5}};
  for (const auto& c : cases) {
    // For stacks, a target of type None is neutral, although Weathering gets a damage bonus
    // against None above.
    EXPECT_EQ(CataclysmResolver::GetStackCount(c.level, Radiation, None), c.neutral) << c.level;
    EXPECT_EQ(CataclysmResolver::GetStackCount(c.level, Radiation, Ossification), c.advantage) << c.level;
    EXPECT_EQ(CataclysmResolver::GetStackCount(c.level, Radiation, Frostbite), c.disadvantage) << c.level;
    EXPECT_EQ(CataclysmResolver::GetStackDuration(c.level), c.duration) << c.level;
  }
}

TEST(Cataclysm, EffectsGrowWithStacksUpToACap) {
  const struct {
    float (*effect)(int);
    float atOne, cap;
    int capReachedAt;
  } cases[] = {
      {CataclysmResolver::GetRadiationDamagePercent, 0.012f, 0.07f, 30},
      {CataclysmResolver::GetPyroErosionExplosionDamagePercent, 0.01f, 0.35f, 35},
      {CataclysmResolver::GetPyroErosionHealReductionPercent, 0.02f, 0.6f, 30},
      {CataclysmResolver::GetFrostbiteAttackSpeedReductionPercent, 0.12f, 0.7f, 30},
      {CataclysmResolver::GetFrostbiteBurstDamagePercent, 0.01f, 0.35f, 35},
      {CataclysmResolver::GetWeatheringDodgeReductionPercent, 0.12f, 0.7f, 30},
      {CataclysmResolver::GetWeatheringPhysicalResistReductionPercent, 0.01f, 0.4f, 40},
      {CataclysmResolver::GetWeatheringMagicalResistReductionPercent, 0.01f, 0.4f, 40},
      {CataclysmResolver::GetOssificationDamageImmunityPercent, 0.06f, 0.4f, 35},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(c.effect(0), 0) << &c - cases;
    EXPECT_FLOAT_EQ(c.effect(1), c.atOne) << &c - cases;
    // One stack less must still be clearly below the cap, so capReachedAt is the first count that
    // reaches it.
    EXPECT_LT(c.effect(c.capReachedAt - 1), c.cap - 0.001f) << &c - cases;
    EXPECT_FLOAT_EQ(c.effect(c.capReachedAt), c.cap) << &c - cases;
    EXPECT_FLOAT_EQ(c.effect(100), c.cap) << &c - cases;
  }
}

TEST(CataclysmStacks, ShareOneTimer) {
  CataclysmStackRuntime stack(Frostbite);
  const int cap = CataclysmResolver::GetMaxStackCount(Frostbite);
  stack.AddStacks(28, 4.5f, 2, "first", nullptr, cap);
  // 28 + 5 stacks are cut to 30. The longer duration and the higher level stay, while the source
  // is the latest one.
  stack.AddStacks(5, 3, 1, "second", nullptr, cap);
  EXPECT_EQ(stack.StackCount(), 30);
  EXPECT_EQ(stack.RemainingDuration(), 4.5f);
  EXPECT_EQ(stack.HighestRecentSourceLevel(), 2);
  EXPECT_EQ(stack.LastSourceId(), Name("second"));

  // Of 2.5 s at one tick a second, 0.5 s are carried over, so the next 0.5 s complete a third
  // tick. The duration isn't touched by this.
  EXPECT_EQ(stack.ConsumeEffectTicks(2.5f, 1), 2);  // a long frame yields every tick
  EXPECT_EQ(stack.ConsumeEffectTicks(0.5f, 1), 1);

  // Leaves 10 stacks, so it is the timer that ends them: 4.5 - 4 = 0.5 s remain, and the next
  // second uses them up.
  stack.ConsumeStacks(20);
  stack.Tick(4);
  EXPECT_TRUE(stack.IsActive());
  stack.Tick(1);
  EXPECT_FALSE(stack.IsActive());
  EXPECT_EQ(stack.StackCount(), 0);
  EXPECT_EQ(stack.Type(), Frostbite);

  stack.AddStacks(2, 0, 1, "third", nullptr, cap);
  EXPECT_TRUE(stack.IsActive());
  // Asking for more than the 2 stacks there are takes them all and clears the source too.
  stack.ConsumeStacks(9);
  EXPECT_FALSE(stack.IsActive());
  EXPECT_TRUE(stack.LastSourceId().IsBlank());
}

TEST(TimedStates, AreNeverShortened) {
  TimedStates states;
  states.Add("stun", 3);
  states.Add("stun", 1);
  EXPECT_EQ(states.Remaining("stun"), 3);
  // The longer time replaces the old one and isn't added to it: after one second 4 s remain, not
  // 7.
  states.Add("stun", 5);
  // A state of length 0 holds until the next countdown.
  states.Add("blink", 0);
  states.Add("  ", 5);
  EXPECT_TRUE(states.Has("blink"));
  EXPECT_FALSE(states.Has("  "));
  states.CountDown(1);
  EXPECT_FALSE(states.Has("blink"));
  EXPECT_EQ(states.Remaining("stun"), 4);
  states.Remove("stun");
  EXPECT_FALSE(states.Has("stun"));
}

}  // namespace
