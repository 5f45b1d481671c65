/*
 * Checks the rules around a trait: how often copies of it may apply, which characters may have it
 * and how its stacks are counted on a stat. Applications are counted in the SkillContext of a cast
 * or, by key, in a DamageEventGuard, while stacks are recognised by the source id of their
 * modifiers.
 */
#include <gtest/gtest.h>

#include "characters/abilities/skill_context.h"
#include "characters/abilities/trait_mechanisms.h"
#include "characters/people.h"
#include "engine/core/clock.h"

namespace {

TEST(Trait, CopiesShareTheCountOfACast) {
  const struct {
    bool duplicates;
    int limit, applied;
  } cases[] = {{false, 5, 1}, {true, 2, 2}, {true, 0, 4}};
  // Four copies try in each row. Without duplicates one succeeds whatever the limit, and a limit
  // of 0 lets all four through.
  for (const auto& c : cases) {
    CharacterTraitDefinitionSO trait;
    SkillContext cast(nullptr, {}, nullptr, nullptr);
    DamageEventGuard guard;
    int applied = 0, appliedToHit = 0;
    for (int copy = 0; copy < 4; ++copy) {
      applied += TraitMechanisms::TryMarkTraitApplication(&cast, trait, c.duplicates, c.limit);
      appliedToHit += guard.TryMark("hit", c.duplicates, c.limit);
    }
    EXPECT_EQ(applied, c.applied);
    EXPECT_EQ(appliedToHit, c.applied);
    // The guard's count lasts for a frame, so the same key is accepted again after this.
    Clock::Advance(0.1f);
    Clock::EndFrame();
    EXPECT_TRUE(guard.TryMark("hit", c.duplicates, c.limit));
  }
}

TEST(Trait, IsAvailableOnlyToMatchingCharacters) {
  CharacterStatTemplateSO guard = PlainPerson("P_008");
  guard.classId = CharacterClass::Guard;
  CharacterStatTemplateSO enemy = PlainPerson("E1");
  // Makes the enemy a copy of P_008: it passes the id check through this field, and case doesn't
  // matter. Its class is still its own, so the class check below fails.
  enemy.sourceCharacterID = "p_008";
  const CharacterPtr hero = CharacterRuntime::Create(&guard), copy = CharacterRuntime::Create(&enemy);

  CharacterTraitDefinitionSO trait;
  trait.requiredCharacterIds = {"", "P_008"};
  EXPECT_TRUE(trait.IsAvailableFor(*hero));
  EXPECT_TRUE(trait.IsAvailableFor(*copy));
  trait.restrictToClass = true;
  EXPECT_FALSE(trait.IsAvailableFor(*hero));
  trait.requiredClass = CharacterClass::Guard;
  EXPECT_TRUE(trait.IsAvailableFor(*hero));
  EXPECT_FALSE(trait.IsAvailableFor(*copy));
}

TEST(Trait, CountsItsOwnModifiersOnly) {
  CharacterTraitDefinitionSO trait;
  trait.name = "Rust";
  trait.traitId = " ";  // falls back to the definition's name
  const std::string prefix = TraitMechanisms::BuildModifierSourcePrefix(trait);
  CharacterStat stat(10, CharacterStatCalculationMode::PercentOnBaseOnly, StatType::Attack);
  for (int i = 0; i < 2; ++i)
    stat.AddModifier({.value = -1, .sourceID = TraitMechanisms::BuildStackSourceId(prefix, "hit", i)});
  // Shares the first letters but belongs to another trait; comparing with "Rust" alone would count
  // three.
  stat.AddModifier({.value = -1, .sourceID = "Rusty|hit"});
  EXPECT_EQ(TraitMechanisms::CountActiveStacks(&stat, prefix), 2);
  EXPECT_TRUE(stat.RemoveAllModifiersFromSource(TraitMechanisms::BuildStackSourceId(prefix, "hit", 1)));
  EXPECT_EQ(TraitMechanisms::CountActiveStacks(&stat, prefix), 1);
}

}  // namespace
