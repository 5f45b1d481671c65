/*
 * Checks skill definitions, the context of a single cast and the description text. A definition
 * resolves a level into plain data; the context combines that data with the caster's stats to
 * compute amounts, and it carries values and hit targets between the steps of the cast.
 * Out-of-range numbers are clamped on the way in, so later steps can use them as they are.
 */
#include <gtest/gtest.h>

#include "characters/abilities/skill_context.h"
#include "characters/abilities/skill_description_formatter.h"
#include "characters/people.h"

namespace {

// Keeps the order of the given levels, so a test can pass an unsorted table.
SkillDefinitionSO SkillWithLevels(const std::vector<int>& levels) {
  SkillDefinitionSO skill;
  for (int level : levels)
    skill.levels.push_back(
        {.level = level, .requiredCharacterLevel = level * 2, .upgradeCostGold = level * 10});
  return skill;
}

TEST(Skill, TakesTheNearestLevelOfItsTable) {
  // The smaller distance wins: for 7, level 5 is nearer than 10. A tie goes to the higher level,
  // whatever the order of the table. An empty table keeps the level asked for, up to 10, and level
  // 0 stays 0 even if the table starts at 1.
  const struct {
    std::vector<int> levels;
    int asked, found;
  } cases[] = {{{2, 4}, 3, 4},    {{4, 2}, 3, 4}, {{3}, 1, 3},  {{1, 5, 10}, 7, 5},
               {{1, 10}, 12, 10}, {{}, 4, 4},     {{}, 12, 10}, {{1}, 0, 0}};
  // The failure message prints the index of the case.
  for (const auto& c : cases)
    EXPECT_EQ(SkillWithLevels(c.levels).ResolveLevel(c.asked, false, 0).skillLevel, c.found) << &c - cases;

  SkillDefinitionSO skill = SkillWithLevels({1});
  skill.ignoreDodgeRatePercent = 1.4f;
  skill.levels[0].manaCost = 7;
  skill.levels[0].cooldown = -2;
  // With true the level's own mana cost of 7 is used. With false it isn't, and the -5 passed in is
  // raised to 0.
  const SkillResolvedData resolved = skill.ResolveLevel(1, true, -5);
  EXPECT_EQ(resolved.manaCost, 7);
  EXPECT_EQ(resolved.cooldown, 0);
  EXPECT_EQ(resolved.ignoreDodgeRatePercent, 1);
  EXPECT_EQ(skill.ResolveLevel(1, false, -5).manaCost, 0);
}

TEST(Skill, AGapInTheTableBlocksTheUpgrade) {
  const SkillDefinitionSO skill = SkillWithLevels({1, 2, 3, 5});
  EXPECT_EQ(skill.GetMaxAvailableLevel(), 5);
  int characterLevel = 0, gold = 0;
  // Asks what it takes to leave level 2, so the numbers are those of level 3: 3 × 2 and 3 × 10.
  EXPECT_TRUE(skill.TryGetUpgradeRequirement(2, characterLevel, gold));
  EXPECT_EQ(characterLevel, 6);
  EXPECT_EQ(gold, 30);
  // Level 3 has no level 4 after it, 5 is the last and 12 is outside the table. A refusal resets
  // the outputs to 1 and 0 instead of leaving the 6 and 30.
  for (int level : {3, 5, 12}) {
    EXPECT_FALSE(skill.TryGetUpgradeRequirement(level, characterLevel, gold)) << level;
    EXPECT_EQ(characterLevel, 1);
    EXPECT_EQ(gold, 0);
  }
}

struct SkillContextTest : testing::Test {
  SkillContextTest() {
    person.baseAttack = 100;
    person.baseIntelligence = 40;
    skill.skillId = "SK";
    context.baseDamage = 10;
    context.attackRatio = 1.5f;
    context.intelligenceRatio = 0.5f;
  }
  CharacterStatTemplateSO person = PlainPerson("P");
  // Created before the constructor's body runs, and so before the template gets its attack of 100.
  // It must stay below person, whose address it takes.
  CharacterPtr caster = CharacterRuntime::Create(&person), target = CharacterRuntime::Create(&person);
  SkillDefinitionSO skill;
  // The level of 0 and the cooldown of -1 are there to be corrected to 1 and 0.
  SkillContext context{&skill, {.skillLevel = 0, .cooldown = -1}, caster, target};
};

TEST_F(SkillContextTest, AmountsComeFromTheCastersStats) {
  // Set directly, since the caster was created before the fixture changed its template.
  caster->Stats().attack.baseValue = 100;
  caster->Stats().intelligence.baseValue = 40;
  EXPECT_EQ(context.skillLevel, 1);
  EXPECT_EQ(context.cooldown, 0);
  // 10 + 1.5 × 100 + 0.5 × 40 = 180. Healing leaves out the attack part: 10 + 20 = 30.
  EXPECT_EQ(context.ComputeFinalDamage(), 180);
  EXPECT_EQ(context.ComputeFinalHeal(), 30);  // attack doesn't add to healing
  // A negative multiplier gives no damage rather than a negative amount.
  context.finalDamageMultiplier = -0.5f;
  EXPECT_EQ(context.ComputeFinalDamage(), 0);

  context.ignorePhysicalResistPercent = 3;
  const DamageInfo hit = context.BuildDamageInfo(5, DamageType::Magical, true, 0.1f, 2, "label");
  EXPECT_EQ(hit.ignorePhysicalResistPercent, 1);
  EXPECT_EQ(hit.sourceRuntime, caster);
  EXPECT_EQ(hit.skillId, Name("SK"));
  EXPECT_TRUE(hit.isPrimarySkill);
  EXPECT_GT(hit.skillCastId, 0);
  EXPECT_EQ(context.BuildHealingInfo(5).sourceId, Name("SK"));
}

TEST_F(SkillContextTest, StoreReadsOnlyTheExactType) {
  // A blank key stores nothing.
  context.SetRuntime("  ", 1);
  context.SetRuntime("count", 2);
  float asFloat = 9;
  int asInt = 9;
  // The value was stored as an int, so reading it as a float fails, without conversion, and zeroes
  // the output.
  EXPECT_FALSE(context.TryGetRuntimeValue("count", asFloat));
  EXPECT_EQ(asFloat, 0);
  EXPECT_FALSE(context.TryGetRuntimeValue("  ", asInt));
  context.AddRuntime("count", 3);
  EXPECT_TRUE(context.TryGetRuntimeValue("count", asInt));
  EXPECT_EQ(asInt, 5);
  context.ClearRuntime("count");
  EXPECT_FALSE(context.TryGetRuntimeValue("count", asInt));

  // A dodged hit doesn't count as an impact, so there is no list yet.
  context.RecordPrimaryImpactTarget(target, {.isDodged = true});
  std::shared_ptr<CharacterList> targets;
  EXPECT_FALSE(context.TryGetPrimaryImpactTargets(targets));
  context.RecordPrimaryImpactTarget(target, {});
  ASSERT_TRUE(context.TryGetPrimaryImpactTargets(targets));
  context.RecordPrimaryImpactTarget(caster, {});
  // A second hit on the same target adds no second entry; the order is that of the first hits.
  context.RecordPrimaryImpactTarget(target, {});
  EXPECT_EQ(*targets, (CharacterList{target, caster}));  // a list read earlier sees later hits
}

TEST_F(SkillContextTest, ACastWaitsForItsProjectiles) {
  EXPECT_TRUE(context.IsDeferredImpactResolved());
  context.BeginDeferredImpact();
  EXPECT_FALSE(context.IsDeferredImpactResolved());
  context.CompleteDeferredImpact({.finalDamage = 7}, true);
  // This completion has no matching begin. The cast still counts as resolved, and the first result
  // of 7 stays.
  context.CompleteDeferredImpact({.finalDamage = 8}, false);
  EXPECT_TRUE(context.IsDeferredImpactResolved());
  EXPECT_EQ(context.executedDamageResult.finalDamage, 7);
}

TEST(SkillCast, IdsRestartBeforeOverflow) {
  // The counter is shared by all casts, so the test sets it first. The largest int itself is not
  // handed out: the count returns to 1, since ids stay positive.
  SkillContext::SetNextCastId(std::numeric_limits<int>::max() - 1);
  EXPECT_EQ(SkillContext::GenerateCastId(), std::numeric_limits<int>::max() - 1);
  EXPECT_EQ(SkillContext::GenerateCastId(), 1);
  EXPECT_EQ(SkillContext::GenerateCastId(), 2);
}

TEST(SkillDescription, FillsInTheNumbers) {
  CharacterStatTemplateSO person = PlainPerson("P");
  person.baseAttack = 20;
  const CharacterPtr runtime = CharacterRuntime::Create(&person);
  SkillDefinitionSO skill;
  skill.skillName = "重击";
  skill.descriptionTemplate =
      "{skillName}{skillLevel} {manaCost}/{manaCost} {attackRatioPct} {estimatedTotal} {other}";
  const SkillResolvedData data{.manaCost = 2.5f, .baseDamage = 5, .attackRatio = 1.15f};
  // The estimate is 5 + 1.15 × 20 = 28. A placeholder may appear twice, and an unknown one is left
  // as written.
  EXPECT_EQ(SkillDescriptionFormatter::Format(&skill, runtime.get(), data), "重击1 2.5/2.5 115% 28 {other}");
  skill.descriptionTemplate = " ";
  // A blank template gives a generated text, which needs no character. Without a skill the text is
  // empty.
  EXPECT_EQ(SkillDescriptionFormatter::Format(&skill, nullptr, data),
            "重击\n消耗能量2.5，冷却时间0s。\n基础值5，攻击系数115%，学识系数0%。");
  EXPECT_EQ(SkillDescriptionFormatter::Format(nullptr, nullptr, data), "");
}

}  // namespace
