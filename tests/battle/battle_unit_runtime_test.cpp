/*
 * Checks how a unit picks its target, when it uses its skill and how its cooldowns change. The
 * fixture holds one player's unit and a growing list of enemies; selection gets the list, a
 * distance function and a range, and returns a target. Deciding on an action builds on that
 * selection and adds the skill, whose modules may veto the cast or name a target of their own.
 * Times are passed in or taken from the global clock.
 */
#include "battle/units/battle_unit_runtime.h"

#include <gtest/gtest.h>

#include "battle/arena.h"

namespace {

// A unit at (0, 2), five columns of enemies to choose from.
struct BattleUnitTest : testing::Test {
  BattleUnitPtr Add(Vec2Int cell, float health = 100) {
    enemies.push_back(PlainUnit(who, BattleSide::Enemy, cell));
    enemies.back()->character->Stats().currentHealth = health;
    // Health set to 0 by hand is followed by a real hit, so that the unit goes through the
    // ordinary handling of damage.
    if (health <= 0) enemies.back()->character->TakeDamage({.baseDamage = 1, .type = DamageType::True});
    return enemies.back();
  }
  // Leaving out the policy makes the unit use the one its character currently has.
  BattleUnitPtr Choose(int range, BattleUnitRuntime::Policy policy = {}) const {
    return unit->SelectTargetForRange(enemies, distance, range, policy);
  }

