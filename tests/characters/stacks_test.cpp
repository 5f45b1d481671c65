#include <gtest/gtest.h>

#include "characters/fighter.h"
#include "engine/core/clock.h"

namespace {

using enum CataclysmType;

CharacterStatTemplateSO Giant(const char* id) {
  CharacterStatTemplateSO person = PlainPerson(id);
  person.baseMaxHealth = 1000;
  return person;
}
const CharacterStatTemplateSO giant = Giant("Giant");
const VehicleDefinitionSO radiant = PlainVehicle(Radiation), bony = PlainVehicle(Ossification);

int Count(const Fighter& who, CataclysmType type) { return who->cataclysm.ActiveCount(type); }
void Give(const Fighter& who, CataclysmType type, int stacks, float seconds = 60) {
  who->ApplyCataclysmStacks(type, stacks, seconds, 1, "test", nullptr);
}

TEST(Stacks, ComeOnceWithAnEvent) {
  Fighter attacker(giant, BattleSide::Enemy), target(giant, BattleSide::Player);
  attacker->SetVehicle(&radiant, "", 2);
  const auto hit = [&](DamageInfo info) {
    info.baseDamage = 1;
    info.sourceRuntime = attacker.model;
    target->TakeDamage(info);
    return Count(target, Radiation);
  };
  const DamageInfo cast{.sourceId = "bolt", .skillId = "skill", .skillCastId = 7},
      shot{.cataclysmEventId = 7}, bite{.sourceId = "bite"};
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
  Clock::Advance(0.1f);
  Clock::EndFrame();
  EXPECT_EQ(hit(bite), 12);  // the next frame
  target->UpdateTemporaryModifiers(3.9f);
  EXPECT_EQ(hit(cast), 12);
  target->UpdateTemporaryModifiers(0.2f);
  EXPECT_EQ(Count(target, Radiation), 0);  // all at once
  EXPECT_EQ(hit(cast), 0);
  target->UpdateTemporaryModifiers(6);
  EXPECT_EQ(hit(cast), 2);  // long forgotten
}

TEST(Stacks, OfBoneHardenTheirCarrier) {
  Fighter attacker(giant, BattleSide::Enemy), target(giant, BattleSide::Player);
  attacker->SetVehicle(&bony);
  const auto hit = [&] { target->TakeDamage({.baseDamage = 1, .sourceRuntime = attacker.model}); };
  hit();
  EXPECT_EQ(Count(attacker, Ossification), 1);
  EXPECT_EQ(Count(target, Ossification), 0);
  target->SetVehicle(&bony);
  hit();
  EXPECT_EQ(Count(attacker, Ossification), 2);
  EXPECT_EQ(Count(target, Ossification), 1);

  // A summon carries what its owner had when it came, unless it rides itself.
  Fighter summon(giant, BattleSide::Enemy);
  summon->BindSummonOwner(attacker.model);
  attacker->ClearVehicle();
  EXPECT_EQ(summon->EffectiveCataclysmType(), Ossification);
  summon->SetVehicle(&radiant);
  EXPECT_EQ(summon->EffectiveCataclysmType(), Radiation);
}

TEST(Stacks, OfRadiationBurnEverySecond) {
  Fighter who(giant, BattleSide::Player);
  Give(who, Radiation, 30);
  EXPECT_TRUE(who.radiant);
  who->UpdateTemporaryModifiers(0.9f);
  EXPECT_EQ(who->Stats().currentHealth, 1000);
  who->UpdateTemporaryModifiers(1.2f);  // two at once
  EXPECT_FLOAT_EQ(who->Stats().currentHealth, 860);
  who->TakeDamage(5000);
  EXPECT_FALSE(who.radiant);
}

TEST(Stacks, OfPyroErosionExplodeAndHamperHealing) {
  Fighter who(giant, BattleSide::Player);
  Give(who, PyroErosion, 40);
  EXPECT_FLOAT_EQ(who->Stats().currentHealth, 700);
  EXPECT_EQ(Count(who, PyroErosion), 10);
  Give(who, PyroErosion, 20);
  EXPECT_EQ(Count(who, PyroErosion), 30);  // not again so soon
  const HealingResult healing = who->Heal({.baseHealing = 100});
  EXPECT_FLOAT_EQ(healing.modifiedHealing, 40);
  EXPECT_FLOAT_EQ(who->Stats().currentHealth, 740);
  who->UpdateTemporaryModifiers(4);
  Give(who, PyroErosion, 1);
  EXPECT_EQ(who.shown, (Shown{"explosion", "explosion"}));
}

TEST(Stacks, OfFrostbiteFreeze) {
  Fighter who(giant, BattleSide::Player);
  Give(who, Frostbite, 29);
  EXPECT_FLOAT_EQ(who->GetEffectiveActionInterval(0), 1 / (1 - 0.68f));
  EXPECT_EQ(who.shown, Shown{});
  Give(who, Frostbite, 1);
  EXPECT_FLOAT_EQ(who->Stats().currentHealth, 700);
  EXPECT_TRUE(who->IsStunned());
  EXPECT_EQ(Count(who, Frostbite), 0);
  Give(who, Frostbite, 30);
  for (float frame : {1.9f, 0.1f, 4.8f}) who->UpdateTemporaryModifiers(frame);
  EXPECT_EQ(who.shown, Shown{"freeze"});
  EXPECT_FALSE(who->IsStunned());
  who->UpdateTemporaryModifiers(0.2f);  // 5 s after it thawed
  EXPECT_EQ(who.shown, (Shown{"freeze", "freeze"}));
}

TEST(Stacks, OfBoneTurnIntoArmor) {
  Fighter who(giant, BattleSide::Player);
  Give(who, Ossification, 40);
  EXPECT_EQ(who.shown, Shown{"armor"});
  const DamageResult repelled = who->TakeDamage({.baseDamage = 100, .sourceId = "bite"});
  EXPECT_EQ(repelled.incomingDamage, 100);
  EXPECT_EQ(repelled.finalDamage, 0);
  who->UpdateTemporaryModifiers(2.1f);
  EXPECT_EQ(Count(who, Ossification), 10);
  EXPECT_FLOAT_EQ(who->TakeDamage({.baseDamage = 100}).incomingDamage, 85);
  Give(who, Ossification, 25);
  who->UpdateTemporaryModifiers(3.8f);
  EXPECT_EQ(who.shown, Shown{"armor"});
  who->UpdateTemporaryModifiers(0.2f);
  EXPECT_EQ(who.shown, (Shown{"armor", "armor"}));
}

}  // namespace
