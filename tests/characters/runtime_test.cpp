/*
 * Covers the character runtime outside of battle sessions: matching ids, primary skill levels,
 * target policies, serious injury and the time between actions. Each test creates its own
 * character from a plain template that outlives it, then drives it through public calls. Skill
 * levels depend on the character's level, and reviving depends on its recovery state, so the order
 * of the calls matters within a test.
 */
#include <gtest/gtest.h>

#include "characters/people.h"

namespace {

TEST(CharacterRuntime, MatchesItsOwnAndItsSourceId) {
  CharacterStatTemplateSO variant = PlainPerson("E703_Elite");
  variant.sourceCharacterID = "P_003";
  // A blank name falls back to the one in the template.
  auto character = CharacterRuntime::Create(&variant, " ");
  EXPECT_EQ(character->CharacterName(), "E703_Elite");
  for (const char* id : {"e703_elite", "p_003"}) EXPECT_TRUE(character->MatchesCharacterId(id)) << id;
  // The whole id must match: neither a prefix nor a longer id will do, and blank ones match
  // nothing.
  for (const char* id : {"", " ", "P_00", "P_0031"}) EXPECT_FALSE(character->MatchesCharacterId(id)) << id;

  // Accepted are the two ends of the range, 1 and 8, in either case. The neighbours 0 and 9 are
  // refused, as is a fourth digit.
  for (const char* id : {"P_001", "p_008"})
    EXPECT_TRUE(CharacterRuntime::IsIndependentPlayerSkillCharacterId(id)) << id;
  for (const char* id : {"p_009", "p_000", "p_0010", "", "E_001"})
    EXPECT_FALSE(CharacterRuntime::IsIndependentPlayerSkillCharacterId(id)) << id;
  EXPECT_THROW(CharacterRuntime::Create(nullptr), std::invalid_argument);
}

TEST(CharacterRuntime, OnlyHeroesStartWithAnUnlearnedSkill) {
  // A requested level of 0 means that none was asked for. P_003 then starts at 0 whatever its
  // template says, while E703 takes the template's level, kept within 1 to 10. A request of 25 is
  // cut to 10 as well.
  struct {
    const char* id;
    int templateLevel, requested, expected;
  } cases[] = {{"P_003", 4, 0, 0}, {"P_003", 4, 2, 2},  {"E703", 4, 0, 4},
               {"E703", 0, 0, 1},  {"E703", 12, 0, 10}, {"E703", 4, 25, 10}};
  for (const auto& c : cases) {
    CharacterStatTemplateSO person = PlainPerson(c.id);
    person.primarySkillConfig.level = c.templateLevel;
    auto character = CharacterRuntime::Create(&person, "", 1, 0, 100, {}, c.requested);
    EXPECT_EQ(character->PrimarySkillLevel(), c.expected) << c.id << " " << c.templateLevel;
  }
}

TEST(CharacterRuntime, SkillUpgradeNeedsTheRequiredLevel) {
  SkillDefinitionSO skill;
  skill.levels.resize(3);
  // Skill levels 1, 2 and 3 need character levels 1, 6 and 11 and cost 0, 100 and 200 gold.
  for (int i = 0; i < 3; ++i) {
    skill.levels[size_t(i)].level = i + 1;
    skill.levels[size_t(i)].requiredCharacterLevel = 1 + 5 * i;
    skill.levels[size_t(i)].upgradeCostGold = 100 * i;
  }
  CharacterStatTemplateSO person = PlainPerson("P_001");
  person.primarySkillConfig.definition = &skill;
  auto hero = CharacterRuntime::Create(&person);

  int gold, neededLevel;
  // Goes from unlearned to level 1, which a level 1 hero may do.
  ASSERT_TRUE(hero->TryUpgradePrimarySkillLevel());
  // ASSERT stops the test on failure, so the uninitialised outputs aren't read.
  ASSERT_TRUE(hero->TryGetPrimarySkillUpgradeRequirement(gold, neededLevel));
  EXPECT_EQ(gold, 100);
  EXPECT_EQ(neededLevel, 6);
  // Level 2 needs character level 6. At level 11 both remaining upgrades pass, and the third finds
  // the table at its end.
  EXPECT_FALSE(hero->TryUpgradePrimarySkillLevel());
  hero->ResetToLevel(11);
  EXPECT_TRUE(hero->TryUpgradePrimarySkillLevel());
  EXPECT_TRUE(hero->TryUpgradePrimarySkillLevel());
  EXPECT_FALSE(hero->CanUpgradePrimarySkill());
  EXPECT_FALSE(hero->TryUpgradePrimarySkillLevel());
  EXPECT_EQ(hero->PrimarySkillLevel(), 3);
  // A saved level beyond the table is cut to its last one, 3.
  hero->RestorePrimarySkillLevel(9);
  EXPECT_EQ(hero->PrimarySkillLevel(), 3);
}

TEST(CharacterRuntime, NewestTargetingKeyWins) {
  CharacterStatTemplateSO person = PlainPerson("P_001");
  auto hero = CharacterRuntime::Create(&person);
  hero->SetPrimarySkillTargetPolicyOverride("A", BattleTargetPolicy::Random);
  hero->SetPrimarySkillTargetPolicyOverride("B", BattleTargetPolicy::LowestHealthPercent);
  // Setting A again changes its policy but not its place, so B is still the newest key. Clearing B
  // then uncovers A's new value, not its first one.
  hero->SetPrimarySkillTargetPolicyOverride("A", BattleTargetPolicy::FrontlineFirst);
  EXPECT_EQ(hero->GetPrimarySkillTargetPolicy(), BattleTargetPolicy::LowestHealthPercent);
  hero->ClearPrimarySkillTargetPolicyOverride("B");
  EXPECT_EQ(hero->GetPrimarySkillTargetPolicy(), BattleTargetPolicy::FrontlineFirst);
  hero->ClearPrimarySkillTargetPolicyOverride("A");
  // With no override left, the skill follows the character's current policy.
  hero->SetCurrentTargetPolicy(BattleTargetPolicy::Random);
  EXPECT_EQ(hero->GetPrimarySkillTargetPolicy(), BattleTargetPolicy::Random);
}

TEST(CharacterRuntime, OnlyRecoveryRevives) {
  CharacterStatTemplateSO person = PlainPerson("P_001");
  auto hero = CharacterRuntime::Create(&person);
  // Someone who isn't injured can't be recovered, and health stays at 100.
  EXPECT_FALSE(hero->RecoverFromSeriousInjury(50));
  EXPECT_EQ(hero->Stats().currentHealth, 100);

  // Recovered health is kept between 1 and the maximum: 0.5 becomes 1 and 900 becomes 100.
  for (auto [given, expected] : {std::pair{0.5f, 1.f}, {40.f, 40.f}, {900.f, 100.f}}) {
    // Activated first, so that being inactive after the recovery means something.
    hero->Activate();
    hero->TakeDamage(1000);
    hero->Heal(50);
    EXPECT_FALSE(hero->IsAlive());
    EXPECT_EQ(hero->RecoveryState(), CharacterRecoveryState::SeriouslyInjured);
    // Zero health is refused and leaves the character injured, so the next call can still succeed.
    EXPECT_FALSE(hero->RecoverFromSeriousInjury(0));
    EXPECT_TRUE(hero->RecoverFromSeriousInjury(given));
    EXPECT_EQ(hero->Stats().currentHealth, expected);
    EXPECT_TRUE(hero->IsAlive() && !hero->IsActive());
    EXPECT_EQ(hero->RecoveryState(), CharacterRecoveryState::Normal);
  }
}

TEST(CharacterRuntime, FrostbiteAndSpeedSetTheActionInterval) {
  CharacterStatTemplateSO person = PlainPerson("P_001");
  auto hero = CharacterRuntime::Create(&person);
  hero->Stats().attackSpeedMultiplier.baseValue = 1.25f;
  // The interval is 1 / speed: 1 / 1.25 = 0.8. Frostbite lowers the speed to 1.25 × 0.7 = 0.875.
  // The argument is the shortest interval allowed, so 2 wins over 1.14.
  EXPECT_FLOAT_EQ(hero->GetEffectiveActionInterval(0.1f), 0.8f);
  hero->ApplyCataclysmStacks(CataclysmType::Frostbite, 10, 5, 1, "test", nullptr);  // slows by 0.3
  EXPECT_FLOAT_EQ(hero->GetEffectiveActionInterval(0.1f), 1 / 0.875f);
  EXPECT_FLOAT_EQ(hero->GetEffectiveActionInterval(2), 2);
  // A speed of zero gives the longest interval, 100, instead of a division by zero.
  hero->Stats().attackSpeedMultiplier.baseValue = 0;
  EXPECT_FLOAT_EQ(hero->GetEffectiveActionInterval(0.1f), 100);
}

}  // namespace
