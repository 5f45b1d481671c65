/*
 * Checks whom the enemy attack modules strike, when their damage lands and what becomes of a cast
 * whose victims die, dodge or move. A test puts a module into a unit's skill, places units on a
 * SkillField, calls Begin, then as a rule Cast, and moves time on with Run. Hex, strike and
 * grenades without a projectile style land their first hit inside Cast, while shots in
 * EnemyTestShot need a Run to land. Results are read from lost health, from castResults and from
 * the context that Cast returns. Scripted rolls settle dodges and criticals where a test depends
 * on them.
 */
#include "battle/units/battle_unit_motion.h"
#include "skills/modules/enemy/column_explosion.h"
#include "skills/modules/enemy/dual_chemical_strike.h"
#include "skills/modules/enemy/farthest_column_pull.h"
#include "skills/modules/enemy/farthest_dual_chemical_spear.h"
#include "skills/modules/enemy/heal_or_strike.h"
#include "skills/modules/enemy/motorcycle_charge.h"
#include "skills/modules/enemy/nearest_dual_attack.h"
#include "skills/modules/enemy/nearest_dual_basic_attack.h"
#include "skills/modules/enemy/nearest_dual_hex.h"
#include "skills/modules/enemy/random_grenade_barrage.h"
#include "skills/skill_field.h"

