// The heroes of the content in the game's own scene, where all units act freely.
#include <set>

#include "battle/battle_manager.h"
#include "characters/enemy_database.h"
#include "driver/battle_steps.h"
#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "skills/modules/hero/guardian_protection.h"
#include "skills/unit_choice.h"
#include "support/game_test.h"

namespace {

// Sets up a real battle for each test and waits on conditions frame by frame, since units choose
// their own moment to act.
struct HeroesInScene : GameTest {
  // Nobody dies or runs out of mana.
  void Fight(const std::vector<std::string>& heroes, const std::vector<std::string>& enemies) {
    std::string reason;
    ASSERT_TRUE(BattleSteps::Squad(heroes, reason) && BattleSteps::Battle(enemies, reason)) << reason;
    ASSERT_TRUE(Until([] { return BattleManager::Require().IsBattleRunning(); }));
    for (const BattleUnitPtr& unit : Units()) {
      CharacterStats& stats = unit->character->Stats();
      stats.maxHealth.baseValue = stats.maxMana.baseValue = 100000;
      // Refill follows the new base values, so that current health and mana rise to them.
      stats.Refill();
    }
  }
  // Checks the condition before each frame and gives up with false once the limit has passed. The
  // limit is in real seconds, so a stalled game clock can't make it wait forever.
  bool Until(const std::function<bool()>& condition, float seconds = 30) {
    for (const double end = Clock::RealNow() + seconds; Clock::RealNow() < end; Frame())
      if (condition()) return true;
    return false;
  }
  static const BattleUnitList& Units() { return BattleManager::Require().units.all; }
  // With several units of the same id, as in a squad of two E212, the first is returned. An
  // unknown id throws and so ends the test.
  static BattleUnitPtr UnitWithId(const std::string& id) {
    for (const BattleUnitPtr& unit : Units())
      if (unit->character->CharacterId() == id) return unit;
    throw std::runtime_error("no unit " + id);
  }
  SceneObject* Effect(const std::string& name) const { return GetScene().Root().FindDescendant(name); }
};

TEST_F(HeroesInScene, TheGuardianTakesAShareAndItsTetherLastsAsLongAsTheProtection) {
  Fight({"P_008", "P_006"}, {"E212"});
  const BattleUnitPtr guardian = UnitWithId("P_008"), ally = UnitWithId("P_006");
  const auto isActive = [&] {
    return guardian->character->HasTimedState(GuardianProtectionSkillModuleSO::ActiveStateKey);
  };
  // Hits the ally for 100 true damage and returns what the guardian lost by it. Health is held by
  // reference, so the last line reads the value after the hit.
  const auto shareOfAHit = [&] {
    const float& health = guardian->character->Stats().currentHealth;
    const float before = health;
    // A high roll keeps the ally from dodging, which would leave nothing to share.
    const Random::Script noDodge({0.99f});
    ally->character->ReceiveDamage(
        {.baseDamage = 100, .type = DamageType::True, .sourceRuntime = UnitWithId("E212")->character});
    return before - health;
  };
  // The share of 35 needs the ally near as well as the protection active, and both units move
  // freely.
  ASSERT_TRUE(Until([&] { return isActive() && GridDistance(*guardian, *ally) <= 2; }));
  Hold(0.2f);
  EXPECT_TRUE(Effect("Tether_0"));
  EXPECT_NEAR(shareOfAHit(), 35, 0.5f);

  ASSERT_TRUE(Until([&] { return !isActive(); }));
  Hold(0.3f);
  EXPECT_FALSE(Effect("GuardianProtectionVfx_P_008"));
  EXPECT_NEAR(shareOfAHit(), 15, 0.5f);

  // Waits for another protection, so that ending the battle has a live effect to remove.
  ASSERT_TRUE(Until(isActive));
  BattleManager::Require().DebugForceEndBattle(BattleOutcome::PlayerWin);
  Frame();
  EXPECT_FALSE(Effect("GuardianProtectionVfx_P_008"));
}

// After each of three casts exactly one summon may be present.
TEST_F(HeroesInScene, OneDroneJoinsHoweverOftenTheEngineerCastsAndNoneIsAnEnemy) {
  Fight({"P_002", "P_006"}, {"E212"});
  std::string reason;
  for (int cast = 0; cast < 3; ++cast) {
    ASSERT_TRUE(BattleSteps::WaitForCast(driver, "P_002", reason)) << reason;
    Hold(1);
    EXPECT_EQ(std::ranges::count_if(Units(), [](const BattleUnitPtr& unit) { return unit->isSummon; }), 1);
    CharacterStats& drone = UnitWithId("S_001")->character->Stats();
    // The drone is made nearly unkillable so that the next cast meets it alive; a replacement for
    // a dead one would prove nothing about the limit.
    drone.currentHealth = drone.maxHealth.baseValue = 100000;
  }
  // The drone must not turn up among 500 randomly drawn enemies.
  for (const CharacterPtr& enemy : EnemyDatabase::Require().CreateRandomRuntimes(500, true, 1))
    EXPECT_NE(enemy->CharacterId(), "S_001");
}

TEST_F(HeroesInScene, EveryEnemyAttacksTheFortifiedHero) {
  Fight({"P_005", "P_008", "P_006"}, {"E212", "E212", "E215"});
  const CharacterPtr heavy = UnitWithId("P_006")->character;
  ASSERT_TRUE(Until([&] { return heavy->HasTimedState(TimedState::Taunt); }));
  Hold(1);  // attacks that began earlier land
  std::set<std::string> struck;
  // Declared after the set that the listeners write to, so the subscriptions are released before
  // it.
  std::vector<Subscription> listeners;
  for (const BattleUnitPtr& hero : AlliesOf(*UnitWithId("P_006")))
    listeners.push_back(hero->character->DamageResolved.Subscribe(
        [&](CharacterRuntime& target, const DamageInfo& info, const DamageResult&) {
          // The guardian P_008 can take a share of damage aimed at others, which doesn't mean that
          // an enemy attacked it.
          if (!info.isSharedDamage) struck.insert(target.CharacterId());
        }));
  ASSERT_TRUE(Until([&] { return !heavy->HasTimedState(TimedState::Taunt); }));
  // Comparing the whole set also fails when nobody was struck during the taunt.
  EXPECT_EQ(struck, std::set<std::string>{"P_006"});
}

}  // namespace
