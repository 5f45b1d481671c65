/*
 * Checks how a character gains experience, is set to a level, grows its base stats and is restored
 * from saved values. Experience is spent level by level along a curve until the phase's level cap,
 * which comes from a PhaseWithLevelCap living in the test. Curves and templates are declared
 * before the characters that point to them, so they are destroyed later.
 */
#include <gtest/gtest.h>

#include <limits>

#include "characters/people.h"

namespace {

// Stands for "no next level" in ExperienceToNextLevel, and serves as the largest possible gain.
constexpr int Endless = std::numeric_limits<int>::max();

TEST(CharacterProgress, ExperienceCarriesOverAndHeals) {
  ExperienceCurveSO curve;  // requires 400, 420, 440 …
  CharacterStatTemplateSO person = PlainPerson("P_001");
  person.experienceCurve = &curve;
  auto hero = CharacterRuntime::Create(&person);
  // Leaves 10 health, so the full 100 expected below must come from levelling up.
  hero->TakeDamage(90);
  // 1000 - 400 reaches level 2 with 600 left, and 600 - 420 reaches level 3 with 180 left, short
  // of the 440 needed next.
  hero->AddExperience(1000);
  EXPECT_EQ(hero->Level(), 3);
  EXPECT_EQ(hero->CurrentExperience(), 180);
  EXPECT_EQ(hero->ExperienceToNextLevel(), 440);
  EXPECT_EQ(hero->Stats().currentHealth, 100);
  EXPECT_EQ(hero->RecoveryState(), CharacterRecoveryState::Normal);

  // This kills the hero, and the dead gain no experience: the 180 stays as it was.
  hero->TakeDamage(1000);
  hero->AddExperience(1000);
  EXPECT_EQ(hero->CurrentExperience(), 180);
}

TEST(CharacterProgress, StopsAtTheCapOfTheGamePhase) {
  PhaseWithLevelCap phase(30);
  ExperienceCurveSO curve;
  CharacterStatTemplateSO person = PlainPerson("P_001");
  person.experienceCurve = &curve;
  auto hero = CharacterRuntime::Create(&person);
  hero->ResetToLevel(29);
  // Starts one level below the cap with three times the experience needed. The surplus is dropped
  // at level 30, not saved for later.
  hero->AddExperience(hero->ExperienceToNextLevel() * 3);
  // The second pass proves that the 500 added at the end of the first changed nothing.
  for (int again = 0; again < 2; ++again) {
    EXPECT_TRUE(hero->IsMaxLevel());
    EXPECT_EQ(hero->Level(), 30);
    EXPECT_EQ(hero->CurrentExperience(), 0);
    EXPECT_EQ(hero->ExperienceToNextLevel(), Endless);
    hero->AddExperience(500);
  }

  phase.cap = 50;
  // The hero is told about the raised cap. After that its requirement is the curve's value for
  // level 30 again instead of Endless.
  hero->RefreshProgressionForCurrentGamePhase();
  EXPECT_EQ(hero->ExperienceToNextLevel(), curve.GetExpToNextLevel(30));
  hero->AddExperience(500);
  hero->AddExperience(Endless);  // a sum that must not wrap
  EXPECT_EQ(hero->Level(), 50);
  EXPECT_EQ(hero->CurrentExperience(), 0);
}

TEST(CharacterProgress, RebuildIgnoresOnlyTheRequestedCaps) {
  PhaseWithLevelCap phase(30);
  ExperienceCurveSO curve;  // ends at 50
  CharacterStatTemplateSO person = PlainPerson("E703");
  person.experienceCurve = &curve;
  auto enemy = CharacterRuntime::Create(&person);
  // Targets below 1 are raised to 1, and 60 is cut to the phase's 30. The first pair names the
  // element type, and the other braces convert to it.
  for (auto [target, expected] : {std::pair{-3, 1}, {0, 1}, {12, 12}, {60, 30}}) {
    enemy->ResetToLevel(target);
    EXPECT_EQ(enemy->Level(), expected);
  }
  // Skips the phase's 30 but still stops where the curve ends, at 50. The next call skips both
  // limits.
  enemy->DebugResetToLevelIgnoringPhaseCap(60);
  EXPECT_EQ(enemy->Level(), 50);
  enemy->ResetToLevelIgnoringCaps(60);
  EXPECT_EQ(enemy->Level(), 60);
}

// Each case is one growth rule on a plain template and the expected base value at a level.
TEST(CharacterProgress, BasesGrowWithTheLevel) {
  // The table goes up to level 34, so the cap must lie above that or ResetToLevel would stop
  // short.
  PhaseWithLevelCap phase(50);
  const auto flat = GrowthValueType::Flat, percent = GrowthValueType::Percent;
  // A level L has had L - 1 growth steps. With whole steps, 0.3 adds up to 0.9 at level 4 and
  // gives nothing, then to 1.2 at level 5 and gives 1. Without them each step is rounded by
  // itself, so 0.3 gives 0 every time. A percent is taken from the starting base and doesn't
  // compound: 100 + 2 × 5 = 110.
  struct {
    const char* what;
    StatGrowthConfig growth;
    // With 0.2 and a growth of 10, levels 2 to 4 give 10 each, levels 5 to 9 give 12 each and
    // level 10 gives 14.
    float scalePer5Levels;
    int level;
    float expected;
  } cases[] = {
      {"parts of a point wait", {StatType::Attack, flat, 0.3f, true}, 0, 4, 10},
      {"until they make a whole one", {StatType::Attack, flat, 0.3f, true}, 0, 5, 11},
      {"without whole steps they are rounded away", {StatType::Attack, flat, 0.3f, false}, 0, 5, 10},
      {"rates keep their fractions", {StatType::CriticalDamage, flat, 0.01f, false}, 0, 5, 1.54f},
      {"every fifth level gives more", {StatType::MaxHealth, flat, 10, true}, 0.2f, 10, 100 + 30 + 60 + 14},
      {"a percent is one of the base", {StatType::MaxHealth, percent, 0.05f, false}, 0, 3, 110},
      {"late health", {StatType::MaxHealth, flat, 10, true}, 0, 34, 100 + 290 + 46},            // × 1.15
      {"late attack follows power", {StatType::Attack, flat, 10, true}, 0, 32, 10 + 290 + 27},  // × 1.35
      {"late resistance", {StatType::Defense, flat, 4, true}, 0, 32, 116 + 6},                  // × 0.75
  };
  // The late cases change rate after level 30. Health at level 34 has 29 steps of 10 and four of
  // 11.5, which is 290 + 46; attack at level 32 has two late steps of 13.5, and defense two of 3.
  for (const auto& c : cases) {
    CharacterStatTemplateSO person = PlainPerson("P_001");
    person.growthScalePer5Levels = c.scalePer5Levels;
    person.levelUpGrowths = {c.growth};
    auto hero = CharacterRuntime::Create(&person);
    hero->ResetToLevel(c.level);
    EXPECT_FLOAT_EQ(hero->Stats().GetStat(c.growth.statType)->baseValue, c.expected) << c.what;
  }
}

TEST(CharacterProgress, RestoresPersistentState) {
  CharacterStatTemplateSO person = PlainPerson("P_001");
  struct {
    float health;
    bool isAlive;
    float expectedHealth;
    // Health above the maximum is cut to 100. Zero health or a false alive flag each suffice to
    // restore a dead character, and then health is 0 even if 50 was saved.
    bool expectedAlive;
  } cases[] = {{60, true, 60, true}, {900, true, 100, true}, {0, true, 0, false}, {50, false, 0, false}};
  for (const auto& c : cases) {
    auto hero = CharacterRuntime::Create(&person);
    // The 250 is taken as given and not worked out again from a curve. Normal is passed in every
    // case, yet a character restored as dead must not report it.
    hero->RestorePersistentState(7, 33, 250, c.health, 20, c.isAlive, CharacterRecoveryState::Normal);
    EXPECT_EQ(hero->Level(), 7);
    EXPECT_EQ(hero->CurrentExperience(), 33);
    EXPECT_EQ(hero->ExperienceToNextLevel(), 250);
    EXPECT_EQ(hero->Stats().currentMana, 20);
    EXPECT_EQ(hero->Stats().currentHealth, c.expectedHealth);
    EXPECT_EQ(hero->IsAlive(), c.expectedAlive);
    EXPECT_EQ(hero->RecoveryState() == CharacterRecoveryState::Normal, c.expectedAlive);
  }
}

}  // namespace
