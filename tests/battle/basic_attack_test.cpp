/*
 * Checks how a basic attack is planned and what it does in battle. The planning test asks
 * BuildBasicAttackContext directly; the others start a battle in the arena, step the scene and
 * read the hits that the dummies record. A test shapes the attack through Request, a trait that
 * the gunners carry: its function runs before the attack, and its counter goes up after it.
 */
#include "battle/units/basic_attack.h"

#include <gtest/gtest.h>

#include "battle/arena.h"
#include "items/carried_items.h"

namespace {

// Offers itself as the carried items when it is constructed, so a test has only to keep one alive.
// It holds a number of equal potions worth 20 mana each and ignores the list of allowed ones.
struct BagOfPotions : ICarriedItems {
  explicit BagOfPotions(int potions = 1) : potions(potions) { Provide(); }
  bool HasAllowedManaConsumableInBag(const std::vector<std::string>&, const CharacterPtr&) const override {
    return potions > 0;
  }
  bool TryConsumeBestAllowedManaConsumableInBag(const std::vector<std::string>&,
                                                const CharacterPtr& target) override {
    if (potions <= 0) return false;
    --potions;
    target->Stats().RestoreMana(20);
    return true;
  }
  BagValueSummary BuildBagValueSummary() const override { return {}; }
  void ClearBagInventory() override {}
  int potions;
};

// Asks for follow-ups, as weapons with a trait of their own do.
struct Request : CharacterTraitDefinitionSO {
  void OnBeforeBasicAttack(CharacterRuntime&, BasicAttackTraitContext& context) const override {
    if (ask) ask(context);
  }
  void OnAfterBasicAttack(CharacterRuntime&, BasicAttackTraitContext&, const DamageResult&) const override {
    ++attacks;
  }
  std::function<void(BasicAttackTraitContext&)> ask;
  // Mutable because the trait's hooks are const.
  mutable int attacks = 0;
};

struct BasicAttackTest : testing::Test {
  // Shoots three cells far for 5 mana, and stays where it is.
  CharacterPtr Gunner(const std::string& id = "Gunner") {
    return arena.Hero(id, [&](auto& who) {
      who.baseAttackRange = 3;
      who.baseMoveRange = 0;
      who.baseAttackInterval = 2;
      who.defaultWeapon = &rifle;
      // All gunners share the fixture's one trait, so a change to its function applies to each of
      // them.
      who.characterTraits = {&request};
    });
  }
  // Takes a lot and does nothing.
  CharacterPtr Dummy(const std::string& id) {
    CharacterPtr dummy = arena.Hero(id, [](auto& who) {
      who.baseMaxHealth = 1000;
      who.baseMoveRange = 0;
      who.baseAttack = 0;
    });
    // Records each hit as target, source and rounded damage, such as "A BasicAttack_Ranged 10".
    // The handler keeps a pointer to the fixture, which owns the arena and so outlives the fight.
    dummy->DamageResolved.Always([this, id](auto&&, const DamageInfo& info, const DamageResult& result) {
      hits.push_back(fmt::format("{} {} {:.0f}", id, info.sourceId.Text(), result.finalDamage));
      // A set, so a single entry after several hits means that they share one event id.
      events.insert(info.cataclysmEventId);
    });
    return dummy;
  }
  using Hits = std::vector<std::string>;

