/*
 * Puts the traits into small battles and checks what they do while their carrier holds the timed
 * state HeavyFortify.Active. A test builds a field, starts the state through Fortify, lets hits
 * and casts happen, then reads lost health or stats. The trait objects keep their default values
 * except for one stacking flag, so the expected numbers depend on those defaults. Battle time has
 * to be advanced explicitly, which is how the end of the state is reached.
 */
#include "skills/traits/fortify/area_attack_speed_debuff.h"
#include "skills/traits/fortify/buff_caster_stat.h"
#include "skills/traits/fortify/crit_damage_resist.h"
#include "skills/traits/fortify/emergency_heal.h"
#include "skills/traits/fortify/reflect_damage.h"
#include "skills/traits/trait_field.h"

namespace {

void Fortify(const CharacterPtr& character, float seconds = 3) {
  character->AddTimedState("HeavyFortify.Active", seconds);
}

TEST(FortifyTraits, ActOnlyInTheState) {
  const PrimarySkillAreaAttackSpeedDebuffTraitSO slow;
  const PrimarySkillBuffCasterStatWhileStateTraitSO buff;
  const PrimarySkillCritDamageResistTraitSO resist;
  const PrimarySkillReflectDamageWhileStateTraitSO reflect;
  for (const bool fortified : {false, true}) {
    TraitField field({&slow, &buff, &resist, &reflect});
    if (fortified) Fortify(field.carrier);
    // 100 × 2.5 gives 250 without the state. With it 130 is left, so of the additional 1.5 only
    // 0.3 still counts.
    EXPECT_NEAR(field.Hurt(100, 2.5f).finalDamage, fortified ? 130 : 250, 0.01);
    // The reflection is taken from the damage after the reduction: 52 is 40% of 130, not of 250.
    EXPECT_NEAR(field.Lost(field.enemy), fortified ? 52 : 0, 0.01);
    field.Cast(field.carrier);
    field.Move(field.enemy, {3, 3});  // diagonal: outside the radius
    field.Cast(field.carrier);
    // The enemy was out of reach of the second cast, so 0.75 is what the first cast left on it.
    EXPECT_EQ(field.enemy->Stats().attackSpeedMultiplier.GetValue(), fortified ? 0.75f : 1);
    // 2.9 and then 0.2 more seconds put the two attack checks on either side of the state's 3
    // seconds.
    field.Run(2.9f);
    EXPECT_EQ(field.carrier->Stats().attack.GetValue(), fortified ? 14 : 10);
    field.Run(0.2f);
    EXPECT_EQ(field.carrier->Stats().attack.GetValue(), 10);
  }
}

TEST(FortifyTraits, TheEmergencyHealWorksOncePerActivation) {
  const PrimarySkillEmergencyHealOnLowHealthTraitSO heal;
  TraitField field({&heal});
  for (int activation = 0; activation < 2; ++activation) {
    // Full health at the start of each round lets the second activation repeat the numbers of the
    // first.
    field.SetHealth(field.carrier, 1);
    Fortify(field.carrier);
    field.Hurt(800);
    EXPECT_EQ(field.Lost(field.carrier), 0);
    // The heal of this activation is spent, so these 900 stay lost.
    field.Hurt(900);
    field.Run(3.1f);
    // The state has ended by now. This hit finds low health but brings no heal, hence 900 + 10 =
    // 910.
    field.Hurt(10);
    EXPECT_EQ(field.Lost(field.carrier), 910);
  }
}

TEST(FortifyTraits, CopiesReflectAsAllowedAndReflectionsDoNotBounce) {
  PrimarySkillReflectDamageWhileStateTraitSO reflect;
  for (const bool stacks : {true, false}) {
    reflect.allowDuplicateTraitStacking = stacks;
    TraitField field({&reflect, &reflect});
    field.enemy->RegisterTemporaryTraitDefinitions({&reflect}, "Test");
    Fortify(field.carrier);
    Fortify(field.enemy);
    field.Hurt(100);
    // Each of the two copies reflects 40 of the 100 when stacking is allowed; otherwise only one
    // counts.
    EXPECT_EQ(field.Lost(field.enemy), stacks ? 80 : 40);
    // The enemy carries the trait and the state too. If a reflection could be reflected, the
    // carrier would lose more than the 100 of the hit.
    EXPECT_EQ(field.Lost(field.carrier), 100);
  }
}

TEST(FortifyTraits, AnAttackerKilledByReflectionDissolvesAndFreesItsCell) {
  const PrimarySkillReflectDamageWhileStateTraitSO reflect;
  SkillField field;
  const CharacterPtr heavy = field.Player({2, 2}, field.Has({&reflect})), attacker = field.Enemy({3, 2});
  // Another enemy is still standing when the attacker falls, so the battle isn't left without
  // enemies.
  field.Enemy({5, 0});
  field.Begin();
  Fortify(heavy, 60);
  attacker->Stats().currentHealth = 1;
  const BattleUnitPtr unit = UnitOf(attacker);
  field.LetAct(attacker);
  // Single steps stop at the frame of the death, so that the next check still finds the death
  // visual playing.
  for (int frame = 0; frame < 600 && attacker->IsAlive(); ++frame) field.scene.Step();
  EXPECT_TRUE(unit->IsDeathVisualPlaying());
  field.Run(3);
  EXPECT_FALSE(unit->BlocksCell());
}

}  // namespace
