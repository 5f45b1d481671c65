/*
 * Tests building blocks that skills share: the order of targets by distance, the volley that keeps
 * a cast open until its last projectile lands, and damage over time. The battles run in a
 * SkillField, and ThreeShots serves as the skill module, writing landings and the end of the
 * volley into a string.
 */
#include "skills/skill_field.h"
#include "skills/timed_effects.h"
#include "skills/unit_choice.h"
#include "skills/volley.h"

namespace {

TEST(UnitChoice, NearestFirstBreaksTiesByRowThenByTheCastersSide) {
  for (const BattleSide side : {BattleSide::Player, BattleSide::Enemy}) {
    SkillField field;
    const CharacterPtr caster = field.Add(side, {2, 2});
    const CharacterPtr far = field.Add(Opposite(side), {5, 2}), above = field.Add(Opposite(side), {2, 3});
    const CharacterPtr right = field.Add(Opposite(side), {3, 2}), left = field.Add(Opposite(side), {1, 2});
    const CharacterPtr dead = field.Add(Opposite(side), {2, 1});
    field.Begin();
    field.Kill(dead);
    const BattleUnitRuntime& unit = *UnitOf(caster);
    // Three living opponents are one cell away. Those in the caster's row 2 come before the one in
    // row 3; within the row a player's unit takes the lower x first and an enemy's the higher. The
    // dead one is left out.
    EXPECT_EQ(CharactersOf(NearestFirst(OpponentsOf(unit), unit)),
              side == BattleSide::Player ? (CharacterList{left, right, above, far})
                                         : (CharacterList{right, left, above, far}));
  }
}

// Three shots at the cast's target, half a second apart.
struct ThreeShots : SkillModuleSO, ISkillCustomImpactExecutor {
  const SkillProjectileStyleSO* style = nullptr;
  mutable std::string trace;

  bool ExecuteImpact(SkillContext& context, DamageResult&) const override {
    // This callback marks the end of the whole volley, the one given to Launch a single landing.
    Volley volley(context, [this](SkillContext&) { trace += "!"; });
    for (size_t i = 0; i < 3; ++i)
      volley.Launch(context.target, {.style = style, .launchDelay = StaggeredDelay(i, 0.5f)},
                    [this, i](SkillContext&) { trace += std::to_string(i); });
    return true;
  }
};

TEST(Volley, TheCastWaitsForTheLastLanding) {
  const SkillProjectileStyleSO style;
  ThreeShots module;
  SkillField field;
  const CharacterPtr caster = field.Enemy({5, 2}, field.Knows({&module}));
  field.Player({0, 2});
  field.Begin();

  field.Cast(caster);  // without a style nothing flies
  // The landings run inside the cast, and the closing callback is not called, so there is no "!".
  EXPECT_EQ(std::exchange(module.trace, {}), "012");
  EXPECT_EQ(field.castResults.size(), 1u);

  module.style = &style;
  field.Cast(caster);
  field.Run(1.2f);
  // Two shots have landed, the third has not, so the after-cast hooks have not run for this cast:
  // castResults still holds only the first one.
  EXPECT_EQ(module.trace, "01");
  EXPECT_EQ(field.castResults.size(), 1u);
  field.Run(0.5f);
  EXPECT_EQ(std::exchange(module.trace, {}), "012!");
  EXPECT_EQ(field.castResults.size(), 2u);

  field.Cast(caster);
  // Stopping the battle drops the shots under way: neither a landing nor the closing callback
  // follows.
  field.battle.StopBattle();
  field.Run(2);
  EXPECT_EQ(module.trace, "");
}

TEST(DamageOverTime, TicksForItsDurationAndEndsWithTheTarget) {
  SkillField field;
  const CharacterPtr caster = field.Enemy({5, 2}), hero = field.Player({0, 2}), frail = field.Player({0, 3});
  const CharacterPtr stung = field.Player({0, 4});
  field.Begin();
  field.SetHealth(frail, 0.15f);
  // Built by hand and never cast, so the ticks are the only hits in this battle.
  const SkillContext cast(&field.skill, {}, caster, hero);
  ApplyDamageOverTime(cast, hero, {.damagePerSecond = 100, .durationSeconds = 2.5f});
  ApplyDamageOverTime(cast, frail, {.damagePerSecond = 100, .durationSeconds = 4});
  ApplyDamageOverTime(cast, stung, {.damagePerSecond = 100, .durationSeconds = 3, .tickIntervalSeconds = 0});
  field.Run(5);

  std::vector<float> amounts;
  for (const SkillField::Hit& hit : field.HitsOn(hero)) amounts.push_back(hit.info.baseDamage);
  // Two full seconds give 100 each, and the half second left over gives 50.
  EXPECT_EQ(amounts, (std::vector<float>{100, 100, 50}));
  // Health of 150 lasts for one tick of 100; the second kills, and the other two never come.
  EXPECT_EQ(field.HitsOn(frail).size(), 2u);
  // An interval of 0 becomes a tenth of a second: 3 / 0.1 = 30 ticks.
  EXPECT_EQ(field.HitsOn(stung).size(), 30u);
}

}  // namespace