  const Log::Capture quiet;
  EquipmentData rifle = [] {
    EquipmentData weapon = PlainPiece("Rifle", ItemSubType::Weapon, {});
    weapon.manaCostPerShot = 5;
    return weapon;
  }();
  Request request;
  Hits hits;
  std::set<int> events;
  // Declared last and so destroyed first: the templates in it point to the rifle and the request
  // above.
  Arena arena;
};

TEST_F(BasicAttackTest, ManaDecidesBetweenShotReloadAndStrike) {
  constexpr auto Mine = BattleSide::Player, Theirs = BattleSide::Enemy;
  // A shot costs 5 mana, so 5 is enough and 4 is not. With 4, a potion helps if the weapon is worn
  // and the unit is the player's; otherwise the unit has to step up and strike at range 1.
  const struct {
    const char* about;
    int range;
    float mana;
    bool worn;  // else the template's own weapon
    int potions;
    BattleSide side;
    int requiredRange;
    bool ranged, reload, fallback;
  } cases[] = {
      {"enough", 3, 5, false, 0, Mine, 3, true, false, false},
      {"dry", 3, 4, true, 0, Mine, 1, false, false, true},
      {"dry with a potion", 3, 4, true, 1, Mine, 3, true, true, false},
      {"dry with a weapon that can't be reloaded", 3, 4, false, 1, Mine, 1, false, false, true},
      {"the player's potion is not for enemies", 3, 4, true, 1, Theirs, 1, false, false, true},
      {"a short weapon needs none", 1, 0, true, 0, Mine, 1, false, false, false},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.about);
    const BagOfPotions bag(c.potions);
    CharacterStatTemplateSO who = PlainPerson("A");
    who.baseAttackRange = c.range;
    if (!c.worn) who.defaultWeapon = &rifle;
    // The unit's character points to the template, so the template has to outlive it within the
    // loop.
    const BattleUnitPtr unit = PlainUnit(who, c.side);
    if (c.worn) unit->character->AddEquipment(Owned(rifle));
    unit->character->Stats().currentMana = c.mana;
    const BasicAttackContext plan = BasicAttack::BuildBasicAttackContext(*unit, arena.battle.settings);
    EXPECT_EQ(plan.requiredRange, c.requiredRange);
    EXPECT_EQ(plan.useRangedShot, c.ranged);
    EXPECT_EQ(plan.tryReloadBeforeShot, c.reload);
    EXPECT_EQ(plan.isOutOfEnergyMeleeFallback, c.fallback);
    EXPECT_EQ(plan.usesDefaultWeapon, !c.worn);
  }
  CharacterStatTemplateSO unarmed = PlainPerson("B");
  unarmed.baseAttackRange = 5;
  // Without a weapon the template's range of 5 doesn't count, and the unit has to be adjacent.
  EXPECT_EQ(BasicAttack::BuildBasicAttackContext(*PlainUnit(unarmed, Mine), {}).requiredRange, 1);
}

TEST_F(BasicAttackTest, AGunnerWithoutManaReloadsAndShoots) {
  BagOfPotions bag;
  const CharacterPtr gunner = Gunner();
  // Worn as equipment, because the template's own weapon can't be reloaded.
  gunner->AddEquipment(Owned(rifle));
  gunner->Stats().currentMana = 3;
  ASSERT_TRUE(arena.Start({gunner}, {Dummy("A")}, {{2, 2}}, {{5, 2}}));
  // The reload delays the shot: there is no hit within 1.4 s, but one by 2 s.
  arena.scene.Run(1.4f);
  EXPECT_TRUE(hits.empty());
  arena.scene.Run(0.6f);
  EXPECT_EQ(hits, Hits{"A BasicAttack_Ranged 10"});
  EXPECT_EQ(bag.potions, 0);
  // 3 mana, 20 from the potion, less 5 for the shot.
  EXPECT_FLOAT_EQ(gunner->Stats().currentMana, 18);
}