namespace {

// Giving this style to a module puts time between launch and landing, in which a test can kill or
// move a unit.
const SkillProjectileStyleSO EnemyTestShot;

// Returns a copy of the list stored under the key. A key that was never set gives an empty list,
// so callers can't tell it from a stored empty one.
CharacterList ListInStore(const SkillContext& cast, Name key) {
  std::shared_ptr<CharacterList> list;
  return cast.TryGetRuntime(key, list) ? *list : CharacterList();
}

// Each module is cast once in a fresh field without a taunt and once with one, and the health lost
// by all five heroes is compared, so an extra victim fails as surely as a missing one.
TEST(EnemyAttackModules, ChooseTheirVictims) {
  EnemyNearestDualAttackSkillModuleSO dualAttack, singleAttack;
  // A count of 0 still strikes one hero, as the "count 0" row expects.
  singleAttack.targetCount = 0;
  EnemyNearestDualHexSkillModuleSO hex;
  EnemyDualChemicalStrikeSkillModuleSO strike;
  EnemyFarthestDualChemicalSpearSkillModuleSO spears;
  EnemyColumnExplosionSkillModuleSO column;
  EnemyMotorcycleChargeSkillModuleSO charge;
  EnemyDualTargetConditionalMedicSkillModuleSO medic;
  // Even with a count of 3 the medic strikes just two heroes.
  medic.targetCount = 3;
  EnemyDungeonBossCommandSkillModuleSO command;

  // The caster stands at (5, 2). In the second round the last hero taunts.
  const Vec2Int cells[] = {{4, 2}, {4, 4}, {2, 2}, {1, 0}, {0, 2}};
  // Both vectors follow the order of cells. The strike, for example, takes 100 from (4, 2) and (2,
  // 2), but once (0, 2) taunts it takes them from (2, 2) and (0, 2). Spears, column and charge
  // expect the same victims in both rounds.
  const struct {
    const char* name;
    const SkillModuleSO* module;
    std::vector<float> lost, lostWithTaunt;
  } cases[] = {
      {"dual attack", &dualAttack, {100, 0, 100, 0, 0}, {100, 0, 0, 0, 100}},
      {"count 0", &singleAttack, {100, 0, 0, 0, 0}, {0, 0, 0, 0, 100}},
      {"hex", &hex, {100, 0, 100, 0, 0}, {100, 0, 0, 0, 100}},
      {"strike", &strike, {100, 0, 100, 0, 0}, {0, 0, 100, 0, 100}},
      {"spears", &spears, {0, 0, 0, 400, 400}, {0, 0, 0, 400, 400}},
      {"column", &column, {100, 100, 0, 0, 0}, {100, 100, 0, 0, 0}},
      {"charge", &charge, {300, 0, 0, 0, 0}, {300, 0, 0, 0, 0}},
      {"medic", &medic, {100, 100, 0, 0, 0}, {0, 0, 100, 0, 100}},
      {"command", &command, {100, 100, 100, 0, 0}, {0, 0, 100, 100, 100}},
  };
  for (const auto& c : cases)
    for (const bool taunt : {false, true}) {
      SCOPED_TRACE(fmt::format("{}, taunt {}", c.name, taunt));
      SkillField field;
      const CharacterPtr caster = field.Enemy({5, 2}, field.Knows({c.module}));
      // The charge kills its own rider, so this second enemy keeps a living unit on that side.
      field.Enemy({5, 0});
      CharacterList heroes;
      for (const Vec2Int cell : cells) heroes.push_back(field.Player(cell));
      field.Begin();
      // Nine seconds outlast the six that are run below, so the taunt holds for the whole cast.
      if (taunt) heroes.back()->AddTimedState(TimedState::Taunt, 9);
      field.Cast(caster);
      // Long enough for delayed damage to finish: the spears' 400 comes as poison some time after
      // the cast.
      field.Run(6);
      std::vector<float> lost;
      for (const CharacterPtr& hero : heroes) lost.push_back(field.Lost(hero));
      EXPECT_EQ(lost, taunt ? c.lostWithTaunt : c.lost);
    }
}

// The hero at (1, 2) is the primary target and dies between launch and landing. The cast must
// still report the other hit, and report it once.
TEST(EnemyNearestDualAttack, ReportsTheOtherHitWhenItsTargetDiesInFlight) {
  EnemyNearestDualAttackSkillModuleSO module;
  module.projectileStyle = &EnemyTestShot;
  SkillField field;
  const CharacterPtr caster = field.Enemy({5, 2}, field.Knows({&module}));
  const CharacterPtr first = field.Player({1, 2}), second = field.Player({0, 2});
  field.Begin();
  const auto cast = field.Cast(caster);
  field.Kill(first);
  // The kill alone doesn't close the cast, because the other shot is still under way.
  EXPECT_TRUE(field.castResults.empty());
  field.Run(1);
  // A fatal check, since the next line indexes the list.
  ASSERT_EQ(field.castResults.size(), 1u);
  EXPECT_EQ(field.castResults[0].finalDamage, 100);
  // The cast dealt 100 damage, but none of it to the primary target, so this flag stays false and
  // the hit list names the second hero alone.
  EXPECT_FALSE(cast->damagedPrimaryTarget);
  EXPECT_EQ(ListInStore(*cast, module.RuntimeKeyHitTargets), CharacterList{second});
}

// The victim's own cooldown of 4 seconds grows by half of itself, so 4 + 2 = 6 seconds remain.
TEST(EnemyNearestDualAttack, DelaysTheSkillsOfThoseItHits) {
  EnemyNearestDualAttackSkillModuleSO module;
  module.targetPrimarySkillCooldownExtensionPercent = 0.5f;
  SkillField field;
  field.skill.cooldown = 4;
  const CharacterPtr caster = field.Enemy({5, 2}, field.Knows({&module}));
  const CharacterPtr hero = field.Player({0, 2}, field.Knows({}));
  field.Begin();
  // The hero has to cast first: only then does it have a running cooldown for the attack to
  // lengthen. No time is run between the casts and the check, so the full 6 seconds are still
  // ahead.
  field.Cast(hero);
  field.Cast(caster);
  EXPECT_NEAR(UnitOf(hero)->nextSkillReadyTime - Clock::Now(), 6, 1e-3);
}

// Here the module works through the unit's ordinary attacks, so the monkey is left to act by
// itself instead of being told to cast.
TEST(EnemyNearestDualBasicAttack, AddsAShotToRangedAttacksAndIsNeverCast) {
  EnemyNearestDualBasicAttackSkillModuleSO module;
  module.secondaryDamageMultiplier = 0.5f;
  module.secondaryShotStyle = &EnemyTestShot;
  const EquipmentData sling = PlainPiece("Sling", ItemSubType::Weapon, {});
  for (const bool ranged : {true, false}) {
    SkillField field;
    const CharacterPtr monkey = field.Enemy({3, 2}, [&](CharacterStatTemplateSO& person) {
      field.Knows({&module})(person);
      person.defaultWeapon = &sling;
      // Both passes carry the same sling, so the range alone, 3 or 1, makes the attack count as
      // ranged or not.
      person.baseAttackRange = ranged ? 3 : 1;
    });
    const CharacterPtr target = field.Player({2, 2}), behindTarget = field.Player({0, 2});
    const CharacterPtr nearMonkey = field.Player({4, 3});
    field.Begin();
    field.LetAct(monkey);
    // Time for a single attack: a second one would push the target's loss past 10.
    field.Run(0.8f);
    EXPECT_EQ(field.lastCast, nullptr);
    EXPECT_EQ(field.Lost(target), 10);
    // The extra shot does 10 * 0.5 = 5 and goes to the opponent nearest the monkey: (4, 3) is two
    // steps from (3, 2), while (0, 2) is three. A melee attack adds no shot.
    EXPECT_EQ(field.Lost(nearMonkey), ranged ? 5 : 0);
    EXPECT_EQ(field.Lost(behindTarget), 0);
  }
}

// One hex takes a quarter off both resistances, 40 to 30 and 20 to 15. A second caster takes the
// same amounts again, to 20 and 10, which shows that the quarter is measured on the base value and
// not on what is left.
TEST(EnemyNearestDualHex, RefreshesForOneCasterAndStacksForTwo) {
  const EnemyNearestDualHexSkillModuleSO module;
  SkillField field;
  const CharacterPtr first = field.Enemy({5, 2}, field.Knows({&module}));
  const CharacterPtr second = field.Enemy({5, 3}, field.Knows({&module}));
  const CharacterPtr hero = field.Player({0, 2}, [](CharacterStatTemplateSO& person) {
    person.basePhysicalResist = 40;
    person.baseMagicResist = 20;
  });
  field.Begin();
  const auto resistances = [&] {
    return std::pair<int, int>(hero->Stats().physicalResist.GetValue(), hero->Stats().magicResist.GetValue());
  };
  field.Cast(first);
  field.Run(3);
  field.Cast(first);
  // Six seconds have passed since the first cast. The last check shows that a hex is over within
  // 4.1 seconds, so the one still present here must come from the renewal at second 3.
  field.Run(3);
  EXPECT_EQ(resistances(), std::pair(30, 15));
  field.Cast(second);
  EXPECT_EQ(resistances(), std::pair(20, 10));
  // By now both casters' hexes have run out, and the resistances return exactly to their base
  // values.
  field.Run(4.1f);
  EXPECT_EQ(resistances(), std::pair(40, 20));
}

// A dodged hex or grenade leaves no stun and no resistance modifier and isn't listed as a hit,
// whereas the chemical strike lists its target even though the hit was dodged.
TEST(EnemyAttackModules, ADodgeStopsSideEffectsButCountsForStrikes) {
  const EnemyNearestDualHexSkillModuleSO hex;
  const EnemyRandomGrenadeBarrageSkillModuleSO grenades;
  const EnemyDualChemicalStrikeSkillModuleSO strike;
  const struct {
    const SkillModuleSO* module;
    Name key;
    size_t listed;
  } cases[] = {{&hex, hex.RuntimeKeyHitTargets, 0},
               {&grenades, grenades.RuntimeKeyHitTargets, 0},
               {&strike, strike.RuntimeKeyHitTargets, 1}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.key.Text());
    SkillField field;
    const CharacterPtr caster = field.Enemy({5, 2}, field.Knows({c.module}));
    const CharacterPtr hero = field.Player({4, 2}, [](auto& person) { person.baseDodgeRate = 0.4f; });
    field.Begin();
    // A roll of 0 lies below the dodge rate of 0.4. The script lives until the end of the pass, so
    // it also covers the four seconds run below.
    const Random::Script alwaysDodges({0});
    const auto cast = field.Cast(caster);
    EXPECT_TRUE(field.castResults.at(0).isDodged);
    EXPECT_EQ(ListInStore(*cast, c.key).size(), c.listed);
    EXPECT_FALSE(hero->IsStunned());
    EXPECT_TRUE(hero->Stats().magicResist.StatModifiers().empty());
    // The grenades would go on ticking after the cast, so time is run to show that a dodged first
    // hit brings no later damage either.
    field.Run(4);
    EXPECT_EQ(field.Lost(hero), 0);
  }
}

