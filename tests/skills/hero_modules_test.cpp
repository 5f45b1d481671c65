/*
 * Checks the modules of the heroes together with the traits that tune them. Traits are handed to
 * Knows beside the module, and the tests compare the outcome with plain units that have 1000
 * health and 10 attack. Most skills are started through Cast, but the focused rhythm can't be
 * cast: it answers to the hero's basic attacks, so its tests report those attacks themselves.
 * Effects that last are checked while they hold and again after they end by time, by the hero's
 * death or by the end of the battle.
 */
#include "battle/show/battle_temporary_objects.h"
#include "characters/abilities/basic_attack_trait_context.h"
#include "skills/modules/hero/acid_bomb_volley.h"
#include "skills/modules/hero/conditional_medic.h"
#include "skills/modules/hero/explosive_charge.h"
#include "skills/modules/hero/focused_rhythm.h"
#include "skills/modules/hero/guardian_protection.h"
#include "skills/modules/hero/heavy_fortify.h"
#include "skills/modules/hero/summon_drone.h"
#include "skills/skill_field.h"
#include "skills/traits/tuning/cast_parameter_traits.h"
#include "skills/traits/tuning/focused_rhythm_trait.h"
#include "skills/traits/tuning/guardian_protection_trait.h"
#include "skills/traits/tuning/summon_traits.h"
#include "skills/unit_choice.h"

namespace {

// The enemies stand on the target cell, beside it, diagonal to it and two cells behind it.
// Untuned, the charge does 100 in the center, 70 beside it and nothing beyond; with all four
// traits the center takes 125 and the other three 90 each.
TEST(HeroModules, TheChargeHurtsACrossThatTraitsWiden) {
  const SkillProjectileStyleSO style;
  ExplosiveChargeSkillModuleSO charge;
  charge.projectileStyle = &style;
  const ExplosiveChargeCrossRangeTraitSO range;
  const ExplosiveChargeDiagonalTraitSO diagonal;
  const ExplosiveChargeCenterDamageTraitSO center;
  const ExplosiveChargeSplashDamageTraitSO splash;
  const struct {
    std::vector<const CharacterTraitDefinitionSO*> traits;
    std::vector<float> lost;
  } cases[] = {{{}, {100, 70, 0, 0}}, {{&range, &diagonal, &center, &splash}, {125, 90, 90, 90}}};
  for (const auto& c : cases) {
    SkillField field;
    const CharacterPtr hero = field.Player({0, 2}, field.Knows({&charge}, c.traits));
    const CharacterList enemies{field.Enemy({3, 2}), field.Enemy({3, 3}), field.Enemy({4, 1}),
                                field.Enemy({5, 2})};
    field.Begin();
    field.Cast(hero);
    EXPECT_TRUE(field.castResults.empty());
    field.Run(1);
    EXPECT_EQ(field.castResults.size(), 1u);
    for (size_t i = 0; i < enemies.size(); ++i) EXPECT_NEAR(field.Lost(enemies[i]), c.lost[i], 0.01f) << i;
  }
}

TEST(HeroModules, TheChargeFlashesOnlyOnTheField) {
  const SkillProjectileStyleSO style;
  ExplosiveChargeSkillModuleSO charge;
  charge.projectileStyle = &style;
  SkillField field;
  const CharacterPtr hero = field.Player({0, 0}, field.Knows({&charge}));
  // In this corner two cells of the cross lie outside the field and must not flash, which leaves
  // three flashes and the number.
  field.Enemy({5, 0});
  field.Begin();
  // The loop below moves in steps of 0.01 seconds to stop right at the landing, before the
  // short-lived objects are gone.
  field.Cast(hero);
  while (field.hits.empty()) field.Run(0.01f);
  // Flashes on the target's cell, above it and beside it, and the number of the hit.
  EXPECT_EQ(BattleTemporaryObjectRegistry::Count(), 4);
}

// Nearest means nearest to the hero, not to the target: (5, 1) is right beside the target, but (3,
// 2) and (4, 2) are closer to (0, 2) and are hit instead.
TEST(HeroModules, AcidHitsTheTargetAndTheNearestOthers) {
  const AcidBombVolleySkillModuleSO acid;
  SkillField field;
  const CharacterPtr hero = field.Player({0, 2}, field.Knows({&acid}));
  const CharacterList enemies{field.Enemy({5, 0}), field.Enemy({5, 1}), field.Enemy({4, 2}),
                              field.Enemy({3, 2})};
  field.Begin();
  field.Cast(hero, enemies[0]);
  for (size_t i = 0; i < enemies.size(); ++i) EXPECT_EQ(field.Lost(enemies[i]), i == 1 ? 0 : 100) << i;
}

TEST(HeroModules, TheMedicHealsBelowHalfElseStrikes) {
  const ConditionalMedicSkillModuleSO medic;
  // Exactly half isn't below half. At 0.3 the ally gets 100 back, 700 lost becoming 600; at 0.5 it
  // keeps its 500 and the enemy is struck.
  for (const float health : {0.3f, 0.5f}) {
    SkillField field;
    const CharacterPtr hero = field.Player({0, 2}, field.Knows({&medic}));
    const CharacterPtr ally = field.Player({0, 3}), enemy = field.Enemy({3, 2});
    field.Begin();
    field.SetHealth(ally, health);
    field.Cast(hero);
    EXPECT_NEAR(field.Lost(ally), health < 0.5f ? 600 : 500, 0.01f);
    EXPECT_EQ(field.Lost(enemy), health < 0.5f ? 0 : 100);
  }
}

// A single cast would only strike with the ally at 0.8. The dual cast does both at 0.6 of the
// strength, so the ally goes from 200 to 140 lost and the enemy loses 60, all reported as one
// result.
TEST(HeroModules, ADualCastHealsAboveTheThresholdAndStrikesAndWaitsForBoth) {
  struct AlwaysDual : CharacterTraitDefinitionSO {
    void OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext& context) const override {
      // A chance of 1 makes the dual cast certain, so the test needs no scripted roll.
      context.dualCastChance = 1;
      context.dualCastEffectMultiplier = 0.6f;
    }
  } dual;
  const SkillProjectileStyleSO style;
  ConditionalMedicSkillModuleSO medic;
  medic.healProjectileStyle = medic.damageProjectileStyle = &style;
  SkillField field;
  const CharacterPtr hero = field.Player({0, 2}, field.Knows({&medic}, {&dual}));
  const CharacterPtr ally = field.Player({0, 3}), enemy = field.Enemy({5, 2});
  field.Begin();
  field.SetHealth(ally, 0.8f);
  field.Cast(hero);
  field.Run(1);
  EXPECT_NEAR(field.Lost(ally), 140, 0.01f);
  ASSERT_EQ(field.castResults.size(), 1u);
  EXPECT_NEAR(field.castResults[0].finalDamage, 60, 0.01f);
  EXPECT_NEAR(field.Lost(enemy), 60, 0.01f);
}

