/*
 * Checks how a unit in a running battle turns its turn into a skill or an attack. The skill's
 * module only counts its casts and claims the impact, so the hits noted on the foe come from
 * attacks. Most tests start a battle on neighbouring cells, let the scene run and compare casts
 * with hits, and some change the unit's clock or the module's target on the way.
 */
#include "battle/units/skill_action.h"

#include <gtest/gtest.h>

#include "battle/arena.h"
#include "characters/abilities/skill_context.h"

namespace {

struct Impact : SkillModuleSO, ISkillCustomImpactExecutor, ISkillBattleTargetResolver {
  bool TryResolveTarget(BattleUnitRuntime& caster, const SkillResolvedData&, BattleUnitPtr& target,
                        int&) const override {
    // When it is for itself the module names the caster as the target; otherwise it returns false
    // and leaves the choice to others.
    if (isForItself) target = caster.shared_from_this();
    return isForItself;
  }
  bool ExecuteImpact(SkillContext& context, DamageResult&) const override {
    ++casts;
    if (then) then(context);
    return true;
  }
  std::function<void(SkillContext&)> then;
  mutable int casts = 0;
  bool isForItself = false;
};

struct SkillActionTest : testing::Test {
  SkillActionTest() {
    skill.skillId = "Burst";
    skill.windupTime = skill.recoverTime = 0;
    // Longer than any test here runs, so a second cast can come only from a reset.
    skill.cooldown = 100;
    skill.modules = {&impact};
    foe->DamageResolved.Always(
        [this](auto&&, const DamageInfo& info, auto&&) { hits.push_back(info.sourceId.Text()); });
  }
  void Start() { ASSERT_TRUE(arena.Start({caster}, {foe}, {{2, 2}}, {{3, 2}})); }

  const Log::Capture log;
  Impact impact;
  SkillDefinitionSO skill;
  std::vector<std::string> hits;
  Arena arena;
  // Runs before the constructor body fills in the skill. That works because only the skill's
  // address is stored here, and its numbers are taken when the battle gives the character a body.
  CharacterPtr caster = arena.Hero("A", [this](auto& who) { who.primarySkillConfig.definition = &skill; });
  // Enough health to outlast every attack, and no movement, so the distance stays as the test set
  // it.
  CharacterPtr foe = arena.Hero("B", [](auto& who) {
    who.baseMaxHealth = 1e6f;
    who.baseMoveRange = 0;
    who.baseAttack = 0;
  });
};

TEST_F(SkillActionTest, ExtraCastsFollowWithinTheActionUpToALimit) {
  // Each impact clears the cooldown and asks for the next cast, which would go on for ever without
  // the limit. One warning tells that it was reached.
  impact.then = [&](SkillContext&) {
    caster->OwnerCharacter()->ResetPrimarySkillCooldown();
    caster->OwnerCharacter()->RequestImmediatePrimarySkillCast();
  };
  Start();
  arena.scene.Run(0.3f);
  EXPECT_EQ(impact.casts, 1 + SkillAction::MaxImmediateCasts);
  EXPECT_EQ(log.Count(Log::Level::Warning), 1);
  EXPECT_TRUE(hits.empty());
}

TEST_F(SkillActionTest, ARefusedCastBecomesAnAttackOnAnOpponent) {
  Start();
  while (impact.casts == 0) arena.scene.Step();
  const BattleUnitPtr unit = arena.Unit(BattleSide::Player);
  EXPECT_GT(unit->nextSkillReadyTime, Clock::Now() + 99);
  // Now the unit believes the skill is ready while the character's own cooldown has almost a
  // hundred seconds to go, so the cast is refused.
  unit->nextSkillReadyTime = 0;  // the character itself knows better
  arena.scene.Run(1.5f);
  EXPECT_EQ(hits, std::vector<std::string>{"BasicAttack_Melee"});
  impact.isForItself = true;
  arena.scene.Run(2);
  EXPECT_EQ(hits.size(), 2u) << "a skill for itself never becomes an attack on itself";
  // Refused tries do not count as casts, and they leave the unit's clock at the zero set above.
  EXPECT_EQ(impact.casts, 1);
  EXPECT_EQ(unit->nextSkillReadyTime, 0);
}

TEST_F(SkillActionTest, ACasterKilledOnItsWalkDoesNotCast) {
  // The second hero cannot move and stands out of reach. It keeps its side alive, so the battle
  // goes on after the caster's death and a late cast would have time to show.
  ASSERT_TRUE(arena.Start({caster, arena.Hero("C", [](auto& who) { who.baseMoveRange = 0; })}, {foe},
                          {{1, 2}, {0, 0}}, {{3, 2}}));
  const BattleUnitPtr unit = arena.Unit(BattleSide::Player);
  // Stops as soon as the caster's cell changes from x 1 to x 2, which happens before it casts. The
  // frame limit keeps a caster that never walks from hanging the test.
  for (int frame = 0; frame < 60 && unit->GridPosition().x == 1; ++frame) arena.scene.Step();
  ASSERT_EQ(unit->GridPosition(), (Vec2Int{2, 2}));
  caster->ReceiveDamage({.baseDamage = 1e6f, .type = DamageType::True});
  arena.scene.Run(1);
  EXPECT_TRUE(arena.battle.IsBattleRunning());
  EXPECT_EQ(impact.casts, 0);
  EXPECT_TRUE(hits.empty());
}

TEST_F(SkillActionTest, WindupAndRecoveryKeepTheUnitBusy) {
  skill.windupTime = skill.recoverTime = 0.5f;
  Start();
  arena.scene.Run(1.9f);  // a second for the skill, a second of rest
  EXPECT_EQ(impact.casts, 1);
  EXPECT_TRUE(hits.empty());
  // 2.7 s in all: past the two busy seconds, and long enough for one attack but not for two.
  arena.scene.Run(0.8f);
  EXPECT_EQ(hits.size(), 1u);
}

}  // namespace
