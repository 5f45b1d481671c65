/*
 * Checks which unit the battle statistics credit for damage and healing. Units are registered with
 * a tracker first, a summon optionally with its owner; then real hits and heals run through the
 * characters, and a snapshot is compared with sums worked out by hand. Lines appear in the order
 * of registration.
 */
#include "battle/battle_statistics.h"

#include <gtest/gtest.h>

#include "battle/arena.h"

namespace {

TEST(BattleStatistics, CreditsTheSourceOfAHit) {
  CharacterStatTemplateSO who = PlainPerson("A");
  who.baseMaxHealth = 1000;
  auto unit = [&](BattleSide side, bool isSummon = false) { return PlainUnit(who, side, {}, isSummon); };
  const BattleUnitPtr hero = unit(BattleSide::Player), enemy = unit(BattleSide::Enemy);
  const BattleUnitPtr drone = unit(BattleSide::Player, true), stray = unit(BattleSide::Enemy, true);
  BattleDamageTracker tracker;
  tracker.Register(*hero);
  tracker.Register(*enemy);
  // With an owner given, the drone's deeds go to the hero's line. The stray has no owner and keeps
  // a line of its own, still marked as a summon's.
  tracker.Register(*drone, hero.get());
  tracker.Register(*stray);

  auto hit = [&](const BattleUnitPtr& target, DamageInfo info) { target->character->TakeDamage(info); };
  hit(enemy, {.baseDamage = 10, .type = DamageType::True, .sourceRuntime = drone->character});
  hit(enemy, {.baseDamage = 20, .type = DamageType::Magical, .sourceRuntime = hero->character});
  hit(hero, {.baseDamage = 30, .type = DamageType::True, .sourceRuntime = stray->character});
  // Environmental damage counts as taken by the hero, but no unit is credited with dealing it.
  hit(hero, {.baseDamage = 40, .type = DamageType::True, .sourceKind = DamageSourceKind::Environment});
  DamageInfo frost{.baseDamage = 5,
                   .type = DamageType::True,
                   .sourceKind = DamageSourceKind::Cataclysm,
                   .cataclysmType = CataclysmType::Frostbite};
  hit(hero, frost);  // counts for the other side, whatever its source
  // A stated side overrides the guess from the victim: this frost counts for the player although
  // it hits a player's unit.
  frost.hasSourceSide = true;
  frost.sourceSide = BattleSide::Player;
  hit(hero, frost);
  hero->character->Heal({.baseHealing = 15, .sourceRuntime = drone->character});
  hero->character->Heal({.baseHealing = 7, .excludeFromBattleStatistics = true});
  // Without a source the healing is credited to the healed unit itself, and just as much as it had
  // lost.
  enemy->character->Heal({.baseHealing = 500});  // only what was missing

  const BattleDamageStatistics told = tracker.CreateSnapshot();
  // Comes after the snapshot, which must not change any more: the hero's physical damage below is
  // still the drone's 10.
  hit(enemy, {.baseDamage = 99, .type = DamageType::True, .sourceRuntime = hero->character});

  ASSERT_EQ(told.characterStatistics.size(), 3u) << "the drone has no line of its own";
  const auto &ofHero = told.characterStatistics[0], &ofEnemy = told.characterStatistics[1],
             &ofStray = told.characterStatistics[2];
  EXPECT_TRUE(ofHero.includesSummonContribution);
  EXPECT_FALSE(ofEnemy.includesSummonContribution);
  EXPECT_TRUE(ofStray.includesSummonContribution);
  // True damage is booked as physical, magical damage as chemical.
  EXPECT_EQ(ofHero.damageDealt.physicalDamage, 10);
  EXPECT_GT(ofHero.damageDealt.chemicalDamage, 0);
  EXPECT_EQ(ofHero.damageTaken.TotalDamage(), 30 + 40 + 5 + 5);
  EXPECT_EQ(ofHero.effectiveHealing, 15);
  EXPECT_EQ(ofStray.damageDealt.TotalDamage(), 30);
  EXPECT_EQ(ofEnemy.effectiveHealing, ofEnemy.damageTaken.TotalDamage());
  EXPECT_EQ(told.EnemyCataclysmDamage().TotalDamage(), 5);
  EXPECT_EQ(told.PlayerCataclysmDamage().TotalDamage(), 5);

  tracker.UnsubscribeAll();
  // The tracker can still be read after it has let go of the units; further hits just no longer
  // move the totals.
  const float before = tracker.CreateSnapshot().characterStatistics[0].damageDealt.TotalDamage();
  hit(enemy, {.baseDamage = 99, .type = DamageType::True, .sourceRuntime = hero->character});
  EXPECT_EQ(tracker.CreateSnapshot().characterStatistics[0].damageDealt.TotalDamage(), before);
}

}  // namespace
