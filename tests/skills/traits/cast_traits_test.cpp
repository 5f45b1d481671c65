/*
 * Tests traits that alter a skill before it is cast or react to what it did. Most tests give the
 * traits to the carrier of a TraitField and look at a previewed cast, or at the carrier and the
 * enemy after a real one. Some fill in the cast's context by hand and send the after-cast
 * notification again, which runs the traits without another cast. The last test pairs traits with
 * real skill modules, whose results they have to pick up.
 */
#include "characters/abilities/skill_runtime_keys.h"
#include "skills/modules/hero/acid_bomb_volley.h"
#include "skills/modules/hero/conditional_medic.h"
#include "skills/modules/hero/explosive_charge.h"
#include "skills/modules/hero/heavy_fortify.h"
#include "skills/skill_hits.h"
#include "skills/traits/after_cast/acid_attack_debuff.h"
#include "skills/traits/after_cast/acid_damage_over_time.h"
#include "skills/traits/after_cast/apply_stat_modifier.h"
#include "skills/traits/after_cast/charge_attack_speed_debuff.h"
#include "skills/traits/after_cast/charge_physical_resist_debuff.h"
#include "skills/traits/after_cast/cooldown_reduce_on_critical_heal.h"
#include "skills/traits/after_cast/execute_threshold.h"
#include "skills/traits/after_cast/heal_resist_buff.h"
#include "skills/traits/after_cast/refresh_cooldown_on_kill.h"
#include "skills/traits/before_cast/cooldown_multiplier.h"
#include "skills/traits/before_cast/dual_cast.h"
#include "skills/traits/before_cast/ignore_magical_resist.h"
#include "skills/traits/before_cast/ignore_physical_resist.h"
#include "skills/traits/before_cast/low_health_heal_bonus.h"
#include "skills/traits/before_cast/mana_cost_multiplier.h"
#include "skills/traits/fortify/area_attack_speed_debuff.h"
#include "skills/traits/trait_field.h"