// The 120 damage is shared among the ticks: 4 / 1 gives four of 30, 4 / 1.5 is rounded up to three
// of 40, and a duration of 0 gives one tick with everything. A critical doubles the total to 240.
TEST(EnemyRandomGrenadeBarrage, SplitsItsDamageIntoTicksThatRepeatTheFirstCritical) {
  const struct {
    float duration, interval;
    bool critical;
    size_t ticks;
  } cases[] = {{4, 1, false, 4}, {4, 1, true, 4}, {4, 1.5f, false, 3}, {0, 1, false, 1}};
  for (const auto& c : cases) {
    EnemyRandomGrenadeBarrageSkillModuleSO module;
    module.damageDurationSeconds = c.duration;
    module.damageTickIntervalSeconds = c.interval;
    SkillField field;
    field.skill.baseDamage = 120;
    const CharacterPtr caster = field.Enemy({5, 2}, [&](CharacterStatTemplateSO& person) {
      field.Knows({&module})(person);
      person.baseCriticalRate = 0.5f;
      person.baseCriticalDamage = 2;
    });
    const CharacterPtr hero = field.Player({0, 2});
    field.Begin();
    {
      // With a critical rate of 0.5, a roll of 0.1 is critical and one of 0.9 is not. The block
      // ends this script before the one for the later ticks begins.
      const Random::Script firstTick({c.critical ? 0.1f : 0.9f});
      field.Cast(caster);
    }
    // The stun is there with its full 2 seconds before any time has run, so the first tick lands
    // within the cast.
    EXPECT_FLOAT_EQ(hero->GetTimedStateRemaining(TimedState::Stunned), 2);
    // From here on a fresh roll would change the outcome. After a plain first tick 0.01 would
    // dodge or be critical, and after a critical one 0.9 would give 60 + 3 * 30 = 150 instead of
    // 240. The unchanged totals prove that later ticks follow the first.
    hero->Stats().dodgeRate.baseValue = 0.45f;
    const Random::Script laterTicks({c.critical ? 0.9f : 0.01f});
    field.Run(6);
    EXPECT_EQ(field.hits.size(), c.ticks);
    EXPECT_EQ(field.Lost(hero), c.critical ? 240 : 120);
  }
}

