#include <gtest/gtest.h>

#include "characters/fighter.h"

namespace {

const CharacterStatTemplateSO person = PlainPerson("P");

StatModifier MoreHealth(StatModCleanupPolicy policy, float seconds) {
  return {.value = 0.5f,
          .type = StatModType::Percent,
          .duration = seconds > 0 ? StatModDuration::Temporary : StatModDuration::Permanent,
          .sourceType = StatModSourceType::Buff,
          .remainingDuration = seconds,
          .cleanupPolicy = policy};
}

TEST(BattleSession, LeavesNothingBehind) {
  Fighter who(person, BattleSide::Player);
  who->BeginBattleSession();
  who->Stats().maxHealth.AddModifier(MoreHealth(StatModCleanupPolicy::BattleEnd, 0));
  who->Stats().Refill();
  who->AddTimedState(TimedState::Taunt, TimedState::WholeBattle);
  who->BlockSkillCast(7);
  who->ApplyCataclysmStacks(CataclysmType::Weathering, 30, 60, 1, "test", nullptr);
  EXPECT_TRUE(who.weathered);

  who->EndBattleSession();
  EXPECT_EQ(who->Stats().currentHealth, 100);
  EXPECT_FALSE(who->IsTaunting());
  EXPECT_FALSE(who->IsSkillCastBlocked(7));
  EXPECT_TRUE(who->CataclysmStacks().empty());
  EXPECT_FALSE(who.weathered);
}

// Heals itself with every frame of a battle.
struct Hardy : CharacterTraitDefinitionSO {
  void OnBattleTick(CharacterRuntime& who, float) const override { who.Heal(10.f); }
};

TEST(BattleSession, HealsCountInTheFrameInWhichABuffEnds) {
  const Hardy hardy;
  CharacterStatTemplateSO troll = person;
  troll.characterTraits = {&hardy};
  const CharacterPtr who = CharacterRuntime::Create(&troll);
  who->BeginBattleSession();
  who->Stats().maxHealth.AddModifier(MoreHealth(StatModCleanupPolicy::BattleEnd, 1));
  who->Stats().currentHealth = 75;
  who->UpdateTemporaryModifiers(1);
  EXPECT_FLOAT_EQ(who->Stats().currentHealth, 60);  // half of 100, and 10

  who->TakeDamage(1000);
  who->AddTimedState(TimedState::PendingRevive, 1);
  who->UpdateTemporaryModifiers(5);  // time stands still for the dead
  EXPECT_TRUE(who->IsPendingRevive());
}

TEST(BattleSession, StunsDelayTheLivingAndDontAddUp) {
  Fighter who(person, BattleSide::Player);
  who->ApplyStun(3, "眩晕");
  who->ApplyStun(2, "");
  EXPECT_FLOAT_EQ(who->GetTimedStateRemaining(TimedState::Stunned), 3);
  EXPECT_EQ(who.actionDelay, 3);
  EXPECT_EQ(who.shown, Shown{"眩晕"});
  who->RemoveTimedState(TimedState::Stunned);
  who->TakeDamage(1000);
  who->ApplyStun(3, "眩晕");
  EXPECT_FALSE(who->IsStunned());
}

}  // namespace