// The hero at (0, 0) is farther from the enemy than the one at (2, 2), so it is chosen only
// because of the fortification. That still holds at 5.5 seconds and is over at 6.5, together with
// the 25 resistance.
TEST(HeroModules, OpponentsTurnToTheFortifiedHeroWhileItLasts) {
  const HeavyFortifySkillModuleSO fortify;
  const PrimarySkillDurationBonusTraitSO longer;
  SkillField field;
  const CharacterPtr hero = field.Player({0, 0}, field.Knows({&fortify}, {&longer}));
  const CharacterPtr front = field.Player({2, 2}), enemy = field.Enemy({3, 2});
  field.Begin();
  field.Cast(hero);
  field.Run(5.5f);
  EXPECT_EQ(SelectOpponent(*UnitOf(enemy), 1)->character, hero);
  EXPECT_EQ(hero->Stats().physicalResist.GetValue(), 25);
  field.Run(1);
  EXPECT_EQ(SelectOpponent(*UnitOf(enemy), 1)->character, front);
  EXPECT_EQ(hero->Stats().physicalResist.GetValue(), 0);
}

TEST(HeroModules, DronesJoinUpToTheirLimit) {
  const CharacterStatTemplateSO drone = PlainPerson("Drone");
  SummonDroneSkillModuleSO summon;
  summon.summonTemplate = &drone;
  const PrimarySkillSummonCountTraitSO pair;
  SkillField field;
  const CharacterPtr hero = field.Player({1, 2}, field.Knows({&summon}, {&pair}));
  field.Enemy({5, 2});
  field.Begin();
  // The first cast brings both drones. The second finds them alive and adds none.
  for (int cast = 0; cast < 2; ++cast) {
    field.Cast(hero);
    const BattleUnitList drones = AlliesOf(*UnitOf(hero), false);
    ASSERT_EQ(drones.size(), 2u);
    EXPECT_EQ(drones[0]->character->Stats().attack.GetValue(), 7);
    field.Run(0.1f);
  }
}

