/*
 * Covers what a vehicle does for its rider: stat bonuses, regeneration, cataclysm stacks, a skill
 * refresh and stuns. Each test puts a vehicle on a character, then drives it with the calls a
 * battle would make and looks at health, stacks, stuns or the shown texts.
 * UpdateTemporaryModifiers supplies the passing time and Random::Script the rolls, so the timed
 * and scripted checks don't depend on a real clock or luck.
 */
#include <gtest/gtest.h>

#include "characters/abilities/skill_context.h"
#include "characters/fighter.h"
#include "engine/core/random.h"

namespace {

const CharacterStatTemplateSO HeroTemplate = PlainPerson("P"), EnemyTemplate = PlainPerson("E");

TEST(CharacterVehicle, ChangesStatsAndKeepsTheShareOfHealth) {
  VehicleDefinitionSO truck = PlainVehicle();
  truck.vehicleId = "Truck";
  // Level 2 has no entry and 3 is the highest, so the level 7 requested below becomes 3.
  truck.levelConfigs = {{.level = 1, .statBonuses = {{StatType::MaxHealth, 100}}},
                        {.level = 3, .statBonuses = {{StatType::MaxHealth, 300}}}};
  truck.variants = {{}, {.variantId = "spiked", .extraStatBonuses = {{StatType::Attack, 5}}}};
  CharacterStatTemplateSO driver = PlainPerson("Driver");
  driver.defaultVehicle = &truck;

  const CharacterPtr rider = CharacterRuntime::Create(&driver);
  EXPECT_EQ(rider->Stats().currentHealth, 200);  // default vehicle, at full health
  // Leaves 100 of 200, and this half is what later changes preserve: 200 of 400 on the better
  // truck, 50 of 100 on foot.
  rider->TakeDamage(100);

  rider->SetVehicleInstance(&truck, "spiked", "mine", 7);
  EXPECT_EQ(rider->CurrentVehicleLevel(), 3);
  EXPECT_EQ(rider->Stats().currentHealth, 200);
  EXPECT_EQ(rider->Stats().attack.GetValue(), 15);
  // Names the level in use, 3, and not the 7 first asked for; the comparison is with the effective
  // level.
  rider->SetVehicle(&truck, "spiked", 3);  // unchanged: the instance id stays
  EXPECT_EQ(rider->EquippedVehicleInstanceId(), "mine");

  rider->ClearVehicle();
  EXPECT_EQ(rider->Stats().currentHealth, 50);
  EXPECT_EQ(rider->Stats().attack.GetValue(), 10);
  EXPECT_EQ(rider->EquippedVehicleInstanceId(), "");
  // Clearing the vehicle was a choice that a reset respects, even though the template still names
  // a default.
  rider->ResetToLevel(2);  // the default vehicle is not restored
  EXPECT_FALSE(rider->HasVehicle());
}

TEST(CharacterVehicle, RegeneratesAndAppliesStacksOverTime) {
  const VehicleDefinitionSO bike =
      PlainVehicle(CataclysmType::Weathering, {.healthRegenEvery3Seconds = 10,
                                               .manaRegenEvery3Seconds = 5,
                                               .battleStartCataclysmStackCount = 2,
                                               .periodicCataclysmStackCountEvery2Seconds = 1});
  Fighter rider(HeroTemplate, BattleSide::Player), near(EnemyTemplate, BattleSide::Enemy),
      dead(EnemyTemplate, BattleSide::Enemy);
  rider.opponents = {near.model, dead.model};
  // Dead before the battle starts, so the stacks must pass it by.
  dead->TakeDamage(1000);
  rider->SetVehicle(&bike);
  rider->TakeDamage(90);
  rider->Stats().currentMana = 0;
  // Three seconds would be enough for one regeneration, but they pass before the battle and don't
  // count towards the first one in it either.
  rider->UpdateTemporaryModifiers(3);
  EXPECT_EQ(rider->Stats().currentHealth, 10);  // only in battle

  rider->BeginBattleSession();
  // The second call adds nothing: the stacks for the start are given once per battle. Rider and
  // living opponent get 2 each.
  for (int i = 0; i < 2; ++i) rider->ApplyVehicleBattleStartCataclysmStacks();
  const auto stacks = [](const Fighter& unit) {
    return unit->cataclysm.ActiveCount(CataclysmType::Weathering);
  };
  EXPECT_EQ(stacks(rider), 2);
  EXPECT_EQ(stacks(near), 2);
  EXPECT_EQ(stacks(dead), 0);

  // Time left over carries into the next frame. The totals are 1.4, 2.8, 4.2 and 10.7 seconds:
  // stacks come at 2, 4, 6, 8 and 10, regeneration at 3, 6 and 9. The last frame therefore catches
  // up on three stacks and two regenerations.
  const struct {
    float seconds, health, mana;
    int stacks;
  } frames[] = {{1.4f, 10, 0, 2}, {1.4f, 10, 0, 3}, {1.4f, 20, 5, 4}, {6.5f, 40, 15, 7}};
  for (const auto& frame : frames) {
    rider->UpdateTemporaryModifiers(frame.seconds);
    EXPECT_FLOAT_EQ(rider->Stats().currentHealth, frame.health);
    EXPECT_FLOAT_EQ(rider->Stats().currentMana, frame.mana);
    EXPECT_EQ(stacks(near), frame.stacks);
  }

  const VehicleDefinitionSO armored =
      PlainVehicle(CataclysmType::Ossification, {.battleStartCataclysmStackCount = 2});
  rider->SetVehicle(&armored);
  // A new battle is needed here, because the start stacks of the previous one have already been
  // given.
  rider->BeginBattleSession();
  rider->ApplyVehicleBattleStartCataclysmStacks();
  EXPECT_EQ(rider->cataclysm.ActiveCount(CataclysmType::Ossification), 2);
  EXPECT_EQ(near->cataclysm.ActiveCount(CataclysmType::Ossification), 0);  // protects, so it isn't shared
}

TEST(CharacterVehicle, RollsTheSkillRefreshOncePerCast) {
  const VehicleDefinitionSO bike = PlainVehicle(CataclysmType::None, {.primarySkillRefreshChance = 0.5f});
  Fighter rider(HeroTemplate, BattleSide::Player);
  rider->SetVehicle(&bike);
  rider->BeginBattleSession();
  // Makes one cast, reports it the given number of times and returns whether the rider showed
  // anything. The context is new for each call, so rolls are tied to a cast and not to the rider.
  const auto casts = [&](int times, std::vector<float> draws) {
    Random::Script script(std::move(draws));
    rider.shown.clear();
    SkillContext cast(nullptr, {}, rider.model, nullptr);
    for (int i = 0; i < times; ++i) rider->NotifyAfterPrimarySkillCast(cast, {});
    return !rider.shown.empty();
  };
  // 0.6 misses the chance of 0.5. The 0 would hit, but the second report belongs to the same cast
  // and doesn't roll again.
  EXPECT_FALSE(casts(2, {0.6f, 0}));
  // A draw equal to the chance succeeds, and the miss before it started no cooldown.
  EXPECT_TRUE(casts(1, {0.5f}));
  // A refresh blocks the next for about 4 seconds: 3.9 is too early even for a draw of 0, 4.1 is
  // enough.
  rider->UpdateTemporaryModifiers(3.9f);
  EXPECT_FALSE(casts(1, {0}));
  rider->UpdateTemporaryModifiers(0.2f);
  EXPECT_TRUE(casts(1, {0}));

  SkillDefinitionSO rhythm;
  // This skill is recognised by its id and brings no refresh. The 5 seconds below rule out the
  // cooldown as the cause.
  rhythm.skillId = "sk_p007_focusedrhythm";
  SkillContext passive(&rhythm, {}, rider.model, nullptr);
  rider->UpdateTemporaryModifiers(5);
  rider.shown.clear();
  rider->NotifyAfterPrimarySkillCast(passive, {});
  EXPECT_EQ(rider.shown, Shown{});
}

TEST(CharacterVehicle, StunsTheSkillsTargets) {
  const VehicleDefinitionSO bike = PlainVehicle(CataclysmType::None, {.primarySkillStunDurationSeconds = 2});
  Fighter rider(HeroTemplate, BattleSide::Player), friendly(HeroTemplate, BattleSide::Player),
      first(EnemyTemplate, BattleSide::Enemy), second(EnemyTemplate, BattleSide::Enemy);
  rider->SetVehicle(&bike);

  // Recorded impacts take the place of the main target: first was aimed at but isn't among them,
  // so it stays free. Of those recorded, only the opponent is stunned.
  SkillContext volley(nullptr, {}, rider.model, first.model);
  volley.RecordPrimaryImpactTarget(second.model, {});
  volley.RecordPrimaryImpactTarget(friendly.model, {});
  rider->NotifyAfterPrimarySkillCast(volley, {});
  EXPECT_FALSE(first->IsStunned());
  EXPECT_FALSE(friendly->IsStunned());
  EXPECT_EQ(second.shown, Shown{"眩晕"});
  EXPECT_EQ(second.actionDelay, 2);

  // Nothing is recorded here, so the main target counts, provided the hit wasn't dodged. The dodge
  // doesn't use up the stun, as the same cast stuns on the next report.
  SkillContext shot(nullptr, {}, rider.model, first.model);
  shot.hasExecutedDamageResult = true;
  rider->NotifyAfterPrimarySkillCast(shot, {.isDodged = true});
  EXPECT_FALSE(first->IsStunned());
  rider->NotifyAfterPrimarySkillCast(shot, {});
  EXPECT_TRUE(first->IsStunned());
}

TEST(CharacterVehicle, StunsAttackersInReturn) {
  const VehicleDefinitionSO bike =
      PlainVehicle(CataclysmType::None, {.retaliateStunChance = 0.5f, .retaliateStunDurationSeconds = 2});
  Fighter rider(HeroTemplate, BattleSide::Player), friendly(HeroTemplate, BattleSide::Player);
  rider->SetVehicle(&bike);
  const struct {
    const char* what;
    DamageInfo hit;
    float draw;
    bool stuns;
  } cases[] = {{"unlucky", {.baseDamage = 1}, 0.6f, false},
               {"reflected", {.baseDamage = 1, .isReflectedDamage = true}, 0.5f, false},
               {"shared", {.baseDamage = 1, .isSharedDamage = true}, 0.5f, false},
               {"harmless", {.baseDamage = 0}, 0.5f, false},
               {"plain", {.baseDamage = 1}, 0.5f, true}};
  // The attacker is new in each row, so a stun can't carry over. The same hit is then repeated
  // from a friend, who must never be stunned in return.
  for (const auto& c : cases) {
    Random::Script script({c.draw});
    Fighter attacker(EnemyTemplate, BattleSide::Enemy);
    DamageInfo hit = c.hit;
    hit.sourceRuntime = attacker.model;
    rider->TakeDamage(hit);
    EXPECT_EQ(attacker->IsStunned(), c.stuns) << c.what;
    hit.sourceRuntime = friendly.model;
    rider->TakeDamage(hit);
    EXPECT_FALSE(friendly->IsStunned()) << c.what;
  }
}

}  // namespace
