/*
 * Follows one primary skill from its use through windup, cast, impact and recovery, and checks its
 * mana, its cooldown and the ways it can end early. A recording module notes each hook, and a
 * subscription on the foe notes which source hit it, so order and effect can be compared as lists
 * of words. The fixture's skill takes half a second on either side of the impact, and the scene is
 * run to just before or just after those moments. Some tests change the skill and then stand a new
 * caster.
 */
#include "battle/units/primary_skill_cast.h"

#include <gtest/gtest.h>

#include "battle/arena.h"
#include "characters/abilities/skill_context.h"

namespace {

using Steps = std::vector<std::string>;

// Writes down how a cast goes; `impact` and `failing` decide what it does itself.
struct Chronicler : SkillModuleSO, ISkillCustomImpactExecutor {
  void OnWindup(SkillContext&) const override { steps.push_back("windup"); }
  void OnCast(SkillContext&) const override {
    steps.push_back("cast");
    // Thrown after the step is written down, so the record shows that the hook was reached.
    if (failing) throw std::runtime_error("a broken skill");
  }
  void OnRecover(SkillContext&) const override { steps.push_back("recover"); }
  void OnInterrupted(SkillContext&) const override { steps.push_back("interrupted"); }
  bool ExecuteImpact(SkillContext& context, DamageResult&) const override {
    steps.push_back("impact");
    // With no function set this returns false, which means that no module acted, so the default
    // hit may follow.
    return impact && impact(context);
  }
  std::function<bool(SkillContext&)> impact;
  bool failing = false;
  // Mutable because the hooks are const, as modules are shared definitions.
  mutable Steps steps;
};

struct CastTest : testing::Test {
  // An attack ratio of zero keeps the caster's attack out of the result, so a default hit takes
  // exactly 20. Windup and recovery add up to one second, well inside the cooldown of six.
  CastTest() {
    skill.skillId = "Blow";
    skill.baseDamage = 20;
    skill.attackRatio = 0;
    skill.cooldown = 6;
    skill.windupTime = skill.recoverTime = 0.5f;
    skill.modules = {&module};
    foe->character->DamageResolved.Always(
        [this](auto&&, const DamageInfo& info, auto&&) { hits.push_back(info.sourceId.Text()); });
    StandAnew();
  }
  // The skill's numbers are taken when the body gets its character.
  void StandAnew() {
    caster =
        arena.Hero("A", [&](auto& who) { who.primarySkillConfig = {.definition = &skill, .manaCost = 10}; });
    unit = arena.Stand(caster);
    // Points into the new unit's body, so it has to be taken afresh whenever the caster is
    // replaced.
    cast = &unit->body->cast;
  }
  bool Use() { return cast->Use(foe->character); }
  void LetImpactFly() {
    module.impact = [this](SkillContext& context) {
      // The shared pointer keeps the context alive, so that a test can complete the impact later.
      // Until then the cast does not go on to its recovery.
      flying = context.shared_from_this();
      flying->BeginDeferredImpact();
      return true;
    };
  }

