/*
 * Checks the enemy modules that heal, hasten or summon: whom they choose, whether the skill counts
 * as usable, and when an amount is measured. Units have 1000 health, a plain heal or strike is
 * worth 100, and the expected numbers build on that. CanCast tells whether a unit would use its
 * skill, while Cast carries it out even where CanCast says no, so the two are checked separately.
 * Effects that last are followed by running time past their end.
 */
#include "skills/modules/enemy/attack_speed_buff.h"
#include "skills/modules/enemy/boss_emergency_regen.h"
#include "skills/modules/enemy/dual_command.h"
#include "skills/modules/enemy/heal_ally.h"
#include "skills/modules/enemy/heal_or_strike.h"
#include "skills/skill_field.h"
#include "skills/skill_summons.h"

namespace {

// Healing never goes to the hero, and a module strikes it only in the row marked for that. The
// wounded are chosen by health, and among equals the nearer one wins.
TEST(EnemyHealers, ChooseTheirPatientsAndNeverHurtAnAlly) {
  const EnemyHealAllySkillModuleSO single;
  EnemyHealAllySkillModuleSO selfless;
  selfless.includeSelfWhenHealing = false;
  const EnemyDualHealAllySkillModuleSO dual;
  const EnemyDualTargetConditionalMedicSkillModuleSO medic;
  const EnemyDungeonBossCommandSkillModuleSO command;
  // Health of the caster, a far ally and a near one. The cast is aimed at the far ally.
  const struct {
    const char* name;
    const SkillModuleSO* module;
    std::vector<float> before, after;
    // What CanCast must say before the cast, and whether the hero loses 100 instead of an ally
    // being healed.
    bool usable, strikes = false;
  } cases[] = {
      {"the weakest", &single, {500, 400, 600}, {500, 500, 600}, true},
      {"the nearer of equals", &single, {1000, 500, 500}, {1000, 500, 600}, true},
      {"not itself", &selfless, {100, 600, 1000}, {100, 700, 1000}, true},
      {"its target above the threshold", &single, {1000, 800, 700}, {1000, 900, 700}, false},
      {"any hurt ally", &single, {1000, 1000, 800}, {1000, 1000, 900}, false},
      {"none hurt", &single, {1000, 1000, 1000}, {1000, 1000, 1000}, false},
      {"the two weakest", &dual, {800, 300, 700}, {800, 400, 800}, true},
      {"only one below", &dual, {900, 300, 1000}, {900, 400, 1000}, true},
      {"none below", &dual, {900, 900, 900}, {900, 900, 900}, false},
      {"the medic fills up", &medic, {1000, 600, 850}, {1000, 700, 950}, true},
      {"the medic strikes", &medic, {700, 700, 700}, {700, 700, 700}, true, true},
      {"the boss doesn't fill up", &command, {600, 400, 500}, {600, 500, 500}, true},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    SkillField field;
    const CharacterList allies{field.Enemy({5, 2}, field.Knows({c.module})), field.Enemy({3, 0}),
                               field.Enemy({5, 3})};
    const CharacterPtr hero = field.Player({0, 2});
    field.Begin();
    for (size_t i = 0; i < allies.size(); ++i) allies[i]->Stats().currentHealth = c.before[i];
    EXPECT_EQ(field.CanCast(allies[0]), c.usable);
    // The cast names the far ally, which matters when nobody is weak enough. With allies at 800
    // and 700 the skill isn't usable, yet the forced cast heals the one it was aimed at, from 800
    // to 900, and passes over the weaker. Without any change in health the flag must stay false.
    EXPECT_EQ(field.Cast(allies[0], allies[1])->healedPrimaryTarget, c.before != c.after);
    for (size_t i = 0; i < allies.size(); ++i) EXPECT_EQ(allies[i]->Stats().currentHealth, c.after[i]) << i;
    EXPECT_EQ(field.Lost(hero), c.strikes ? 100 : 0);
  }
}

// A heal is 100 plus intelligence, which rises from 10 to 50 while it flies. The single heal uses
// the new value, 500 - 150 = 350 still lost, the dual one the old, 500 - 110 = 390.
TEST(EnemyHealers, TheSingleHealIsMeasuredAtTheLandingTheDualAtTheLaunch) {
  const SkillProjectileStyleSO style;
  EnemyHealAllySkillModuleSO single;
  EnemyDualHealAllySkillModuleSO dual;
  single.healProjectileStyle = dual.healProjectileStyle = &style;
  const std::pair<const SkillModuleSO*, float> cases[] = {{&single, 350}, {&dual, 390}};
  for (const auto& [module, stillLost] : cases) {
    SkillField field;
    field.skill.intelligenceRatio = 1;
    const CharacterPtr healer = field.Enemy({5, 2}, field.Knows({module})), ally = field.Enemy({5, 4});
    field.Player({0, 2});
    field.Begin();
    field.SetHealth(ally, 0.5f);
    field.Cast(healer);
    EXPECT_TRUE(field.castResults.empty());
    // This has to come after the cast and before the run, while the heal is in the air.
    healer->Stats().intelligence.baseValue = 50;
    field.Run(1);
    EXPECT_EQ(field.Lost(ally), stillLost);
    EXPECT_EQ(field.castResults.size(), 1u);
  }
}

// The heal arrives at a dead unit. It mustn't raise its health above 0 or credit the healer with a
// kill, but the cast still has to end.
TEST(EnemyHealers, APatientThatDiesInFlightStaysDeadAndIsNoKill) {
  const SkillProjectileStyleSO style;
  EnemyHealAllySkillModuleSO module;
  module.healProjectileStyle = &style;
  SkillField field;
  const CharacterPtr healer = field.Enemy({5, 2}, field.Knows({&module})), ally = field.Enemy({5, 4});
  field.Player({0, 2});
  field.Begin();
  field.SetHealth(ally, 0.5f);
  field.Cast(healer);
  field.Kill(ally);
  field.Run(1);
  EXPECT_EQ(field.castResults.size(), 1u);
  EXPECT_EQ(ally->Stats().currentHealth, 0);
  EXPECT_EQ(healer->BattleKillCount(), 0);
}

// The regeneration gives back 24 percent of 1000, or 240, spread over time. From 900 lost, half of
// it leaves 780 after 1.7 seconds, and all of it leaves 660 in the end.
TEST(BossEmergencyRegen, BeginsAtHalfHealthAndRunsOnceAtATime) {
  BossEmergencyRegenSkillModuleSO module;
  module.healPercentOfMaxHealth = 0.24f;
  SkillField field;
  const CharacterPtr boss = field.Enemy({5, 2}, field.Knows({&module}));
  field.Player({0, 2});
  field.Begin();
  field.SetHealth(boss, 0.501f);
  EXPECT_FALSE(field.CanCast(boss));
  field.SetHealth(boss, 0.5f);
  EXPECT_TRUE(field.CanCast(boss));

  field.SetHealth(boss, 0.1f);
  field.Cast(boss);
  field.Run(1.7f);
  EXPECT_NEAR(field.Lost(boss), 780, 0.01f);
  // Health is far below half here, so it is the regeneration under way that forbids another cast.
  EXPECT_FALSE(field.CanCast(boss));
  field.Run(3);
  EXPECT_NEAR(field.Lost(boss), 660, 0.01f);
  EXPECT_TRUE(field.CanCast(boss));
}

// The limit is compared with the living before the cast, not after it. None and then two are
// within 2, so each of these casts adds two minions; four are too many, so the third adds none.
TEST(EnemyDungeonBossCommand, SummonsWhileAtMostItsLimitLive) {
  const CharacterStatTemplateSO minionTemplate = PlainPerson("Minion");
  EnemyDungeonBossCommandSkillModuleSO module;
  module.summonTemplate = &minionTemplate;
  module.maxLivingSummonCountForSpawn = 2;
  module.summonAttackFromIntelligenceRatio = 3.65f;
  module.summonAttackDamageType = DamageType::Magical;
  SkillField field;
  const CharacterPtr boss = field.Enemy({4, 2}, field.Knows({&module})), hero = field.Player({0, 2});
  field.Begin();
  for (const int living : {2, 4, 4}) {
    field.Cast(boss);
    EXPECT_EQ(CountLivingSummonsOf(*UnitOf(boss)), living);
  }
  // The boss strikes with each of the three casts, also with the one that summons nobody.
  EXPECT_EQ(field.Lost(hero), 300);

  // Index 1 is the first minion, since the boss joined that side before it.
  const CharacterRuntime& minion = *field.Unit(BattleSide::Enemy, 1)->character;
  // The attack comes from the boss's intelligence: 10 * 3.65 = 36.5, which ends up as 36.
  EXPECT_EQ(minion.Stats().attack.GetValue(), 36);
  EXPECT_EQ(minion.Stats().currentHealth, 120);
  EXPECT_EQ(minion.Stats().physicalResist.GetValue(), 6);
  EXPECT_EQ(minion.CurrentBasicAttackDamageType(), DamageType::Magical);
  EXPECT_EQ(minion.SummonOwnerRuntime(), boss);
}

// Gives the bonus alone, by taking off the plain multiplier of 1.
float HasteOf(const CharacterPtr& character) {
  return character->Stats().attackSpeedMultiplier.GetValue() - 1;
}

TEST(EnemyAttackSpeedBuffs, ReachTheNearestAlliesAndAddUp) {
  const EnemyAttackSpeedBuffSkillModuleSO self;
  const EnemyMultiTargetAttackSpeedBuffSkillModuleSO pair;
  EnemyJdDualCommandSkillModuleSO all;
  // With the armor break on, the command would first go to the opponents and give no speed until
  // they were broken.
  all.enableArmorBreak = false;
  // This overrides the count of 1 below, so all three units are hastened.
  all.affectAllAllies = true;
  all.targetCount = 1;
  const struct {
    const SkillModuleSO* module;
    float caster, far, near;
  } cases[] = {{&self, 1.6f, 0, 0}, {&pair, 1.2f, 0, 1.2f}, {&all, 1, 1, 1}};
  for (const auto& c : cases) {
    SkillField field;
    const CharacterPtr caster = field.Enemy({5, 2}, field.Knows({c.module}));
    const CharacterPtr far = field.Enemy({3, 0}), near = field.Enemy({5, 3});
    field.Player({0, 2});
    field.Begin();
    field.Cast(caster);
    field.Run(1);
    field.Cast(caster);
    EXPECT_NEAR(HasteOf(caster), c.caster, 1e-4f);
    EXPECT_NEAR(HasteOf(far), c.far, 1e-4f);
    EXPECT_NEAR(HasteOf(near), c.near, 1e-4f);
    field.Run(5.1f);
    EXPECT_EQ(HasteOf(caster), 0);
    EXPECT_TRUE(field.hits.empty());
  }
}

// The two commanders share the work: a hero that is already broken is skipped, whoever broke it.
// Only when both are broken does a cast turn to the own side and hasten both commanders by 0.5.
TEST(EnemyJdDualCommand, BreaksEachOpponentBeforeItGivesTheOrder) {
  const EnemyJdDualCommandSkillModuleSO module;
  SkillField field;
  const auto armored = [](CharacterStatTemplateSO& person) { person.basePhysicalResist = 100; };
  const CharacterPtr one = field.Enemy({5, 2}, field.Knows({&module}));
  const CharacterPtr other = field.Enemy({5, 3}, field.Knows({&module}));
  const CharacterPtr far = field.Player({0, 2}, armored), near = field.Player({2, 2}, armored);
  field.Begin();
  EXPECT_EQ(field.Cast(one)->target, near);
  EXPECT_EQ(field.Cast(other)->target, far);
  EXPECT_EQ(HasteOf(one), 0);
  EXPECT_EQ(field.Cast(one)->target, one);
  EXPECT_EQ(HasteOf(other), 0.5f);
  EXPECT_EQ(near->Stats().physicalResist.GetValue(), 70);
  // The breaks have run out by now, so the nearest hero is the first choice again.
  field.Run(4.1f);
  EXPECT_EQ(field.Cast(one)->target, near);
}

}  // namespace
