/*
 * Checks how cataclysm stacks are gained through hits, how long they last and what each type does
 * when enough have gathered. Stacks come either from an attacker's vehicle or directly through
 * Give, and UpdateTemporaryModifiers lets their time pass. Hits are recognised as repeats by cast,
 * event, or source and frame, so the clock matters as well. Thresholds are followed by cooldowns,
 * so the tests step to just before and just after each moment.
 */
#include <gtest/gtest.h>

#include "characters/fighter.h"
#include "engine/core/clock.h"

namespace {

using enum CataclysmType;

// With 1000 health, hits of 1 damage don't kill, and shares of the maximum are easy to read.
CharacterStatTemplateSO Giant(const char* id) {
  CharacterStatTemplateSO person = PlainPerson(id);
  person.baseMaxHealth = 1000;
  return person;
}
const CharacterStatTemplateSO GiantTemplate = Giant("Giant");
const VehicleDefinitionSO RadiationVehicle = PlainVehicle(Radiation),
                          OssificationVehicle = PlainVehicle(Ossification);

int Count(const Fighter& unit, CataclysmType type) { return unit->cataclysm.ActiveCount(type); }
// The default of 60 seconds is longer than the time that passes in these tests, so such stacks
// don't simply run out.
void Give(const Fighter& unit, CataclysmType type, int stacks, float seconds = 60) {
  unit->ApplyCataclysmStacks(type, stacks, seconds, 1, "test", nullptr);
}

TEST(Stacks, ApplyOncePerEvent) {
  Fighter attacker(GiantTemplate, BattleSide::Enemy), target(GiantTemplate, BattleSide::Player);
  // Each hit that counts adds two stacks.
  attacker->SetVehicle(&RadiationVehicle, "", 2);
  // Takes the info by value, so the same case can be sent twice unchanged.
  const auto hit = [&](DamageInfo info) {
    info.baseDamage = 1;
    info.sourceRuntime = attacker.model;
    target->TakeDamage(info);
    return Count(target, Radiation);
  };
  // The cast and the shot both use the number 7 but are told apart: the shot still adds its two
  // stacks.
  const DamageInfo cast{.sourceId = "bolt", .skillId = "skill", .skillCastId = 7},
      shot{.cataclysmEventId = 7}, bite{.sourceId = "bite"};
  // The totals run on from case to case, so their order matters. An equal first and second means
  // that the repeat was ignored.
  const struct {
    const char* what;
    DamageInfo info;
    int first, second;
  } cases[] = {{"cast", cast, 2, 2},
               {"event", shot, 4, 4},
               {"a frame's hits of one source", bite, 6, 6},
               {"hits without a source", {}, 8, 10},
               {"reflected", {.isReflectedDamage = true}, 10, 10},
               {"free of cataclysm", {.suppressCataclysm = true}, 10, 10}};
  for (const auto& c : cases) {
    EXPECT_EQ(hit(c.info), c.first) << c.what;
    EXPECT_EQ(hit(c.info), c.second) << c.what;
  }
  // The bite is recognised by source and frame, so it counts again once the frame has ended.
  Clock::Advance(0.1f);
  Clock::EndFrame();
  EXPECT_EQ(hit(bite), 12);  // the next frame
  // The ignored cast doesn't renew the stacks: they are gone after 4.1 seconds in all. Its mark
  // outlives them, so the same cast still adds nothing, until another 6 seconds have passed.
  target->UpdateTemporaryModifiers(3.9f);
  EXPECT_EQ(hit(cast), 12);
  target->UpdateTemporaryModifiers(0.2f);
  EXPECT_EQ(Count(target, Radiation), 0);  // all at once
  EXPECT_EQ(hit(cast), 0);
  target->UpdateTemporaryModifiers(6);
  EXPECT_EQ(hit(cast), 2);  // the event mark has expired
}

TEST(Stacks, OssificationStacksOnItsCarrier) {
  Fighter attacker(GiantTemplate, BattleSide::Enemy), target(GiantTemplate, BattleSide::Player);
  attacker->SetVehicle(&OssificationVehicle);
  const auto hit = [&] { target->TakeDamage({.baseDamage = 1, .sourceRuntime = attacker.model}); };
  hit();
  EXPECT_EQ(Count(attacker, Ossification), 1);
  EXPECT_EQ(Count(target, Ossification), 0);
  // Now both sides carry the vehicle, so one hit gives a stack to each.
  target->SetVehicle(&OssificationVehicle);
  hit();
  EXPECT_EQ(Count(attacker, Ossification), 2);
  EXPECT_EQ(Count(target, Ossification), 1);

  // A summon inherits its owner's cataclysm at summon time, unless it has its own vehicle.
  Fighter summon(GiantTemplate, BattleSide::Enemy);
  summon->BindSummonOwner(attacker.model);
  // Cleared after binding, to show that the summon kept the type and doesn't ask its owner again.
  attacker->ClearVehicle();
  EXPECT_EQ(summon->EffectiveCataclysmType(), Ossification);
  summon->SetVehicle(&RadiationVehicle);
  EXPECT_EQ(summon->EffectiveCataclysmType(), Radiation);
}

TEST(Stacks, RadiationDamagesEverySecond) {
  Fighter unit(GiantTemplate, BattleSide::Player);
  Give(unit, Radiation, 30);
  EXPECT_TRUE(unit.radiant);
  unit->UpdateTemporaryModifiers(0.9f);
  EXPECT_EQ(unit->Stats().currentHealth, 1000);
  // 2.1 seconds in all contain two full ones, so two ticks of 70 are due in this single update:
  // 1000 - 140 = 860.
  unit->UpdateTemporaryModifiers(1.2f);  // two at once
  EXPECT_FLOAT_EQ(unit->Stats().currentHealth, 860);
  // Death must end the visible effect too.
  unit->TakeDamage(5000);
  EXPECT_FALSE(unit.radiant);
}

TEST(Stacks, PyroErosionExplodesAndReducesHealing) {
  Fighter unit(GiantTemplate, BattleSide::Player);
  // The explosion uses up 30 of the 40 stacks and costs 300 health.
  Give(unit, PyroErosion, 40);
  EXPECT_FLOAT_EQ(unit->Stats().currentHealth, 700);
  EXPECT_EQ(Count(unit, PyroErosion), 10);
  Give(unit, PyroErosion, 20);
  EXPECT_EQ(Count(unit, PyroErosion), 30);  // the explosion is on cooldown
  // At 30 stacks, 40 of the 100 healing remain, so health goes from 700 to 740.
  const HealingResult healing = unit->Heal({.baseHealing = 100});
  EXPECT_FLOAT_EQ(healing.modifiedHealing, 40);
  EXPECT_FLOAT_EQ(unit->Stats().currentHealth, 740);
  // After 4 seconds the explosion is ready again, and one more stack sets it off.
  unit->UpdateTemporaryModifiers(4);
  Give(unit, PyroErosion, 1);
  EXPECT_EQ(unit.shown, (Shown{"explosion", "explosion"}));
}

TEST(Stacks, FullFrostbiteFreezes) {
  Fighter unit(GiantTemplate, BattleSide::Player);
  // One stack short of freezing, the slow is 0.68, so the interval is 1 / 0.32 = 3.125.
  Give(unit, Frostbite, 29);
  EXPECT_FLOAT_EQ(unit->GetEffectiveActionInterval(0), 1 / (1 - 0.68f));
  EXPECT_EQ(unit.shown, Shown{});
  Give(unit, Frostbite, 1);
  EXPECT_FLOAT_EQ(unit->Stats().currentHealth, 700);
  EXPECT_TRUE(unit->IsStunned());
  EXPECT_EQ(Count(unit, Frostbite), 0);
  // Given while still frozen, so the full 30 have to wait.
  Give(unit, Frostbite, 30);
  // The freeze lasts 2 seconds, and these frames add up to 6.8. A wait of 5 seconds counted from
  // its start would already be over.
  for (float frame : {1.9f, 0.1f, 4.8f}) unit->UpdateTemporaryModifiers(frame);
  EXPECT_EQ(unit.shown, Shown{"freeze"});
  EXPECT_FALSE(unit->IsStunned());
  unit->UpdateTemporaryModifiers(0.2f);  // 5 s after the freeze ended
  EXPECT_EQ(unit.shown, (Shown{"freeze", "freeze"}));
}

TEST(Stacks, FullOssificationGrantsArmor) {
  Fighter unit(GiantTemplate, BattleSide::Player);
  Give(unit, Ossification, 40);
  EXPECT_EQ(unit.shown, Shown{"armor"});
  // The armor takes the final damage to 0, while the incoming amount is still reported as 100.
  const DamageResult repelled = unit->TakeDamage({.baseDamage = 100, .sourceId = "bite"});
  EXPECT_EQ(repelled.incomingDamage, 100);
  EXPECT_EQ(repelled.finalDamage, 0);
  // When the armor has ended, 10 of the 40 stacks are left, and they take 15 off a hit of 100.
  unit->UpdateTemporaryModifiers(2.1f);
  EXPECT_EQ(Count(unit, Ossification), 10);
  EXPECT_FLOAT_EQ(unit->TakeDamage({.baseDamage = 100}).incomingDamage, 85);
  // Makes 35 stacks, enough for new armor, but it has to wait: none at 5.9 seconds after the
  // first, and there at 6.1.
  Give(unit, Ossification, 25);
  unit->UpdateTemporaryModifiers(3.8f);
  EXPECT_EQ(unit.shown, Shown{"armor"});
  unit->UpdateTemporaryModifiers(0.2f);
  EXPECT_EQ(unit.shown, (Shown{"armor", "armor"}));
}

}  // namespace