namespace {

TEST(CastTraits, CopiesCombineEachByItsOwnRule) {
  const PrimarySkillCooldownMultiplierTraitSO cooldown;
  PrimarySkillManaCostMultiplierTraitSO cost;
  cost.traitId = "Cost";
  cost.allowDuplicateTraitStacking = false;
  PrimarySkillDualCastTraitSO dual, likelier;
  likelier.triggerChance = 0.5f;
  likelier.effectMultiplier = 0.9f;
  PrimarySkillIgnoreMagicalResistTraitSO magical;
  magical.stackAdditively = true;
  const PrimarySkillIgnorePhysicalResistTraitSO physical;
  const PrimarySkillLowHealthHealBonusTraitSO bonus;
  TraitField field({&cooldown, &cooldown, &cost, &cost, &dual, &likelier, &magical, &magical, &physical,
                    &physical, &bonus});
  // The carrier's template points to this copy of the skill, so figures set after the field was
  // built still reach the cast.
  field.skills.back().cooldown = field.skills.back().manaCost = 10;
  field.SetHealth(field.enemy, 0.3f);
  const auto cast = field.Preview();
  // Both copies multiply: 10 * 0.7 * 0.7 = 4.9. The cost trait forbids duplicates, so its second
  // copy does nothing and 10 * 0.7 = 7 remains.
  EXPECT_FLOAT_EQ(cast->cooldown, 4.9f);
  EXPECT_FLOAT_EQ(cast->manaCost, 7);
  // The two dual casts are neither added nor multiplied. The chance is that of `likelier`, the
  // effect multiplier the 0.8 of `dual`, not the higher 0.9.
  EXPECT_FLOAT_EQ(cast->dualCastChance, 0.5f);
  EXPECT_FLOAT_EQ(cast->dualCastEffectMultiplier, 0.8f);
  // With stackAdditively the two magical copies add up to 0.6; the physical ones, left at their
  // defaults, give 0.4.
  EXPECT_FLOAT_EQ(cast->ignoreMagicalResistPercent, 0.6f);
  EXPECT_FLOAT_EQ(cast->ignorePhysicalResistPercent, 0.4f);
  // The bonus starts below 30 percent of the target's health: at exactly 0.3 the multiplier is
  // still 1, at 0.29 it is 1.3.
  EXPECT_EQ(cast->finalHealMultiplier, 1);
  field.SetHealth(field.enemy, 0.29f);
  EXPECT_FLOAT_EQ(field.Preview()->finalHealMultiplier, 1.3f);
}

TEST(CastTraits, AnExecutionIsAKillAndNeverStrikesTheCastersSide) {
  const PrimarySkillExecuteThresholdTraitSO execute;
  const PrimarySkillRefreshCooldownOnKillTraitSO refresh;
  PrimarySkillApplyStatModifierTraitSO spoils;
  spoils.trigger = PrimarySkillStatModifierTrigger::OnKill;
  spoils.target = PrimarySkillTraitTarget::Caster;
  const struct {
    bool aimsAtItself;
    float health;  // before the cast's 100 damage
    bool dies;
  } cases[] = {{false, 350, true}, {false, 360, false}, {true, 100, false}};
  // The enemy has 1000 health at most. From 350 the cast leaves 250, a quarter, and the execution
  // finishes it; from 360 it leaves 260, and the enemy lives. The last case starts far below the
  // limit, but the target is the caster itself, which is not executed.
  for (const auto& [aimsAtItself, health, dies] : cases) {
    SCOPED_TRACE(health);
    TraitField field({&execute, &refresh, &spoils});
    field.skills.back().cooldown = 10;
    const CharacterPtr target = aimsAtItself ? field.carrier : field.enemy;
    target->Stats().currentHealth = health;
    field.Cast(field.carrier, target);
    EXPECT_EQ(target->IsAlive(), !dies);
    // The execution has to count as a kill for the other two traits: `spoils` raises the attack
    // from 10 to 12, and `refresh` clears the cooldown of 10 seconds and asks for an immediate
    // cast. Without a kill none of this happens.
    EXPECT_EQ(field.carrier->Stats().attack.GetValue(), dies ? 12 : 10);
    EXPECT_EQ(UnitOf(field.carrier)->nextSkillReadyTime == 0, dies);
    EXPECT_EQ(UnitOf(field.carrier)->ConsumeImmediatePrimarySkillCastRequest(), dies);
  }
}

TEST(CastTraits, AMarkNeedsAnUndodgedHitAndStacksUpToItsCap) {
  PrimarySkillApplyStatModifierTraitSO mark;
  // Defense acts on the physical resistance, which is why the stacks are counted there.
  mark.statType = StatType::Defense;
  mark.maxSimultaneousStacksPerTarget = 2;
  TraitField field({&mark});
  field.enemy->Stats().dodgeRate.baseValue = 1;
  // Even with a dodge rate of 1 the chance is capped, so a draw of 0.01 dodges and 0.5 does not.
  // The dodged cast leaves no mark, the next two leave one each, and the fourth stays at the cap
  // of two.
  for (const auto& [draw, stacks] : {std::pair(0.01f, 0u), {0.5f, 1u}, {0.5f, 2u}, {0.5f, 2u}}) {
    const Random::Script draws({draw});
    field.Cast(field.carrier);
    EXPECT_EQ(field.enemy->Stats().physicalResist.StatModifiers().size(), stacks);
  }
  // The marks are temporary; after 3.1 seconds none is left.
  field.Run(3.1f);
  EXPECT_TRUE(field.enemy->Stats().physicalResist.StatModifiers().empty());
}

TEST(CastTraits, ACriticalHealShortensTheCooldownAndEveryCopyBuffsThePatient) {
  const PrimarySkillCooldownReduceOnCriticalHealTraitSO rescue;
  const PrimarySkillHealResistBuffTraitSO bandage;
  TraitField field({&rescue, &bandage, &bandage});
  field.skills.back().cooldown = 10;
  const auto cast = field.Cast(field.carrier);
  // The cast itself heals nobody, so the full cooldown of 10 seconds stands.
  EXPECT_NEAR(UnitOf(field.carrier)->nextSkillReadyTime - Clock::Now(), 10, 1e-3);
  cast->healedPrimaryTarget = true;
  // A patient at half health was not in danger, so this heal leaves the cooldown alone.
  cast->healedTargetHealthRatio = 0.5f;
  field.carrier->NotifyAfterPrimarySkillCast(*cast, {});
  EXPECT_NEAR(UnitOf(field.carrier)->nextSkillReadyTime - Clock::Now(), 10, 1e-3);
  cast->healedTarget = field.carrier;
  // At 9 percent the heal counts as critical and takes 6 of the 10 seconds away. The healed target
  // is now set as well, so each copy of `bandage` adds 20 to both resistances: 40 in all.
  cast->healedTargetHealthRatio = 0.09f;
  field.carrier->NotifyAfterPrimarySkillCast(*cast, {});
  EXPECT_NEAR(UnitOf(field.carrier)->nextSkillReadyTime - Clock::Now(), 4, 1e-3);
  EXPECT_EQ(field.carrier->Stats().physicalResist.GetValue(), 40);
  EXPECT_EQ(field.carrier->Stats().magicResist.GetValue(), 40);
}

TEST(CastTraits, AcidWeakensAndBurnsOnlyItsHitList) {
  AcidBombAttackDebuffTraitSO fumes;
  fumes.traitId = "Fumes";
  AcidBombDamageOverTimeTraitSO burn;
  burn.tickIntervalSeconds = 2;
  burn.intelligenceDamagePerSecondRatio = 1;
  TraitField field({&fumes, &burn});
  const auto cast = field.Preview();
  // The cast has no hit list yet, so its target, the enemy, keeps its attack of 10 and gets no
  // burn.
  field.carrier->NotifyAfterPrimarySkillCast(*cast, {});
  EXPECT_EQ(field.enemy->Stats().attack.GetValue(), 10);
  // Writes the list that the acid skill would leave behind. From here on the same notification
  // lowers the enemy's attack by a tenth and starts the burn.
  AddToRuntimeList(*cast, AcidBombVolleyKeys::RuntimeKeyHitTargets, field.enemy);
  field.carrier->NotifyAfterPrimarySkillCast(*cast, {});
  EXPECT_EQ(field.enemy->Stats().attack.GetValue(), 9);
  field.Run(5);
  ASSERT_EQ(field.hits.size(), 2u);
  // Intelligence of 10 at a ratio of 1 burns 10 a second. The tick after two seconds carries 20,
  // and the last one only the second that remains, 10.
  EXPECT_EQ(field.hits[0].result.finalDamage, 20);
  EXPECT_EQ(field.hits[1].result.finalDamage, 10);
}

// The traits read what the real modules leave in the cast, after the last projectile has landed.
TEST(CastTraits, ReachExactlyThoseThatTheSkillAffected) {
  const SkillProjectileStyleSO style;
  ExplosiveChargeSkillModuleSO charge;
  AcidBombVolleySkillModuleSO acid;
  ConditionalMedicSkillModuleSO medic;
  const HeavyFortifySkillModuleSO fortify;
  // With a style the projectiles take time to fly, so a trait that ran before the landing would
  // find nobody in the cast.
  charge.projectileStyle = acid.projectileStyle = medic.healProjectileStyle = &style;
  const ExplosiveChargeAttackSpeedDebuffTraitSO daze;
  const ExplosiveChargePhysicalResistDebuffTraitSO strip;
  const AcidBombAttackDebuffTraitSO fumes;
  const PrimarySkillHealResistBuffTraitSO bandage;
  const PrimarySkillAreaAttackSpeedDebuffTraitSO pin;
  // The charge reaches the adjacent enemy and the one beside it, the acid also the diagonal one,
  // and the fortify skill only the adjacent one. The medic's trait must reach the patient and no
  // enemy.
  const struct {
    const char* what;
    const SkillModuleSO* module;
    const CharacterTraitDefinitionSO* trait;
    StatType stat;
    float value;
    std::vector<bool> reached;  // the patient, then the enemies: adjacent, beside that one, diagonal, far
  } cases[] = {
      {"daze", &charge, &daze, StatType::AttackSpeedMultiplier, -0.2f, {false, true, true, false, false}},
      {"strip", &charge, &strip, StatType::PhysicalResist, -0.2f, {false, true, true, false, false}},
      {"fumes", &acid, &fumes, StatType::Attack, -0.1f, {false, true, true, true, false}},
      {"bandage", &medic, &bandage, StatType::MagicResist, 20, {true, false, false, false, false}},
      {"pin", &fortify, &pin, StatType::AttackSpeedMultiplier, -0.25f, {false, true, false, false, false}},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    SkillField field;
    const CharacterPtr hero = field.Player({2, 2}, field.Knows({c.module}, {c.trait}));
    const CharacterList others{field.Player({1, 2}), field.Enemy({3, 2}), field.Enemy({3, 3}),
                               field.Enemy({4, 1}), field.Enemy({5, 0})};
    field.Begin();
    // Gives the medic someone to heal.
    field.SetHealth(others[0], 0.2f);
    field.Cast(hero);
    field.Run(1);
    // The whole list of modifiers is compared, so a trait that reached someone twice would fail as
    // well as one that missed.
    for (size_t i = 0; i < others.size(); ++i)
      EXPECT_EQ(ModifierValues(*others[i]->Stats().GetStat(c.stat)),
                c.reached[i] ? std::vector{c.value} : std::vector<float>{})
          << i;
  }
}

}  // namespace
