/*
 * Tests what traits do when their carrier dies: revive it later, spawn new units, or prevent the
 * death with a vest. The tests kill fighters directly or through a cast, then let time pass and
 * check who lives, who was hit and what remains after the battle. Spawned units are not among the
 * fighters that Begin holds back, so they act on their own.
 */
#include "battle/show/battle_temporary_objects.h"
#include "skills/modules/enemy/column_explosion.h"
#include "skills/traits/death/death_spawn.h"
#include "skills/traits/death/delayed_revive.h"
#include "skills/traits/equipment/vest.h"
#include "skills/traits/fortify/reflect_damage.h"
#include "skills/traits/trait_field.h"
#include "skills/unit_choice.h"
#include "support/content.h"

namespace {

TEST(DeathTraits, TheCarrierRevivesOnceAfterItsVestIsUsedUpAndFightsOn) {
  const DelayedReviveOnDeathTraitSO revive;
  VestExclusiveTraitSO vest;
  // The vest takes the first fatal blow, so the carrier never dies from it and no revive is
  // pending.
  vest.effectType = VestExclusiveTraitType::DeathProtection;
  TraitField field({&revive, &vest});
  field.LetAct(field.carrier);
  field.Kill(field.carrier);
  EXPECT_FALSE(field.carrier->IsPendingRevive());
  // The vest lets no damage through for a moment after it saves its wearer. The wait outlasts
  // that, so the next blow kills.
  field.Run(1.1f);
  field.Kill(field.carrier);
  field.Run(1.4f);
  EXPECT_FALSE(field.carrier->IsAlive());
  // Cleared while the carrier is dead, so that hits on the enemy found below come from after the
  // revive.
  field.hits.clear();
  field.Run(3);
  // The revive restores 60 percent of 1000. The carrier goes on attacking because LetAct freed it
  // at the start.
  EXPECT_NEAR(field.carrier->Stats().currentHealth, 600, 0.01);
  EXPECT_FALSE(field.HitsOn(field.enemy).empty());
  // Both the vest and the revive are used up, so this death is final and the enemy wins.
  field.Kill(field.carrier);
  EXPECT_EQ(field.RunToTheEnd(5), BattleOutcome::EnemyWin);
}

TEST(DeathTraits, APendingReviveIsGrantedOnEscapeAndLostAtTheEnd) {
  const DelayedReviveOnDeathTraitSO revive;
  for (const bool escapes : {true, false}) {
    TraitField field({&revive});
    field.Kill(field.carrier);
    // The escape grants the pending revive at once. Without it StopBattle drops the revive, and
    // the three seconds below show that no timer brings it back.
    if (escapes) field.battle.ResolvePendingPlayerRevivesBeforeEscape();
    field.battle.StopBattle();
    field.Run(3);
    EXPECT_EQ(field.carrier->IsAlive(), escapes);
    EXPECT_FALSE(field.carrier->IsPendingRevive());
  }
}

TEST(DeathTraits, TheMotorbikesPassengerLandsAtTheCrashSite) {
  LoadContent();
  SkillField field;
  const CharacterPtr rider = CharacterRuntime::Create(Definitions::Find<CharacterStatTemplateSO>("E211"));
  rider->ResetToLevel(7);
  // This overload takes the finished character as it is, without the recorders of Knows, so the
  // Cast below returns null.
  field.Add(BattleSide::Enemy, {5, 4}, rider);
  const CharacterPtr hero = field.Player({0, 0});
  field.Begin();
  field.Cast(rider, hero);
  // The limit of 600 frames ends the loop even if the rider never dies.
  for (int frame = 0; frame < 600 && rider->IsAlive(); ++frame) field.scene.Step();
  const BattleUnitList passengers = OpponentsOf(*UnitOf(hero));
  // The dead rider no longer counts as an opponent, which leaves just the passenger. It takes over
  // the rider's level.
  ASSERT_EQ(passengers.size(), 1u);
  EXPECT_EQ(passengers[0]->character->CharacterName(), "后座匪");
  EXPECT_EQ(passengers[0]->character->Level(), 7);
  EXPECT_LE(GridDistance(*passengers[0], *UnitOf(hero)), 2);
  field.Run(5);
  EXPECT_GT(field.HitsOn(hero).size(), 1u);
}

// One area hit kills spawn carriers, which add units, and its reflection kills the caster in its own cast.
// Then the battle ends with revives pending and the spawns' blows under way.
TEST(DeathTraits, NestedDeathsLeaveNothingBehind) {
  const CharacterStatTemplateSO passenger = PlainPerson("Passenger");
  EnemyDeathSpawnTraitSO spawn;
  // The null entry is skipped, so each death adds two units.
  spawn.spawnTemplates = {&passenger, nullptr, &passenger};
  const DelayedReviveOnDeathTraitSO revive;
  const PrimarySkillReflectDamageWhileStateTraitSO reflect;
  const EnemyColumnExplosionSkillModuleSO column;
  for (const float seconds : {0.0f, 0.7f, 2.0f}) {
    SCOPED_TRACE(seconds);
    SkillField field;
    const CharacterPtr caster = field.Enemy({5, 2}, field.Knows({&column}, {&spawn}));
    CharacterList carriers;
    for (int row = 1; row <= 3; ++row)
      carriers.push_back(field.Player({1, row}, field.Has({&spawn, &reflect, &revive})));
    field.Begin();
    // With 1 health, any reflected damage kills the caster while its own cast is still hitting the
    // others.
    caster->Stats().currentHealth = 1;
    for (const CharacterPtr& carrier : carriers) {
      carrier->Stats().currentHealth = 1;
      // The reflection works only while its carrier has this state.
      carrier->AddTimedState(reflect.requiredStateKey, 10);
    }
    field.Cast(caster, carriers[0]);
    EXPECT_FALSE(caster->IsAlive());
    // Four fighters and two passengers for each of their four deaths: 4 + 8 = 12. The dead stay in
    // the list.
    EXPECT_EQ(field.battle.units.all.size(), 12u);
    field.Run(seconds);
    field.Kill(carriers[0]);  // after a revive, a second death spawns nothing
    EXPECT_EQ(field.battle.units.all.size(), 12u);
    field.battle.StopBattle();
    // Cleared after the stop, so that a blow or spawn which outlived the battle shows up as a hit.
    field.hits.clear();
    field.Run(5);
    EXPECT_TRUE(field.hits.empty());
    EXPECT_EQ(BattleTemporaryObjectRegistry::Count(), 0);
    EXPECT_EQ(field.battle.teams.SpawnedCount(), 0);
  }
}

}  // namespace