TEST(EnemyRandomGrenadeBarrage, HitsThreeDifferentOpponentsAtRandom) {
  EnemyRandomGrenadeBarrageSkillModuleSO module;
  // Without a duration the whole damage falls in one tick during the cast, so the losses can be
  // read without running time.
  module.damageDurationSeconds = 0;
  SkillField field;
  field.skill.baseDamage = 1;
  const CharacterPtr caster = field.Enemy({5, 2}, field.Knows({&module}));
  CharacterList heroes;
  for (int row = 0; row < 5; ++row) heroes.push_back(field.Player({0, row}));
  field.Begin();
  // If the three are drawn evenly, a given hero is passed over with a chance of 2/5 per cast, or
  // about one in 90 million over 20 casts, so the check that everyone was hit doesn't fail by
  // chance.
  for (int i = 0; i < 20; ++i)
    EXPECT_EQ(ListInStore(*field.Cast(caster), module.RuntimeKeyHitTargets).size(), 3u);
  for (const CharacterPtr& hero : heroes) EXPECT_GT(field.Lost(hero), 0);
}

// The cast is reported at once with a damage of 0. The poison is separate from it and goes on to
// do its 400 although the caster is killed straight after the launch.
TEST(EnemyFarthestDualChemicalSpear, TheCastEndsBeforeThePoisonBegins) {
  EnemyFarthestDualChemicalSpearSkillModuleSO module;
  module.projectileStyle = &EnemyTestShot;
  SkillField field;
  const CharacterPtr caster = field.Enemy({5, 2}, field.Knows({&module})), hero = field.Player({0, 2});
  field.Enemy({5, 0});
  field.Begin();
  field.Cast(caster);
  EXPECT_EQ(field.castResults.at(0).finalDamage, 0);
  field.Kill(caster);
  // Nothing is lost during the first 1.3 seconds; the whole 400 falls within the four that follow.
  field.Run(1.3f);
  EXPECT_EQ(field.Lost(hero), 0);
  field.Run(4);
  EXPECT_EQ(field.Lost(hero), 400);
}

