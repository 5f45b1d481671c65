/*
 * Runs real content instead of made-up people through the level calculation. Each hero is reset to
 * four rising levels, and every level is compared with the previous one, so a mistake in templates
 * or growth shows up as a stat that stalls or a duel that is too short or too long.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "characters/people.h"
#include "support/content.h"

namespace {

// Prints the shipped heroes' stats by level and checks that they are plausible.
TEST(Heroes, StatsStayPlausibleAtEveryLevel) {
  // Loading must report no problems, since the heroes below are looked up among the loaded
  // definitions.
  ASSERT_EQ(LoadContent(), std::vector<std::string>());
  // Without this cap of 50 the highest level might not be reached.
  PhaseWithLevelCap phase(50);
  std::vector<const CharacterStatTemplateSO*> heroes;
  for (const auto* person : Definitions::All<CharacterStatTemplateSO>())
    if (CharacterRuntime::IsIndependentPlayerSkillCharacterId(person->characterID)) heroes.push_back(person);
  ASSERT_EQ(heroes.size(), 8u);

  fmt::print("hero   level health  mana attack intel  phys magic  crit   x    dodge speed range move exp\n");
  for (const auto* person : heroes) {
    auto hero = CharacterRuntime::Create(person);
    // Starts at zero for each hero, so the first level only has to be positive.
    float lastHealth = 0, lastAttack = 0;
    for (int level : {1, 10, 30, 50}) {
      hero->ResetToLevel(level);
      const CharacterStats& stats = hero->Stats();
      const float health = stats.maxHealth.GetValue(), attack = stats.attack.GetValue();
      fmt::print("{} {:6} {:6} {:5} {:6} {:5} {:5} {:5} {:5.2f} {:5.2f} {:5.2f} {:5.2f} {:5} {:4} {}\n",
                 person->characterID, hero->Level(), health, stats.maxMana.GetValue(), attack,
                 stats.intelligence.GetValue(), stats.physicalResist.GetValue(), stats.magicResist.GetValue(),
                 hero->GetEffectiveCriticalRate(), hero->GetEffectiveCriticalDamageMultiplier(),
                 hero->GetEffectiveDodgeRate(), 1 / hero->GetEffectiveActionInterval(0.01f),
                 hero->CurrentAttackRange(), hero->CurrentMoveRange(),
                 hero->IsMaxLevel() ? "-" : std::to_string(hero->ExperienceToNextLevel()));
      SCOPED_TRACE(person->characterID + " at level " + std::to_string(level));
      ASSERT_EQ(hero->Level(), level);
      EXPECT_GT(health, lastHealth);
      EXPECT_GT(attack, lastAttack);
      EXPECT_EQ(stats.currentHealth, health);
      // A duel at equal level takes several hits, but less than half a minute.
      const float hits = health / attack;
      EXPECT_TRUE(hits > 4 && hits < 30) << hits;
      lastHealth = health, lastAttack = attack;
    }
  }
}

}  // namespace
