/*
 * Follows a character through a battle session: what the session adds must be gone when it ends,
 * and timers must treat the living and the dead differently. UpdateTemporaryModifiers moves time
 * forward by the given seconds. A Fighter gives access to its character through -> and has fields
 * of its own that record what was shown or reported.
 */
#include <gtest/gtest.h>

#include "characters/fighter.h"

namespace {

const CharacterStatTemplateSO SessionTemplate = PlainPerson("P");

// Adds half of the maximum health: 100 becomes 150. Zero seconds makes the modifier permanent, so
// just the cleanup policy can end it.
StatModifier MoreHealth(StatModCleanupPolicy policy, float seconds) {
  return {.value = 0.5f,
          .type = StatModType::Percent,
          .duration = seconds > 0 ? StatModDuration::Temporary : StatModDuration::Permanent,
          .sourceType = StatModSourceType::Buff,
          .remainingDuration = seconds,
          .cleanupPolicy = policy};
}

TEST(BattleSession, EndClearsAllBattleState) {
  Fighter unit(SessionTemplate, BattleSide::Player);
  unit->BeginBattleSession();
  unit->Stats().maxHealth.AddModifier(MoreHealth(StatModCleanupPolicy::BattleEnd, 0));
  // Fills health to 150, so the end of the session must also bring it down to 100.
  unit->Stats().Refill();
  unit->AddTimedState(TimedState::Taunt, TimedState::WholeBattle);
  unit->BlockSkillCast(7);
  // The stacks would last 60 seconds and no time passes, so their removal is the session's doing.
  unit->ApplyCataclysmStacks(CataclysmType::Weathering, 30, 60, 1, "test", nullptr);
  EXPECT_TRUE(unit.weathered);

  unit->EndBattleSession();
  EXPECT_EQ(unit->Stats().currentHealth, 100);
  EXPECT_FALSE(unit->IsTaunting());
  EXPECT_FALSE(unit->IsSkillCastBlocked(7));
  EXPECT_TRUE(unit->CataclysmStacks().empty());
  EXPECT_FALSE(unit.weathered);
}

// Heals its carrier on every battle tick.
struct Hardy : CharacterTraitDefinitionSO {
  void OnBattleTick(CharacterRuntime& unit, float) const override { unit.Heal(10.f); }
};

TEST(BattleSession, HealsCountInTheFrameInWhichABuffEnds) {
  const Hardy hardy;
  CharacterStatTemplateSO troll = SessionTemplate;
  // The template stores a pointer, so hardy has to outlive the unit. Working on a copy keeps the
  // trait out of SessionTemplate.
  troll.characterTraits = {&hardy};
  const CharacterPtr unit = CharacterRuntime::Create(&troll);
  unit->BeginBattleSession();
  unit->Stats().maxHealth.AddModifier(MoreHealth(StatModCleanupPolicy::BattleEnd, 1));
  unit->Stats().currentHealth = 75;
  // Health keeps its share when the maximum drops: 75 of 150 becomes 50 of 100, and the heal then
  // adds its full 10. Healing before the rescaling would give 85 / 150 × 100, about 56.7.
  unit->UpdateTemporaryModifiers(1);
  EXPECT_FLOAT_EQ(unit->Stats().currentHealth, 60);  // half of 100, and 10

  unit->TakeDamage(1000);
  unit->AddTimedState(TimedState::PendingRevive, 1);
  unit->UpdateTemporaryModifiers(5);  // dead characters don't tick
  EXPECT_TRUE(unit->IsPendingRevive());
}

TEST(BattleSession, StunsDelayTheLivingAndDontAddUp) {
  Fighter unit(SessionTemplate, BattleSide::Player);
  unit->ApplyStun(3, "眩晕");
  // A shorter stun neither extends nor shortens the running one, and it adds no delay and no
  // second text.
  unit->ApplyStun(2, "");
  EXPECT_FLOAT_EQ(unit->GetTimedStateRemaining(TimedState::Stunned), 3);
  EXPECT_EQ(unit.actionDelay, 3);
  EXPECT_EQ(unit.shown, Shown{"眩晕"});
  unit->RemoveTimedState(TimedState::Stunned);
  unit->TakeDamage(1000);
  unit->ApplyStun(3, "眩晕");
  EXPECT_FALSE(unit->IsStunned());
}

}  // namespace