// The column is fixed at the cast, but its victims are gathered at the landing. The aim at (2, 2)
// sets column 2, which one hero leaves and the other enters during the flight.
TEST(EnemyColumnExplosion, HitsWhoeverStandsInTheColumnAtTheLanding) {
  EnemyColumnExplosionSkillModuleSO module;
  module.projectileStyle = &EnemyTestShot;
  SkillField field;
  const CharacterPtr caster = field.Enemy({5, 2}, field.Knows({&module}));
  const CharacterPtr leaves = field.Player({2, 2}), enters = field.Player({0, 4});
  field.Begin();
  const auto cast = field.Cast(caster);
  field.Move(leaves, {3, 2});
  field.Move(enters, {2, 4});
  field.Run(1);
  EXPECT_EQ(field.Lost(leaves), 0);
  EXPECT_EQ(field.Lost(enters), 100);
  // The target keeps naming the hero that was aimed at, although it got away and someone else took
  // the damage.
  EXPECT_EQ(cast->target, leaves);
  EXPECT_EQ(cast->damagedTarget, nullptr);
  EXPECT_EQ(field.castResults.at(0).finalDamage, 100);

  field.Cast(caster);  // an empty column still ends the cast
  // This cast is aimed at column 3, where the hero now stands alone. The other is in column 2, so
  // this move leaves nobody to hit.
  field.Move(leaves, {0, 0});
  field.Run(1);
  EXPECT_EQ(field.castResults.at(1).finalDamage, 0);
}

// Column 1 is the farthest, and in it (1, 3) is one row from the caster's while (1, 0) is two, so
// the former is hooked.
TEST(EnemyFarthestColumnPull, DragsTheNearestOfTheFarthestColumnAndOnlyWhenTheHookArrives) {
  const EnemyFarthestColumnPullSkillModuleSO module;
  SkillField field;
  const CharacterPtr caster = field.Enemy({5, 2}, field.Knows({&module}));
  field.Player({4, 2});
  field.Player({1, 0});
  const CharacterPtr hooked = field.Player({1, 3});
  field.Begin();
  CharacterBase& body = *BodyOf(hooked);
  const Vec2 start = body.WorldPosition();
  field.Cast(caster);
  // The pull of two columns, from 1 to 3, takes effect on the grid within the cast. Only the
  // visible body waits for the hook.
  EXPECT_EQ(UnitOf(hooked)->GridPosition(), (Vec2Int{3, 3}));

  body.StartRoutine(body.Motion()->PlayHitMotion({}));  // a recoil ends on the new cell
  field.Run(0.3f);
  EXPECT_EQ(body.Object().WorldPosition(), start);
  EXPECT_TRUE(field.castResults.empty());
  field.Run(0.8f);
  EXPECT_EQ(body.Object().WorldPosition(), field.battle.GetWorldPositionForGridPosition({3, 3}));
  EXPECT_EQ(field.castResults.size(), 1u);
  EXPECT_TRUE(field.hits.empty());
}

TEST(EnemyFarthestColumnPull, ABlockedPullStillEndsTheCast) {
  const EnemyFarthestColumnPullSkillModuleSO module;
  SkillField field;
  // The windup leaves a gap between the cast and its effect, in which the hero can block it by its
  // id.
  field.skill.windupTime = 0.1f;
  const CharacterPtr caster = field.Enemy({5, 2}, field.Knows({&module})), hero = field.Player({0, 2});
  field.Begin();
  hero->BlockSkillCast(field.Cast(caster)->castId);
  field.Run(1);
  EXPECT_EQ(UnitOf(hero)->GridPosition(), (Vec2Int{0, 2}));
  EXPECT_EQ(field.castResults.size(), 1u);
}

// The immunity is given after the launch and still doesn't save the rider, which ends up dead at
// the place of the hero it took 300 health from.
TEST(EnemyMotorcycleCharge, TheRiderDiesAtItsTargetEvenWhenImmune) {
  EnemyMotorcycleChargeSkillModuleSO module;
  module.projectileStyle = &EnemyTestShot;
  SkillField field;
  field.skill.windupTime = 0.1f;
  const CharacterPtr rider = field.Enemy({5, 2}, field.Knows({&module})), hero = field.Player({1, 1});
  field.Enemy({5, 0});
  field.Begin();
  field.Cast(rider);
  // Cut off during the windup, the charge isn't used up and can be cast again at once.
  BodyOf(rider)->cast.Interrupt();
  EXPECT_TRUE(field.CanCast(rider));

  field.Cast(rider);
  // Past the windup of 0.1 seconds the rider is on its way and can't cast any more.
  field.Run(0.2f);
  EXPECT_FALSE(field.CanCast(rider));
  rider->AddTimedState(TimedState::DamageImmune, 9);
  field.Run(0.5f);
  EXPECT_EQ(field.Lost(hero), 300);
  EXPECT_FALSE(BodyOf(rider)->ShowsAlive());
  EXPECT_EQ(BodyOf(rider)->Object().WorldPosition(), BodyOf(hero)->WorldPosition());
}

}  // namespace