  const Log::Capture quiet;
  // The module, the skill and the hits are declared before the arena and so outlive it: its
  // characters point to the skill, and the handler on the foe writes into the hits.
  Chronicler module;
  SkillDefinitionSO skill;
  Steps hits;
  Arena arena;
  BattleUnitPtr foe = arena.Stand(arena.Hero("B"), BattleSide::Enemy), unit;
  CharacterPtr caster;
  PrimarySkillCast* cast = nullptr;
  std::shared_ptr<SkillContext> flying;
};

TEST_F(CastTest, GoesThroughItsPhasesInTime) {
  LetImpactFly();
  ASSERT_TRUE(Use());
  arena.scene.Run(0.45f);
  EXPECT_EQ(module.steps, (Steps{"windup"}));
  // 1.45 s have passed, more than the whole cast takes, yet recovery has not begun because the
  // impact is still open.
  arena.scene.Run(1);
  EXPECT_EQ(module.steps, (Steps{"windup", "cast", "impact"}));  // waits for what flies
  // Recovery is counted from here: after 0.4 s of its 0.5 s the cast still runs, and after 0.6 s
  // it is over.
  flying->CompleteDeferredImpact();
  arena.scene.Run(0.4f);
  EXPECT_TRUE(cast->IsCasting());
  arena.scene.Run(0.2f);
  EXPECT_EQ(module.steps, (Steps{"windup", "cast", "impact", "recover"}));
  EXPECT_FALSE(cast->IsCasting());
  EXPECT_TRUE(hits.empty());
  EXPECT_FLOAT_EQ(cast->GetExecutionDuration(), 1);
}

TEST_F(CastTest, TheDefaultHitComesWhenNoModuleActs) {
  // The default hit needs an opponent, no module that returned true and no module that set the
  // skip flag. The third module sets that flag and still returns false, so the flag alone is what
  // holds the hit back.
  const struct {
    const char* about;
    std::function<bool(SkillContext&)> impact;
    bool onFriend;
    Steps hits;
  } cases[] = {
      {"nobody acts", {}, false, {"Blow"}},
      {"a module acts", [](SkillContext&) { return true; }, false, {}},
      {"a module only forbids it",
       [](SkillContext& cast) { return !(cast.skipDefaultImpact = true); },
       false,
       {}},
      {"the target is a friend", {}, true, {}},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.about);
    hits.clear();
    module.impact = c.impact;
    // A new caster starts with its skill ready, so the previous case leaves no cooldown behind.
    StandAnew();
    const BattleUnitPtr target = c.onFriend ? arena.Stand(arena.Hero("C")) : foe;
    const float before = target->character->Stats().currentHealth;
    ASSERT_TRUE(cast->Use(target->character));
    arena.scene.Run(1.1f);
    EXPECT_EQ(hits, c.hits);
    EXPECT_FLOAT_EQ(target->character->Stats().currentHealth, before - (c.hits.empty() ? 0 : 20));
  }
}

TEST_F(CastTest, ACasterKilledByItsOwnImpactRunsNoFurtherHooks) {
  struct AfterCastTrait : CharacterTraitDefinitionSO {
    void OnAfterPrimarySkillCast(CharacterRuntime&, SkillContext&, const DamageResult&) const override {
      ++calls;
    }
    mutable int calls = 0;
  };
  static AfterCastTrait trait;  // outlives the arena's characters
  skill.recoverTime = 0;
  // The surviving caster goes first and proves that the trait's hook is called at all; only then
  // does zero calls mean something.
  for (bool dies : {false, true}) {
    trait.calls = 0;
    module.steps.clear();
    // The caster is captured by reference and replaced below before the skill is used, so the blow
    // falls on the one that is casting.
    module.impact = [&](SkillContext&) {
      if (dies) caster->ReceiveDamage({.baseDamage = 1e6f, .type = DamageType::True});
      return true;
    };
    caster = arena.Hero("A", [&](auto& who) {
      who.primarySkillConfig.definition = &skill;
      who.characterTraits = {&trait};
    });
    ASSERT_TRUE(arena.Stand(caster)->body->UsePrimarySkill(foe->character));
    arena.scene.Run(1);
    EXPECT_EQ(module.steps, (Steps{"windup", "cast", "impact", dies ? "interrupted" : "recover"}));
    EXPECT_EQ(trait.calls, dies ? 0 : 1);
  }
}

TEST_F(CastTest, ARefusalChangesNothing) {
  ASSERT_TRUE(Use());
  EXPECT_FLOAT_EQ(caster->Stats().currentMana, 40);
  EXPECT_FALSE(Use());  // not ready
  // With the cooldown cleared only the mana can refuse: 9 is one short of the 10 it costs.
  cast->ResetCooldown();
  caster->Stats().currentMana = 9;
  EXPECT_FALSE(Use());
  EXPECT_FLOAT_EQ(caster->Stats().currentMana, 9);
  // Refused tries neither stop the cast that is running nor start a second windup.
  EXPECT_TRUE(cast->IsCasting());
  // Mana is full again and the cooldown is clear, so level zero alone is the reason for this
  // refusal.
  caster->RestorePrimarySkillLevel(0);
  caster->Stats().currentMana = 50;
  EXPECT_FALSE(Use());
  EXPECT_EQ(module.steps, (Steps{"windup"}));
}

