/*
 * Checks the two halves of taking damage separately. The first test feeds scripted random numbers
 * to the roll, which settles dodge and critical and yields the incoming damage. The second passes
 * a ready-made roll to the step that applies resistance and reductions and takes the health away.
 * Neither needs a battle.
 */
#include <gtest/gtest.h>

#include "characters/people.h"
#include "engine/core/random.h"

namespace {

DamageInfo Hit(float amount, DamageType type = DamageType::Physical) {
  return {.baseDamage = amount, .type = type};
}

TEST(DamageRoll, RollsDodgeBeforeCritical) {
  CharacterStatTemplateSO person = PlainPerson("P");
  person.baseDodgeRate = 0.45f;
  const CharacterStats stats(person);

  DamageInfo skill = Hit(100), sharp = Hit(100), sure = Hit(100), punished = Hit(100), shared = Hit(100);
  skill.isPrimarySkill = true;  // ignores four fifths of the dodge
  DamageInfo keenSkill = skill;
  // The dodge rate falls from 0.45 to 0.045 or lower, so a draw of 0.046 hits. With the skill's
  // own four fifths alone the rate would be 0.09 and the same draw would be dodged.
  keenSkill.ignoreDodgeRatePercent = 0.9f;
  sharp.canCrit = true;
  sharp.critChance = 0.9f;  // capped at 0.7
  // Limited to 3, so a critical turns 100 into 300.
  sharp.critMultiplier = 5;
  sure = sharp;
  sure.forceCritical = true;
  // A multiplier below 1 counts as 1: the forced critical deals 100, not 50.
  sure.critMultiplier = 0.5f;
  punished = sharp;
  punished.dodgeTriggeredDamageMultiplier = 1.5f;
  shared = sharp;
  shared.isSharedDamage = true;
  DamageInfo forcedWithoutCrit = Hit(100);
  forcedWithoutCrit.forceCritical = true;

  // The first draw decides the dodge and the second the critical. A draw equal to the rate
  // succeeds, as 0.45 and 0.7 show. The number of draws used matters too, because an unneeded draw
  // would shift all later random results.
  const struct {
    const char* what;
    DamageInfo info;
    std::vector<float> draws;
    float incoming;
    bool critical, dodged, triggered;
    size_t drawn;
  } cases[] = {
      {"dodge", Hit(100), {0.45f}, 100, false, true, true, 1},
      {"hit", Hit(100), {0.46f}, 100, false, false, false, 1},
      {"true damage", Hit(100, DamageType::True), {0}, 100, false, false, false, 0},
      {"nothing", Hit(-5), {0}, 0, false, false, false, 0},
      {"skill dodged", skill, {0.089f}, 100, false, true, true, 1},
      {"skill hits", skill, {0.091f}, 100, false, false, false, 1},
      {"keen skill hits", keenSkill, {0.046f}, 100, false, false, false, 1},
      {"critical", sharp, {1, 0.7f}, 300, true, false, false, 2},
      {"above the cap", sharp, {1, 0.71f}, 100, false, false, false, 2},
      {"forced", sure, {1}, 100, true, false, false, 1},
      {"forced but unable", forcedWithoutCrit, {1}, 100, false, false, false, 1},
      {"punished dodge", punished, {0}, 150, false, false, true, 1},
      {"guardian's share", shared, {0}, 100, false, false, false, 0},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    Random::Script script(c.draws);
    const DamageRollResult roll = stats.ResolveDamageRoll(c.info);
    EXPECT_FLOAT_EQ(roll.incomingDamage, c.incoming);
    EXPECT_EQ(roll.isCritical, c.critical);
    EXPECT_EQ(roll.isDodged, c.dodged);
    EXPECT_EQ(roll.dodgeTriggered, c.triggered);
    EXPECT_EQ(script.Used(), c.drawn);
  }
}

// Positive resistance divides: 100 with a quarter ignored leaves 75, and 70 / 1.75 = 40. Negative
// resistance adds linearly: -50 turns 50 into 75. A negative reduction counts as 0, and the health
// lost never exceeds the 100 the person has.
TEST(DamageRoll, AppliesResistanceAndReductions) {
  const struct {
    float amount, resistance, ignored, reduction;
    DamageType type;
    float lost;
  } cases[] = {
      {50, 100, 0, 0, DamageType::Physical, 25},
      {50, -50, 0.5f, 0, DamageType::Physical, 75},  // negative resistance is never ignored
      {70, 100, 0.25f, 0, DamageType::Magical, 40},
      {50, 300, 0, 0, DamageType::True, 50},
      {50, 0, 0, 0.5f, DamageType::True, 25},
      {50, 0, 0, -1, DamageType::Physical, 50},
      {500, 0, 0, 2, DamageType::Physical, 1},  // a landed hit deals at least 1
      {0, 0, 0, 0, DamageType::Physical, 0},
      {500, 0, 0, 0, DamageType::Physical, 100},
  };
  for (const auto& c : cases) {
    CharacterStats stats(PlainPerson("P"));
    stats.physicalResist.baseValue = stats.magicResist.baseValue = c.resistance;
    DamageInfo info = Hit(c.amount, c.type);
    info.ignorePhysicalResistPercent = info.ignoreMagicalResistPercent = c.ignored;
    info.finalDamageReductionPercent = c.reduction;
    const DamageResult result = stats.ApplyResolvedDamage(info, {.incomingDamage = c.amount});
    // The rows have no names, so a failure prints the index of its row.
    EXPECT_FLOAT_EQ(result.appliedDamage, c.lost) << &c - cases;
    EXPECT_FLOAT_EQ(stats.currentHealth, 100 - c.lost) << &c - cases;
    EXPECT_EQ(result.ShouldShowPopup(), c.lost > 0) << &c - cases;
  }
}

}  // namespace