TEST_F(BasicAttackTest, FollowUpsBelongToOneAttack) {
  // With 50 mana the gunner shoots, with 0 he strikes. The base damage is 10; a chained shot does
  // half of it and the strike without mana 6.
  const struct {
    const char* about;
    float mana;
    std::function<void(BasicAttackTraitContext&)> ask;
    Hits hits;
  } cases[] = {
      {"a second shot and one at the nearest other",
       50,
       [](auto& context) { context.requestRepeatShot = context.requestChainShot = true; },
       {"A BasicAttack_Ranged 10", "A BasicAttack_Ranged_DoubleShot 10", "B BasicAttack_Ranged_ChainShot 5"}},
      {"shots at those who were named",
       50,
       [this](auto& context) {
         context.requestChainShot = true;
         context.AddChainShotTargetOverride(arena.Unit(BattleSide::Enemy, 0));  // has its hit already
         // This is C. B stands nearer but isn't hit, because named targets replace the search for
         // the nearest other.
         context.AddChainShotTargetOverride(arena.Unit(BattleSide::Enemy, 2));
       },
       {"A BasicAttack_Ranged 10", "C BasicAttack_Ranged_ChainShot 5"}},
      {"a strike has no chain",
       0,
       [](auto& context) { context.requestRepeatShot = context.requestChainShot = true; },
       {"A BasicAttack_MeleeFallback 6", "A BasicAttack_Melee_DoubleShot 6"}},
      {"a fixed amount is only for the first hit",
       50,
       [](auto& context) {
         context.hasBaseDamageOverride = context.requestRepeatShot = true;
         // The multiplier of 2 doesn't apply to the fixed 120, and the second shot is back at the
         // plain 10.
         context.baseDamageOverride = 120;
         context.damageMultiplier = 2;
       },
       {"A BasicAttack_Ranged 120", "A BasicAttack_Ranged_DoubleShot 10"}},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.about);
    hits.clear();
    events.clear();
    request.ask = c.ask;
    const CharacterPtr gunner = Gunner();
    gunner->Stats().currentMana = c.mana;
    ASSERT_TRUE(
        arena.Start({gunner}, {Dummy("A"), Dummy("B"), Dummy("C")}, {{2, 2}}, {{3, 2}, {4, 2}, {5, 4}}));
    // Shorter than the gunner's attack interval of 2 s, so the hits come from a single attack.
    arena.scene.Run(1.5f);
    EXPECT_EQ(hits, c.hits);
    EXPECT_EQ(events.size(), 1u);
    // Ends the fight before the next case starts its own in the same arena.
    arena.battle.StopBattle();
  }
}

TEST_F(BasicAttackTest, KnockbackMovesTheTargetAndKeepsItBusy) {
  request.ask = [](auto& context) { context.requestKnockback = true; };
  ASSERT_TRUE(arena.Start({Gunner()}, {Dummy("A")}, {{2, 2}}, {{3, 2}}));
  const BattleUnitPtr target = arena.Unit(BattleSide::Enemy);
  while (hits.empty()) arena.scene.Step();
  // Pushed one cell straight away from the gunner at 2, 2. The cell is checked right after the
  // hit, while the body gets another second to arrive there.
  EXPECT_EQ(target->GridPosition(), (Vec2Int{4, 2}));
  EXPECT_NEAR(target->nextActionReadyTime, Clock::Now() + 0.5, 0.02);
  arena.scene.Run(1);
  EXPECT_EQ(target->body->Object().WorldPosition(), arena.battle.GetWorldPositionForGridPosition({4, 2}));
}

TEST_F(BasicAttackTest, AShotAtADeadUnitIsLost) {
  const CharacterPtr gunner = Gunner(), victim = Dummy("A");
  ASSERT_TRUE(arena.Start({gunner}, {victim, Dummy("B")}, {{2, 2}}, {{5, 2}, {5, 4}}));
  while (gunner->Stats().currentMana == 50) arena.scene.Step();
  // The loop above ends when the mana drops, so the shot is paid for but hasn't landed when its
  // target dies.
  victim->ReceiveDamage({.baseDamage = 1e6f, .type = DamageType::True});
  // Too short for a second attack, which could hit B and raise the count.
  arena.scene.Run(1);
  EXPECT_EQ(request.attacks, 0);
  // The 5 mana are not given back.
  EXPECT_FLOAT_EQ(gunner->Stats().currentMana, 45);
}

TEST_F(BasicAttackTest, SummonsWeakenTheirTargetAndFeedTheirOwner) {
  const CharacterPtr drone = Gunner("Drone"), owner = Dummy("Owner"), target = Dummy("A");
  owner->Stats().currentMana = 0;
  drone->BindSummonOwner(owner);
  // Each hit changes the target's dodge by -0.2 for 30 s and gives the owner 3 mana.
  drone->ConfigureSummonOnHitEffects(-0.2f, 30, 3);
  ASSERT_TRUE(arena.Start({drone, owner}, {target}, {{2, 2}, {0, 0}}, {{3, 2}}));
  while (hits.size() < 2) arena.scene.Step();
  // After two hits there is still one modifier. The second hit renews it, as more than 29 s remain
  // although the attacks are 2 s apart.
  ASSERT_EQ(target->Stats().dodgeRate.StatModifiers().size(), 1u);
  EXPECT_GT(target->Stats().dodgeRate.StatModifiers()[0].remainingDuration, 29);
  EXPECT_FLOAT_EQ(owner->Stats().currentMana, 6);
}

}  // namespace
