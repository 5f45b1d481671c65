/*
 * Tests the effects of six kinds of equipment on a carrier in a running battle. Hurt sends real
 * damage at the carrier, Attack reports an attack result written by hand, and Aim and Preview show
 * how the traits alter a shot or a skill before it is made. Scripted random draws decide the
 * effects that depend on chance, and cases on both sides of a limit show where it lies.
 */
#include "skills/traits/equipment/accessory.h"
#include "skills/traits/equipment/bag.h"
#include "skills/traits/equipment/belt.h"
#include "skills/traits/equipment/helmet.h"
#include "skills/traits/equipment/vest.h"
#include "skills/traits/equipment/weapon.h"
#include "skills/traits/trait_field.h"

namespace {

using Vest = VestExclusiveTraitSO;
using Helmet = HelmetExclusiveTraitSO;
using Belt = BeltExclusiveTraitSO;
using Weapon = WeaponExclusiveTraitSO;
using Accessory = AccessoryExclusiveTraitSO;
using Bag = BagExclusiveTraitSO;

// The parameter takes its type from the trait's own field, so one helper serves all the classes
// although their enums differ. Other fields keep their defaults.
template <class Trait>
Trait WithEffect(decltype(Trait::effectType) effect) {
  Trait trait;
  trait.effectType = effect;
  return trait;
}

TEST(EquipmentTraits, SoftenOrAvoidAHitOf100) {
  // `high` needs more than 80 percent health: 0.81 turns 100 into 90, 0.8 changes nothing. `crit`
  // softens a critical hit, but not below a plain one: a multiplier of 2 gives 120, and 1.5 gives
  // 100.
  const Vest high = WithEffect<Vest>(Vest::HighHealthDamageReduction),
             crit = WithEffect<Vest>(Vest::CritDamageReduction);
  // `lining` halves the critical bonus by chance: a draw of 0.4 turns 150 into 125, 0.6 leaves it.
  // `duck` dodges only below 30 percent health.
  const Helmet lining, duck = WithEffect<Helmet>(Helmet::LowHealthDodge),
                       glance = WithEffect<Helmet>(Helmet::DodgeCapIncrease);
  // `glance` and `steady` raise the cap on dodging, so a draw of 0.5 dodges at a rate of 1. The
  // last case of the table has no such trait, and the same draw is a hit. Even with `glance`, 0.6
  // is too high.
  const Belt steady = WithEffect<Belt>(Belt::DodgeCapIncrease);
  const struct {
    const CharacterTraitDefinitionSO* trait;
    float health, critMultiplier, dodgeRate, draw, damage;
  } cases[] = {
      {&high, 0.81f, 1, 0, 0.5f, 90}, {&high, 0.8f, 1, 0, 0.5f, 100},   {&crit, 1, 2, 0, 0.5f, 120},
      {&crit, 1, 1.5f, 0, 0.5f, 100}, {&lining, 1, 1.5f, 0, 0.4f, 125}, {&lining, 1, 1.5f, 0, 0.6f, 150},
      {&duck, 0.29f, 1, 0, 0.05f, 0}, {&duck, 0.3f, 1, 0, 0.05f, 100},  {&glance, 1, 1, 1, 0.5f, 0},
      {&glance, 1, 1, 1, 0.6f, 100},  {&steady, 1, 1, 1, 0.5f, 0},      {&duck, 1, 1, 1, 0.5f, 100},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    TraitField field({c.trait});
    field.SetHealth(field.carrier, c.health);
    field.carrier->Stats().dodgeRate.baseValue = c.dodgeRate;
    const Random::Script draws({c.draw});
    EXPECT_NEAR(field.Hurt(100, c.critMultiplier).finalDamage, c.damage, 0.01);
  }
}

TEST(EquipmentTraits, OncePerBattleEffectsReturnInTheNextBattle) {
  const Vest vest = WithEffect<Vest>(Vest::DeathProtection);
  const Helmet helmet = WithEffect<Helmet>(Helmet::FirstHitDamageReduction);
  const Accessory spare;
  TraitField field({&helmet, &vest, &spare});
  for (int battle = 0; battle < 2; ++battle) {
    field.SetHealth(field.carrier, 1);
    // A hit without damage does not use up the helmet: the next hit of 100 is still halved, and
    // the one after it is not.
    field.Hurt(0);
    EXPECT_EQ(field.Hurt(100).finalDamage, 50);
    EXPECT_EQ(field.Hurt(100).finalDamage, 100);
    // The accessory acts at 30 mana or less and only once. 31 stays, 30 is refilled to 60, and the
    // later drop to 10 stays.
    for (const auto& [before, after] : {std::pair(31, 31), {30, 60}, {10, 10}}) {
      field.Mana() = float(before);
      field.Run(0.1f);
      EXPECT_NEAR(field.Mana(), after, 0.01);
    }
    // The vest leaves its wearer at 1 health and blocks the blow that follows at once. After 1.1
    // seconds the protection has run out.
    EXPECT_FALSE(field.Hurt(5000).targetDied);
    EXPECT_EQ(field.Hurt(5000).finalDamage, 0);
    field.Run(1.1f);
    EXPECT_EQ(field.carrier->Stats().currentHealth, 1);
    // Leaves the second battle running with its vest used up, so that the fatal hit after the loop
    // kills.
    if (battle > 0) break;
    field.battle.StopBattle();
    field.Begin();
  }
  EXPECT_TRUE(field.Hurt(5000).targetDied);
}

TEST(EquipmentTraits, TheOpeningBoostEndsAndRegenerationRepeats) {
  const Vest regen;
  const Belt boost = WithEffect<Belt>(Belt::OpeningAttackBoost);
  TraitField field({&regen, &boost});
  field.SetHealth(field.carrier, 0.5f);
  // The boost adds a fifth to the attack of 10 and has ended by the next check.
  EXPECT_EQ(field.carrier->Stats().attack.GetValue(), 12);
  field.Run(9.9f);
  EXPECT_EQ(field.carrier->Stats().attack.GetValue(), 10);
  EXPECT_EQ(field.Lost(field.carrier), 500);
  // 9.9 + 10.3 = 20.2 seconds, just past two regenerations ten seconds apart. Each restores 50, a
  // twentieth of the maximum, so the loss falls from 500 to 400.
  field.Run(10.3f);
  EXPECT_EQ(field.Lost(field.carrier), 400);
}

TEST(EquipmentTraits, RestoreManaOnTheirOwnOccasions) {
  const Helmet helmet = WithEffect<Helmet>(Helmet::RestoreManaOnDebuff);
  const Belt belt;
  const Bag bag = WithEffect<Bag>(Bag::RestoreManaOnCritical);
  TraitField field({&helmet, &belt, &bag});
  // None of these three restores mana: a hit taken, an attack that is not critical, and a critical
  // one without damage.
  field.Hurt(10);
  field.Attack({.finalDamage = 5});
  field.Attack({.isCritical = true});
  EXPECT_EQ(field.Mana(), 50);
  // A critical attack with damage gives 4 mana through the bag, the debuff below 3 through the
  // helmet, and the dodge at the end 3 through the belt: 50, 54, 57, 60.
  field.Attack({.finalDamage = 5, .isCritical = true});
  EXPECT_EQ(field.Mana(), 54);
  // The helmet goes by the source type, so the modifier has to be marked as a debuff.
  field.carrier->Stats().attack.AddModifier({.value = -1, .sourceType = StatModSourceType::Debuff});
  EXPECT_EQ(field.Mana(), 57);
  field.carrier->Stats().dodgeRate.baseValue = 1;
  const Random::Script draws({0.1f});
  field.Hurt(10);
  EXPECT_EQ(field.Mana(), 60);
}

TEST(EquipmentTraits, SlowsStackButArmorBreaksAndKillBuffsReplace) {
  const Vest slow = WithEffect<Vest>(Vest::RetaliateSlow);
  Weapon seam = WithEffect<Weapon>(Weapon::ArmorBreak);
  seam.physicalResistReductionPercentMin = 0.3f;  // above the maximum
  const Accessory spree = WithEffect<Accessory>(Accessory::KillAttackSpeedBoost);
  TraitField field({&slow, &seam, &spree});
  // Triggers each trait twice within their durations: a second slow is added to the first, while a
  // second armor break or speed boost takes the place of the old one.
  for (int i = 0; i < 2; ++i) {
    field.Run(0.5f);
    const Random::Script draws({0.05f});
    field.Hurt(10);
    field.Attack({.finalDamage = 5, .targetDied = true});
  }
  EXPECT_EQ(ModifierValues(field.enemy->Stats().attackSpeedMultiplier), std::vector({-0.5f, -0.5f}));
  EXPECT_EQ(ModifierValues(field.carrier->Stats().attackSpeedMultiplier), std::vector({0.25f}));
  const std::vector<float> breaks = ModifierValues(field.enemy->Stats().physicalResist);
  ASSERT_EQ(breaks.size(), 1u);
  // The bounds work in either order. Between a maximum of 0.2 and the minimum of 0.3, the draw of
  // 0.05 gives 0.2 + 0.05 * 0.1 = 0.205.
  EXPECT_NEAR(breaks[0], -0.205, 1e-4);
}

TEST(EquipmentTraits, FollowUpsNeedAShotAndKnockbackNeedsDamage) {
  const Weapon twice = WithEffect<Weapon>(Weapon::DoubleShot), chain = WithEffect<Weapon>(Weapon::ChainShot),
               push = WithEffect<Weapon>(Weapon::Knockback),
               giant = WithEffect<Weapon>(Weapon::BonusEliteBossDamage);
  const Accessory angry = WithEffect<Accessory>(Accessory::MissingHealthDamageBoost);
  TraitField field({&twice, &chain, &push, &giant, &angry});
  // The enemy has no rank that `giant` looks for and the carrier misses no health, so neither
  // bonus applies.
  EXPECT_EQ(field.Aim().damageMultiplier, 1);
  // Changes the template of the enemy, the last person made, which the weapon's check sees at
  // once.
  field.people.back().enemyRank = EnemyRank::Elite;
  field.SetHealth(field.carrier, 0.1f);
  // 1.1 is the weapon's bonus against an elite. The accessory gives 0.3 for the full share of
  // missing health, here 0.9 * 0.3 = 0.27. The skill below gets only the accessory's bonus.
  EXPECT_FLOAT_EQ(field.Aim().damageMultiplier, 1.1f * 1.27f);
  EXPECT_FLOAT_EQ(field.Preview()->finalDamageMultiplier, 1.27f);
  for (const bool lucky : {true, false}) {
    const Random::Script draws({lucky ? 0.05f : 0.5f});
    // The repeat shot and the knockback depend on the draw, the chain shot does not. Without a
    // shot neither follow-up is requested, and a dodged attack pushes nobody even on a lucky draw.
    EXPECT_EQ(field.Aim().requestRepeatShot, lucky);
    EXPECT_TRUE(field.Aim().requestChainShot);
    EXPECT_FALSE(field.Aim(false).requestRepeatShot || field.Aim(false).requestChainShot);
    EXPECT_EQ(field.Attack({.finalDamage = 5}).requestKnockback, lucky);
    EXPECT_FALSE(field.Attack({.isDodged = true}).requestKnockback);
  }
}

}  // namespace