  CharacterStatTemplateSO who = PlainPerson("A");
  // Built from who, which therefore has to be declared before it.
  BattleUnitPtr unit = PlainUnit(who, BattleSide::Player, {0, 2});
  BattleUnitList enemies;
  // Reads unit at the time of the call, so a test may replace the unit and go on using the same
  // function.
  BattleUnitRuntime::DistanceTo distance = [this](const BattleUnitRuntime& other) {
    return BattleGrid::GetGridDistance(unit.get(), &other);
  };
};

TEST_F(BattleUnitTest, ChoosesTheNearestThenByRowThenByColumn) {
  const BattleUnitPtr far = Add({5, 2}), fallen = Add({1, 2}, 0), aside = Add({2, 4}), ahead = Add({4, 2});
  // The fallen one is closest but dead. Ahead is 4 columns away, aside 2 columns and 2 rows; at
  // equal distance the unit's own row wins.
  EXPECT_EQ(Choose(9), ahead);
  const BattleUnitPtr nearColumn = Add({2, 3}), nearRow = Add({3, 2});
  EXPECT_EQ(Choose(9), nearRow);

  // An enemy attacks what stands closest to its own side.
  const BattleUnitPtr beast = PlainUnit(who, BattleSide::Enemy, {3, 2});
  const BattleUnitList two = {PlainUnit(who, BattleSide::Player, {2, 2}),
                              PlainUnit(who, BattleSide::Player, {4, 2})};
  // Equal distances for all leave the column to decide: the enemy prefers the higher one, the
  // player's unit the lower one.
  const auto one = [](const BattleUnitRuntime&) { return 1; };
  EXPECT_EQ(beast->SelectTarget(two, one), two[1]);
  EXPECT_EQ(PlainUnit(who, BattleSide::Player, {3, 2})->SelectTarget(two, one), two[0]);
}

TEST_F(BattleUnitTest, PoliciesChooseAmongThoseInRange) {
  using enum BattleTargetPolicy;
  const BattleUnitPtr dying = Add({5, 2}, 10), halfFar = Add({3, 2}, 50), half = Add({1, 2}, 50);
  EXPECT_EQ(Choose(9, LowestHealthPercent), dying);
  // At range 3 the dying one, 5 away, drops out. The other two are both at 50 percent, and the
  // nearer is taken.
  EXPECT_EQ(Choose(3, LowestHealthPercent), half);
  EXPECT_EQ(Choose(0, LowestHealthPercent), dying);  // none in range: a target to walk to
  unit->character->SetCurrentTargetPolicy(LowestHealthPercent);
  EXPECT_EQ(Choose(9), dying);
  const Random::Script last({1});
  // The draw is between the two within range, and the scripted 1 yields half.
  EXPECT_EQ(Choose(3, Random), half);
}

TEST_F(BattleUnitTest, TauntsComeBeforeRange) {
  const BattleUnitPtr near = Add({1, 2}), taunting = Add({5, 4}), fallen = Add({5, 2}, 0);
  fallen->character->AddTimedState(TimedState::Taunt, 5);
  // A taunt from a dead unit does not count, so the ordinary choice within range 1 stands.
  EXPECT_EQ(Choose(1), near);
  taunting->character->AddTimedState(TimedState::Taunt, 5);
  // The taunting unit stands 5 columns away, far outside range 1, and is chosen all the same.
  EXPECT_EQ(Choose(1), taunting);
}

TEST_F(BattleUnitTest, ThereIsNoPlanWithoutOpponents) {
  EXPECT_FALSE(unit->DecideAction({}, 0, distance, 1));
  // A list with nobody alive in it is as good as an empty one.
  Add({1, 2}, 0);
  EXPECT_FALSE(unit->DecideAction(enemies, 0, distance, 1));
}

// A skill that is kept for bosses, and chooses its own target.
struct Condition : SkillModuleSO, ISkillCastCondition {
  bool CanUseSkill(BattleUnitRuntime&, const SkillResolvedData& data) const override {
    return allowed && data.skillLevel > 0;
  }
  bool allowed = true;
};
struct Resolver : SkillModuleSO, ISkillBattleTargetResolver {
  bool TryResolveTarget(BattleUnitRuntime&, const SkillResolvedData&, BattleUnitPtr& target,
                        int& requiredRange) const override {
    // Fills in target and range even when it returns false, so the caller has to go by the return
    // value and ignore the rest.
    target = chosen;
    requiredRange = 7;
    return answers;
  }
  BattleUnitPtr chosen;
  bool answers = true;
};

TEST_F(BattleUnitTest, TheSkillIsUsedWhenEverythingAllowsIt) {
  SkillDefinitionSO skill;
  CharacterStatTemplateSO caster = who;
  // The cost of 20 makes the 19 mana of one case fall short by one.
  caster.primarySkillConfig = {.definition = &skill, .manaCost = 20};
  const struct {
    const char* about;
    std::function<void(BattleUnitRuntime&, Condition&)> change;
    bool uses, usesAtOnce;  // the second: a cast within the same action
  } cases[] = {
      {"ready", [](auto&, auto&) {}, true, true},
      {"cooling down", [](auto& unit, auto&) { unit.MarkPrimarySkillUsed(0, 5); }, false, false},
      {"ready again", [](auto& unit, auto&) { unit.MarkPrimarySkillUsed(0, 1); }, true, true},
      {"without mana", [](auto& unit, auto&) { unit.character->Stats().currentMana = 19; }, false, false},
      {"not learned", [](auto& unit, auto&) { unit.character->RestorePrimarySkillLevel(0); }, false, false},
      {"not now", [](auto&, auto& condition) { condition.allowed = false; }, false, false},
      {"by chance", [](auto& unit, auto&) { unit.character->SetCurrentSkillCastChance(0.4f); }, false, true},
  };
  // A draw of 0.5 fails against the chance of 0.4. A cast within the same action skips the draw,
  // so there the same unit may cast.
  const Random::Script half({0.5f});
  for (const auto& c : cases) {
    SCOPED_TRACE(c.about);
    Condition own;
    // Empty slots among the modules must be passed over.
    skill.modules = {nullptr, &own};
    // A new unit for each case keeps one case's cooldown, mana or level out of the next.
    const BattleUnitPtr fresh = PlainUnit(caster, BattleSide::Player);
    c.change(*fresh, own);
    // Asked at time 2: a skill used at 0 with a cooldown of 5 is not ready, with a cooldown of 1
    // it is.
    EXPECT_EQ(fresh->ShouldUsePrimarySkill(2), c.uses);
    EXPECT_EQ(fresh->ShouldUsePrimarySkill(2, true), c.usesAtOnce);
  }
  EXPECT_FALSE(unit->ShouldUsePrimarySkill(0)) << "it has no skill";
}

TEST_F(BattleUnitTest, ASkillMayChooseItsTarget) {
  const BattleUnitPtr near = Add({1, 2}), far = Add({5, 2});
  Resolver resolver;
  SkillDefinitionSO skill;
  skill.modules = {&resolver};
  CharacterStatTemplateSO caster = who;
  caster.primarySkillConfig.definition = &skill;
  caster.baseAttackRange = 2;
  unit = PlainUnit(caster, BattleSide::Player, {0, 2});

  resolver.chosen = far;
  // The ordinary range is 2 and would favour the near enemy. The resolver's answer replaces both
  // target and range.
  auto plan = unit->DecideAction(enemies, 0, distance, 1);
  ASSERT_TRUE(plan && plan->usePrimarySkill && plan->usesCustomSkillTargeting);
  EXPECT_EQ(plan->target, far);
  EXPECT_EQ(plan->requiredRange, 7);
  EXPECT_EQ(plan->targetDistance, 5);

  for (bool answers : {true, false}) {  // no target, or no answer: the ordinary target at the ordinary range
    resolver.chosen = answers ? nullptr : far;
    // In the second pass the resolver still writes far and 7, but its refusal makes them void.
    resolver.answers = answers;
    plan = unit->TryDecideImmediatePrimarySkillAction(enemies, 0, distance);
    ASSERT_TRUE(plan && plan->usePrimarySkill);
    EXPECT_FALSE(plan->usesCustomSkillTargeting);
    EXPECT_EQ(plan->target, near);
    EXPECT_EQ(plan->requiredRange, 2);
  }
}

TEST_F(BattleUnitTest, CooldownsShrinkAndGrowByTheirRest) {
  Clock::Reset();
  Clock::Advance(10);
  const auto remaining = [&] { return float(unit->nextSkillReadyTime - Clock::Now()); };
  unit->MarkPrimarySkillUsed(10, 4);
  // Ready at 14 with the clock at 10: half of the remaining 4 s is taken off.
  unit->ReducePrimarySkillCooldownRemaining(0.5f);
  EXPECT_FLOAT_EQ(remaining(), 2);
  // A negative share changes nothing, so the next line extends 2 s by half to 3 s.
  unit->ReducePrimarySkillCooldownRemaining(-1);
  EXPECT_TRUE(unit->ExtendPrimarySkillCooldownRemaining(0.5f, 100));
  EXPECT_FLOAT_EQ(remaining(), 3);
  // More than the whole is cut to the whole: the skill is ready now, not in the past.
  unit->ReducePrimarySkillCooldownRemaining(7);
  EXPECT_FLOAT_EQ(remaining(), 0);
  // Half of nothing is nothing, and the call reports that. With a second number given, the share
  // is taken from that instead: half of 6 is 3. While some time remained, the 100 above had no
  // effect.
  EXPECT_FALSE(unit->ExtendPrimarySkillCooldownRemaining(0.5f));
  EXPECT_TRUE(unit->ExtendPrimarySkillCooldownRemaining(0.5f, 6));
  EXPECT_FLOAT_EQ(remaining(), 3);

  unit->DelayNextAction(2);
  // A negative delay is ignored and must not bring the action forward from 12.
  unit->DelayNextAction(-1);
  EXPECT_DOUBLE_EQ(unit->nextActionReadyTime, 12);
  // The clock is shared by all tests, so it is put back.
  Clock::Reset();
}

}  // namespace
