/*
 * Casts one armor-breaking module three times in a small battle. The second cast on the same
 * target has to replace the first modifier, and the third, aimed at a dead target, has to land on
 * the other enemy instead.
 */
#include "skills/modules/target_armor_break_module.h"

#include <gtest/gtest.h>

#include "battle/arena.h"

namespace {

TEST(TargetArmorBreak, IsRefreshedAndNeverStacks) {
  const Log::Capture quiet;
  Arena arena;
  const CharacterPtr caster = arena.Hero("A"), first = arena.Hero("B"), second = arena.Hero("C");
  ASSERT_TRUE(arena.Start({caster}, {first, second}, {{0, 2}}, {{5, 2}, {5, 4}}));
  SkillDefinitionSO skill;
  skill.skillId = "Drill";
  PrimarySkillTargetArmorBreakModuleSO module;
  const auto use = [&](const CharacterPtr& target) {
    SkillContext cast(&skill, {.skillLevel = 1}, caster, target);
    DamageResult result;
    EXPECT_TRUE(module.ExecuteImpact(cast, result));
    EXPECT_TRUE(cast.skipDefaultImpact);
    return cast.damagedTarget;
  };
  const auto& armor = [](const CharacterPtr& who) { return who->Stats().physicalResist.StatModifiers(); };

  use(first);
  // Lets time pass between the casts, so that a full 4 seconds below points to a refreshed
  // duration.
  arena.scene.Run(0.1f);
  module.armorBreakPercent = 2;
  EXPECT_EQ(use(first), first);
  ASSERT_EQ(armor(first).size(), 1u);
  // A break of 2 is limited to 1, hence -1 and not -2.
  EXPECT_FLOAT_EQ(armor(first)[0].value, -1);
  EXPECT_FLOAT_EQ(armor(first)[0].remainingDuration, 4);

  // A target that died during the wind-up is replaced.
  first->ReceiveDamage({.baseDamage = 1e6f, .type = DamageType::True});
  EXPECT_EQ(use(first), second);
  EXPECT_EQ(armor(second).size(), 1u);
}

}  // namespace