// Five shots do nothing, and the sixth sends lightning on from its target, for 2 * 10 = 20 a jump.
// It goes from (3, 0) to (3, 2) and then to (3, 4), each two cells on, while (5, 1) is three away
// both times.
TEST(HeroModules, TheSixthShotJumpsAsLightning) {
  const FocusedRhythmSkillModuleSO rhythm;
  SkillField field;
  field.skill.attackRatio = 2;
  const CharacterPtr hero = field.Player({0, 2}, field.Knows({&rhythm}));
  const CharacterList enemies{field.Enemy({3, 0}), field.Enemy({3, 2}), field.Enemy({3, 4}),
                              field.Enemy({5, 0})};
  field.Begin();
  // From (5, 0) this enemy would be as near to the target as (3, 2) is; the move breaks the tie.
  field.Move(enemies[3], {5, 1});
  EXPECT_FALSE(field.CanCast(hero));
  BasicAttackTraitContext shot;
  shot.hasWeaponAttack = true;
  shot.targetUnit = UnitOf(enemies[0]);
  for (int i = 0; i < 6; ++i) {
    EXPECT_TRUE(field.hits.empty());
    // Only the firing is reported, no damage is dealt by the shot itself, so the target's loss
    // stays 0.
    hero->NotifyBasicAttackFired(shot);
    field.Run(0.5f);
  }
  for (size_t i = 0; i < enemies.size(); ++i)
    EXPECT_EQ(field.Lost(enemies[i]), i == 1 || i == 2 ? 20 : 0) << i;
}

TEST(HeroModules, LandedAttacksStackSpeedUpToTheCapUntilTheBattleEnds) {
  const FocusedRhythmSkillModuleSO rhythm;
  FocusedRhythmTraitSO focused;
  focused.effect = FocusedRhythmTraitEffect::FocusedLightning;
  focused.value = 5;
  SkillField field;
  // For this module the value is the speed gained per landed attack.
  field.skill.baseDamage = 0.03f;
  const CharacterPtr hero = field.Player({0, 2}, field.Knows({&rhythm}, {&focused}));
  field.Enemy({5, 2});
  field.Begin();
  const CharacterStat& speed = hero->Stats().attackSpeedMultiplier;
  const float plain = speed.GetValue();
  BasicAttackTraitContext attack;
  hero->NotifyAfterBasicAttack(attack, {.isDodged = true});
  EXPECT_EQ(speed.GetValue(), plain);
  // Twenty hits go past the cap: after the fifteenth the bonus stays at 15 * 0.03 = 0.45.
  for (int hits = 1; hits <= 20; ++hits) {
    hero->NotifyAfterBasicAttack(attack, {});
    EXPECT_NEAR(speed.GetValue(), plain + 0.03f * float(std::min(hits, 15)), 0.001f);
  }
  field.battle.StopBattle();
  EXPECT_EQ(speed.GetValue(), plain);
}

// Before the cast the guardian takes 15 percent of hits on the ally beside it and nothing of those
// on the one two cells away. After the cast its share is 35, so it has lost 15 + 35 = 50 and the
// ally 85 + 65 = 150.
TEST(HeroModules, TheGuardianSharesHitsAndLendsOffenseUntilItDies) {
  const GuardianProtectionSkillModuleSO protection;
  GuardianProtectionTraitSO offense;
  offense.effect = GuardianProtectionTraitEffect::ProtectedOffenseBonus;
  offense.value = 0.2f;
  SkillField field;
  field.skill.fortifyDuration = 4;
  const CharacterPtr guardian = field.Player({0, 2}, field.Knows({&protection}, {&offense}));
  const CharacterPtr ally = field.Player({1, 2}), other = field.Player({0, 4}), enemy = field.Enemy({5, 2});
  field.Begin();
  const DamageInfo hit{.baseDamage = 100, .sourceRuntime = enemy};
  other->ReceiveDamage(hit);
  ally->ReceiveDamage(hit);
  EXPECT_NEAR(field.Lost(guardian), 15, 0.01f);
  field.Cast(guardian);
  ally->ReceiveDamage(hit);
  field.Run(0.5f);
  EXPECT_NEAR(field.Lost(guardian), 50, 0.01f);
  EXPECT_NEAR(field.Lost(ally), 150, 0.01f);
  EXPECT_EQ(ally->Stats().attack.GetValue(), 12);
  // The lent attack, 20 percent of 10, has to go with the guardian's death and not wait for the
  // protection's 4 seconds to end.
  field.Kill(guardian);
  EXPECT_EQ(ally->Stats().attack.GetValue(), 10);
  field.Run(0.5f);
}

}  // namespace
