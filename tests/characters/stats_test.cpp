/*
 * Pins down how a stat combines its base value and modifiers, how health and mana follow their
 * maxima, where rates are capped and how much experience a level needs. Flat, Percent and For
 * build modifiers that go into a lone CharacterStat or one inside CharacterStats. The latter
 * starts from PlainPerson, whose 100 health and 50 mana are behind the expected numbers.
 */
#include <gtest/gtest.h>

#include "characters/people.h"

namespace {

// Takes percents of the base alone and rounds to a whole number; Fraction below multiplies the
// whole sum and keeps four decimals.
constexpr auto Whole = CharacterStatCalculationMode::PercentOnBaseOnly;
constexpr auto Fraction = CharacterStatCalculationMode::MultiplyAll;

StatModifier Flat(float value, const char* source = "") { return {.value = value, .sourceID = source}; }
StatModifier Percent(float value, const char* source = "") {
  return {.value = value, .type = StatModType::Percent, .sourceID = source};
}
StatModifier For(float seconds, StatModifier modifier) {
  modifier.duration = StatModDuration::Temporary;
  modifier.remainingDuration = seconds;
  return modifier;
}

TEST(CharacterStat, AddsUpItsModifiers) {
  // 100 with +20 and +50% gives 100 + 20 + 50 = 170, while 0.1 with +0.05 and +50% gives 0.15 *
  // 1.5 = 0.225. The last row has an unknown type and leaves the base at 10.
  const struct {
    CharacterStatCalculationMode mode;
    float base;
    std::vector<StatModifier> modifiers;
    float value;
  } cases[] = {
      {Whole, 99.5f, {}, 100},
      {Whole, 100.5f, {}, 100},  // halves to even
      {Whole, 1.4f, {Percent(-0.2f)}, 1},
      {Whole, 100, {Flat(20), Percent(0.5f)}, 170},            // percents scale the base alone …
      {Fraction, 0.1f, {Flat(0.05f), Percent(0.5f)}, 0.225f},  // … or everything
      {Fraction, 0.12344f, {}, 0.1234f},
      {Whole, 10, {{.value = 5, .type = StatModType(7)}}, 10},
  };
  for (const auto& c : cases) {
    CharacterStat stat(c.base, c.mode, StatType::Attack);
    for (const StatModifier& modifier : c.modifiers) stat.AddModifier(modifier);
    EXPECT_FLOAT_EQ(stat.GetValue(), c.value) << c.base;
  }
}

TEST(CharacterStat, RemovesModifiersByTimeSourceAndType) {
  // The modifiers are powers of two, so each total tells which are left: 10 + 31 = 41 at first, 40
  // without the 1, 34 without the 2 and 4.
  CharacterStat stat(10, Whole, StatType::Attack);
  stat.AddModifier(For(0, Flat(1)));  // counts until the next update
  stat.AddModifier(For(2, Flat(2)));
  stat.AddModifier(Flat(4, "tonic"));
  stat.AddModifier({.value = 8, .sourceType = StatModSourceType::Vehicle});
  stat.AddModifier({.value = 16, .cleanupPolicy = StatModCleanupPolicy::BattleEnd});
  EXPECT_EQ(stat.GetValue(), 41);
  // Counts the base and this one source type: 10 + 8.
  EXPECT_EQ(stat.GetValueWithSourceType(StatModSourceType::Vehicle), 18);
  stat.UpdateTemporaryModifiers(0.5f);
  EXPECT_EQ(stat.GetValue(), 40);
  EXPECT_TRUE(stat.RemoveModifier(For(2, Flat(2))));  // found again although it has counted down
  EXPECT_TRUE(stat.RemoveAllModifiersFromSource("tonic"));
  EXPECT_FALSE(stat.RemoveAllModifiersFromSource("tonic"));
  EXPECT_EQ(stat.GetValue(), 34);
  EXPECT_TRUE(stat.RemoveModifiersBySourceType(StatModSourceType::Vehicle));
  EXPECT_TRUE(stat.RemoveModifiersByCleanupPolicy(StatModCleanupPolicy::BattleEnd));
  EXPECT_EQ(stat.GetValue(), 10);
}

TEST(CharacterStat, ListenerMayReplaceTheStat) {
  const CharacterStatTemplateSO person = PlainPerson("P");
  std::unique_ptr<CharacterStats> stats;
  std::string heard;
  const auto listener = [&](StatType type, const StatModifier& modifier) {
    // Destroys the stat that is calling this listener, so the arguments read on the next line must
    // not live inside it.
    stats = std::make_unique<CharacterStats>(person);
    heard = NameOf(type) + modifier.sourceID;
  };
  stats = std::make_unique<CharacterStats>(person, listener);
  stats->dodgeRate.AddModifier(Flat(1, " a source id too long to be stored in place"));
  EXPECT_EQ(heard, "DodgeRate a source id too long to be stored in place");
}

TEST(CharacterStats, CurrentValuesStayBelowTheMaxima) {
  CharacterStats stats(PlainPerson("P"));
  stats.maxHealth.AddModifier(For(1, Flat(50)));
  stats.Heal(500);
  EXPECT_EQ(stats.currentHealth, 150);
  // The bonus ends after exactly its one second, and health is cut from 150 to the restored
  // maximum.
  stats.UpdateTemporaryModifiers(1);
  EXPECT_EQ(stats.currentHealth, 100);

  EXPECT_FALSE(stats.ConsumeMana(51));
  EXPECT_TRUE(stats.ConsumeMana(50));
  EXPECT_EQ(stats.currentMana, 0);
  stats.RestoreMana(80);
  EXPECT_EQ(stats.currentMana, 50);
}

TEST(CharacterStats, RatesHaveCaps) {
  CharacterStats stats(PlainPerson("P"));
  stats.criticalRate.baseValue = stats.dodgeRate.baseValue = 0.9f;
  stats.criticalDamage.baseValue = 5;
  // Bonuses go on top of the caps: 0.7 + 0.1 = 0.8 and 3 + 1 = 4. An unknown stat gives 0, and a
  // dodge rate can't fall below 0.
  const struct {
    float value, expected;
  } cases[] = {
      {stats.GetCappedStatValue(StatType::CriticalRate), 0.7f},
      {stats.GetCappedStatValue(StatType::CriticalDamage), 3},
      {stats.GetCappedStatValue(StatType::DodgeRate), 0.45f},
      {stats.GetCappedStatValue(StatType::MaxHealth), 100},
      {stats.GetCappedStatValue(StatType(15)), 0},
      {stats.GetEffectiveCriticalRate(0.1f), 0.8f},
      {stats.GetEffectiveCriticalDamageMultiplier(1), 4},
      {stats.GetEffectiveDodgeRate(0, -1), 0.45f},  // a negative cap bonus is ignored
      {stats.GetEffectiveDodgeRate(-2, 0), 0},
  };
  for (const auto& c : cases) EXPECT_FLOAT_EQ(c.value, c.expected) << &c - cases;
  EXPECT_EQ(stats.GetStat(StatType::Defense), &stats.physicalResist);
}

TEST(ExperienceCurve, RisesInThreeBands) {
  // The need grows by 20 a level from 400, from level 11 by 100 from 1000 and from level 21 by 8%
  // from 3000, so level 22 needs 3240. Levels below 1 count as 1.
  ExperienceCurveSO curve;
  for (auto [level, needed] : {std::pair{-3, 400},
                               {1, 400},
                               {10, 580},
                               {11, 1000},
                               {20, 1900},
                               {21, 3000},
                               {22, 3240},
                               {30, 5997},
                               {49, 25881},
                               {50, std::numeric_limits<int>::max()}})
    EXPECT_EQ(curve.GetExpToNextLevel(level), needed) << level;
  curve.maxLevel = 0;
  EXPECT_EQ(curve.GetExpToNextLevel(5000), std::numeric_limits<int>::max());  // no wrap
  // A negative base still leaves a need of 1. That it isn't the int maximum also shows that
  // maxLevel 0 means no limit.
  curve.earlyBase = -9;
  EXPECT_EQ(curve.GetExpToNextLevel(1), 1);
}

}  // namespace