TEST_F(CastTest, AnythingThatEndsItTellsTheModules) {
  const struct {
    const char* about;
    std::function<void()> interrupt;
  } cases[] = {
      {"another cast", [&] { cast->ResetCooldown(), Use(); }},
      {"death", [&] { caster->ReceiveDamage({.baseDamage = 1e6f, .type = DamageType::True}); }},
      {"the pool", [&] { unit->body->Object().SetActive(false); }},
      {"another character", [&] { unit->body->BindRuntime(arena.Hero("C")); }},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.about);
    StandAnew();
    LetImpactFly();
    ASSERT_TRUE(Use());
    // Past the windup of 0.5 s, so each interruption finds an impact in flight.
    arena.scene.Run(0.6f);
    module.steps.clear();
    c.interrupt();
    ASSERT_FALSE(module.steps.empty());
    // Only the first entry is compared, because another cast goes on to write its own windup after
    // the interruption.
    EXPECT_EQ(module.steps[0], "interrupted");
    EXPECT_TRUE(flying->IsDeferredImpactResolved());
    // The 10 mana spent are not given back, which leaves 40 of 50. Another cast pays a second time
    // and leaves 30.
    EXPECT_FLOAT_EQ(caster->Stats().currentMana, c.about == std::string("another cast") ? 30 : 40);
  }
}

TEST_F(CastTest, ABrokenSkillEndsOnlyItsOwnCast) {
  module.failing = true;
  ASSERT_TRUE(Use());
  arena.scene.Run(0.6f);
  EXPECT_FALSE(cast->IsCasting());
  // After the exception come neither the impact nor the hooks for recovery and interruption.
  EXPECT_EQ(module.steps, (Steps{"windup", "cast"}));
  module.failing = false;
  cast->ResetCooldown();
  ASSERT_TRUE(Use());
  arena.scene.Run(1.1f);
  EXPECT_EQ(hits, (Steps{"Blow"}));
}

// Both clocks, the body's and the unit's, always show the same.
TEST_F(CastTest, CooldownsCanBeResetCutAndStretched) {
  const auto remaining = [&] { return unit->nextSkillReadyTime - Clock::Now(); };
  ASSERT_TRUE(Use());
  EXPECT_NEAR(remaining(), 6, 1e-4);
  // Four of the six seconds remain. A share of zero changes nothing, half of the remaining time
  // leaves 2 s, and extending that by half gives 3 s.
  arena.scene.Run(2);
  cast->ReduceCooldownRemaining(0);
  cast->ReduceCooldownRemaining(0.5f);
  EXPECT_NEAR(remaining(), 2, 0.02);
  EXPECT_TRUE(cast->ExtendCooldownRemaining(0.5f));
  EXPECT_NEAR(remaining(), 3, 0.02);
  arena.scene.Run(2.9f);
  EXPECT_FALSE(Use());
  arena.scene.Run(0.2f);
  EXPECT_FALSE(cast->ExtendCooldownRemaining(0));
  EXPECT_TRUE(cast->ExtendCooldownRemaining(0.5f));  // a ready skill waits for a share of its whole cooldown
  EXPECT_NEAR(remaining(), 3, 0.02);
  EXPECT_FALSE(Use());
  // A share above one takes away all that remains, so the skill can be used at once.
  cast->ReduceCooldownRemaining(1.5f);
  EXPECT_TRUE(Use());
}

// Otherwise the unit would choose a skill that its character refuses.
TEST_F(CastTest, TheSkillIsReadyWhenItsUnitSaysSo) {
  // Many different frame counts give many different remainders, so a rounding difference between
  // the two clocks would show up in at least some of them.
  for (int frames = 1; frames < 50; ++frames) {
    cast->ResetCooldown();
    ASSERT_TRUE(Use());
    arena.scene.Run(float(frames) / 60);
    cast->ReduceCooldownRemaining(0.1f);
    // Steps right up to the unit's ready time. The lower bound keeps the clock moving when the
    // difference, cut to a float, becomes zero.
    while (Clock::Now() < unit->nextSkillReadyTime)
      arena.scene.Step(std::max(float(unit->nextSkillReadyTime - Clock::Now()), 1e-9f));
    // Each cast costs 10 mana, so without this the later rounds would be refused for want of mana
    // and not for the cooldown.
    caster->Stats().currentMana = 50;
    EXPECT_TRUE(Use()) << frames;
  }
}

TEST_F(CastTest, AResetWithinAnInstantCastLasts) {
  skill.windupTime = skill.recoverTime = 0;
  StandAnew();
  // With no windup and no recovery the impact runs inside Use. A cooldown set only after the
  // impact would overwrite this reset, so it has to be set before.
  module.impact = [&](SkillContext&) {
    caster->OwnerCharacter()->ResetPrimarySkillCooldown();
    return true;
  };
  ASSERT_TRUE(Use());
  EXPECT_FALSE(cast->IsCasting());
  EXPECT_EQ(unit->nextSkillReadyTime, 0);
  EXPECT_TRUE(Use());
}

}  // namespace
