/*
 * Puts equipment, charms, reagents and vehicles on and off one hero and checks the resulting
 * stats. The fixture supplies one simple item for each case and a person with 100 health and 10
 * attack, so every expected number can be added up by hand. Items act on the hero through stat
 * modifiers, which must disappear with the item and be rebuilt after a level reset. Refused
 * changes are recognised by the exact message in the shared reason string.
 */
#include <gtest/gtest.h>

#include "characters/people.h"

namespace {

const auto Percent = StatModType::Percent;

// One item of every wearable kind, each with a health bonus.
class Gear : public testing::Test {
 protected:
  Gear() {
    // The tier's bonus needs both charms: the circle alone adds 10 health, while the star then
    // adds its own 8 plus these 30.
    badges.tiers.resize(1);
    badges.tiers[0].statBonuses = {{StatType::MaxHealth, 30}};
    badges.tiers[0].finalDamageReduction = 0.1f;
    vehicle.baseStatBonuses = {{StatType::MaxHealth, 50}};
  }

  // The hero is built from the fixture's person, so a test has to change the person before calling
  // this.
  CharacterPtr HeroOfLevel(int level) {
    auto hero = CharacterRuntime::Create(&person);
    hero->ResetToLevel(level);
    return hero;
  }

  CharacterStatTemplateSO person = PlainPerson("P_001");
  EquipmentData club = PlainPiece("Club", ItemSubType::Weapon, {{StatType::Attack, 3}});
  EquipmentData rifle = PlainPiece("Rifle", ItemSubType::Weapon, {{StatType::Attack, 20}});
  EquipmentData helmet = PlainPiece("Helmet", ItemSubType::Helmet, {{StatType::MaxHealth, 0.2f, Percent}});
  EquipmentData bucket = PlainPiece("Bucket", ItemSubType::Helmet, {{StatType::MaxHealth, 10}});
  CharacterCharmSetSO badges;
  CharacterCharmData circle = PlainCharm(CharacterCharmSlot::Circle, {{StatType::MaxHealth, 10}}, &badges);
  CharacterCharmData star = PlainCharm(CharacterCharmSlot::Star, {{StatType::MaxHealth, 8}}, &badges);
  ReagentItemData tonic = PlainReagent("Tonic", {StatType::MaxHealth, 0.1f, Percent});
  ReagentItemData coffee = PlainReagent("Coffee", {StatType::Attack, 7});
  VehicleDefinitionSO vehicle;
  KnownItems catalogue{{&tonic, &coffee}};
  std::string reason;
};

TEST_F(Gear, EveryChangeKeepsTheHealthRatio) {
  auto hero = HeroOfLevel(20);
  hero->Stats().currentHealth = 50;
  hero->Stats().currentMana = 30;
  ItemPtr removed;
  // The steps build on each other, so their order matters. Percentages count from the base of 100
  // and not from the running total: the tonic adds 10 to 168. The bucket takes the helmet's place,
  // hence 228 - 20 + 10 = 218, and is later removed by naming a different helmet, because only the
  // kind of item has to match.
  struct {
    const char* what;
    std::function<void()> change;
    float maxHealth;
  } steps[] = {
      {"helmet", [&] { hero->AddEquipment(Owned(helmet)); }, 120},
      {"charm", [&] { EXPECT_TRUE(hero->TryEquipCharm(Owned(circle, 1), reason)); }, 130},
      {"charm set", [&] { EXPECT_TRUE(hero->TryEquipCharm(Owned(star, 1), reason)); }, 168},
      {"reagent", [&] { EXPECT_TRUE(hero->TryApplyReagent(&tonic, reason)); }, 178},
      {"vehicle", [&] { hero->SetVehicle(&vehicle); }, 228},
      {"another helmet", [&] { hero->AddEquipment(Owned(bucket)); }, 218},
      {"no helmet", [&] { hero->RemoveEquipmentWithSameType(*Owned(helmet)); }, 208},
      {"no reagent", [&] { EXPECT_TRUE(hero->TryRemoveAppliedReagentAt(0, reason)); }, 198},
      {"half a set", [&] { EXPECT_TRUE(hero->TryRemoveCharm(CharacterCharmSlot::Star, removed)); }, 160},
      {"on foot", [&] { hero->ClearVehicle(); }, 110},
      {"no charm", [&] { EXPECT_TRUE(hero->TryRemoveCharm(CharacterCharmSlot::Circle, removed)); }, 100},
  };
  for (const auto& step : steps) {
    step.change();
    EXPECT_EQ(hero->Stats().maxHealth.GetValue(), step.maxHealth) << step.what;
    // The hero starts at 50 of 100 health, so half of each new maximum is expected. Mana has no
    // changed maximum and stays put.
    EXPECT_FLOAT_EQ(hero->Stats().currentHealth, step.maxHealth / 2) << step.what;
    EXPECT_EQ(hero->Stats().currentMana, 30) << step.what;
  }

  hero->TakeDamage(1000);
  hero->AddEquipment(Owned(helmet));
  // A dead hero has a ratio of 0, and a larger maximum must not bring it back to life.
  EXPECT_EQ(hero->Stats().currentHealth, 0);
}

TEST_F(Gear, EquippedWeaponReplacesTheDefaultWeapon) {
  person.defaultWeapon = &club;
  auto hero = HeroOfLevel(1);
  // The base attack of 10 plus 3 from the club. The rifle then gives 10 + 20 = 30 and not 33,
  // because the default weapon stops counting while another is worn.
  EXPECT_EQ(hero->Stats().attack.GetValue(), 13);
  hero->Stats().currentHealth = 40;
  hero->AddEquipment(Owned(rifle));
  EXPECT_EQ(hero->Stats().attack.GetValue(), 30);
  hero->ResetToLevel(2);
  EXPECT_EQ(hero->Stats().attack.GetValue(), 30);
  hero->Stats().currentHealth = 40;
  hero->RemoveEquipmentWithSameType(*hero->Equipments()[0]);
  // Taking the rifle off brings the club back without any further call.
  EXPECT_EQ(hero->Stats().attack.GetValue(), 13);
  EXPECT_EQ(hero->Stats().currentHealth, 40);
}

TEST_F(Gear, RefreshAppliesChangedAffixes) {
  helmet.rarity = Rarity::Rare;  // common pieces hold no affix
  helmet.rarity = Rarity::Rare;  // rare pieces hold affixes
  auto hero = HeroOfLevel(1);
  auto worn = Owned(helmet);
  // A piece that is not worn cannot be refreshed.
  EXPECT_FALSE(hero->RefreshEquippedRuntime(worn));
  hero->AddEquipment(worn);
  worn->ApplyCopiedAffixes({{.targetStat = StatType::Attack, .value = 5}}, {}, true);
  // Changing the worn piece does not reach the hero's stats by itself; the refresh below does
  // that. It must also take the old modifiers away first, or the helmet's 20 health would count
  // twice.
  EXPECT_EQ(hero->Stats().attack.GetValue(), 10);
  EXPECT_TRUE(hero->RefreshEquippedRuntime(worn));
  EXPECT_EQ(hero->Stats().attack.GetValue(), 15);
  EXPECT_EQ(hero->Stats().maxHealth.GetValue(), 120);
}

TEST_F(Gear, AllowsOneCharmPerShape) {
  auto hero = HeroOfLevel(1);
  // A stack of two is refused just like an item that is not a charm, with the same message.
  EXPECT_FALSE(hero->TryEquipCharm(Owned(circle, 2), reason));
  EXPECT_EQ(reason, "徽章数据无效，或徽章不是单件物品。");
  EXPECT_FALSE(hero->TryEquipCharm(Owned(helmet), reason));
  EXPECT_EQ(reason, "徽章数据无效，或徽章不是单件物品。");
  EXPECT_TRUE(hero->TryEquipCharm(Owned(circle, 1), reason));
  EXPECT_FALSE(hero->TryEquipCharm(Owned(circle, 1), reason));
  EXPECT_EQ(reason, "该形状位置已有徽章，请先取下。");
  // One charm of the set is not enough for the tier's damage reduction.
  EXPECT_EQ(hero->gear.CharmSetDamageReduction(), 0);
  EXPECT_TRUE(hero->TryEquipCharm(Owned(star, 1), reason));
  EXPECT_FLOAT_EQ(hero->gear.CharmSetDamageReduction(), 0.1f);
}

TEST_F(Gear, ReagentsNeedASlotAndAnEffect) {
  // One slot opens every five levels, rounded down: level 9 still has one.
  for (auto [level, slots] : {std::pair{4, 0}, {5, 1}, {9, 1}, {10, 2}, {30, 6}})
    EXPECT_EQ(HeroOfLevel(level)->MaxReagentSlots(), slots) << level;

  ReagentItemData raw = tonic, water = tonic;
  raw.itemSubType = ItemSubType::ReagentMaterial;
  water.statBonus.value = 0;
  // Every row uses level 4, which has no slot, so the messages also reveal the order of the
  // checks: kind of item first, then effect, then level.
  struct {
    int level;
    const ReagentItemData* reagent;
    const char* reason;
  } refused[] = {{4, nullptr, "该物品不是成品试剂。"},
                 {4, &raw, "该物品不是成品试剂。"},
                 {4, &water, "该试剂未配置有效属性。"},
                 {4, &tonic, "角色达到5级后可使用第一个试剂。"}};
  for (const auto& c : refused) {
    EXPECT_FALSE(HeroOfLevel(c.level)->TryApplyReagent(c.reagent, reason));
    EXPECT_EQ(reason, c.reason);
  }
  auto hero = HeroOfLevel(5);
  EXPECT_TRUE(hero->TryApplyReagent(&tonic, reason));
  EXPECT_FALSE(hero->TryApplyReagent(&tonic, reason));
  EXPECT_EQ(reason, "该角色试剂槽已满。");
  // Level 5 has only slot 0, so index 1 is out of range.
  EXPECT_FALSE(hero->TryReplaceAppliedReagentAt(1, &coffee, reason));
  EXPECT_EQ(reason, "试剂槽位无效。");
  EXPECT_TRUE(hero->TryReplaceAppliedReagentAt(0, &coffee, reason));
  // The tonic's 10 health left together with it, and the coffee adds 7 attack.
  EXPECT_EQ(hero->Stats().maxHealth.GetValue(), 100);
  EXPECT_EQ(hero->Stats().attack.GetValue(), 17);
}

TEST_F(Gear, ReagentsShiftOnRemovalAndDropWithLostSlots) {
  auto hero = HeroOfLevel(15);
  for (const ReagentItemData* reagent : {&coffee, &tonic, &coffee})
    ASSERT_TRUE(hero->TryApplyReagent(reagent, reason));
  ASSERT_TRUE(hero->TryRemoveAppliedReagentAt(0, reason));
  ASSERT_EQ(hero->Stats().attack.StatModifiers().size(), 1u);
  // The source id contains the slot number. Removing slot 0 moved this coffee from slot 2 to 1, so
  // its modifier has to be made anew under the new number.
  EXPECT_EQ(hero->Stats().attack.StatModifiers()[0].sourceID, "Reagent:1:Coffee");
  EXPECT_EQ(hero->Stats().maxHealth.GetValue(), 110);

  // Level 9 leaves one slot, so the coffee in the second is dropped for good; returning to level
  // 15 does not restore it.
  hero->ResetToLevel(9);
  hero->ResetToLevel(15);
  EXPECT_EQ(hero->AppliedReagentItemIds(), std::vector<std::string>{"Tonic"});
  EXPECT_EQ(hero->Stats().attack.GetValue(), 10);

  // Unknown ids keep their slot; ids match ignoring case.
  hero->RestoreAppliedReagents({" ", "Gone", " coffee "});
  hero->ResetToLevel(15);
  // The blank entry is gone and the spaces are trimmed, but the saved spelling stays as it was.
  EXPECT_EQ(hero->AppliedReagentItemIds(), (std::vector<std::string>{"Gone", "coffee"}));
  EXPECT_EQ(hero->Stats().attack.GetValue(), 17);
}

TEST_F(Gear, ChangingOneReagentKeepsTheHealthThatAnotherGives) {
  auto hero = HeroOfLevel(10);
  for (const ReagentItemData* reagent : {&tonic, &coffee})
    ASSERT_TRUE(hero->TryApplyReagent(reagent, reason));
  ASSERT_TRUE(hero->TryReplaceAppliedReagentAt(1, &coffee, reason));
  // Here 110 is the full maximum. Were the tonic's bonus lost while the other slot changes, health
  // could drop to 100 on the way.
  EXPECT_EQ(hero->Stats().currentHealth, 110);
  ASSERT_TRUE(hero->TryRemoveAppliedReagentAt(1, reason));
  EXPECT_EQ(hero->Stats().currentHealth, 110);
  ASSERT_TRUE(hero->TryRemoveAppliedReagentAt(0, reason));
  EXPECT_EQ(hero->Stats().currentHealth, 100);
}

TEST_F(Gear, RebuildReappliesAllModifiers) {
  // Level 35 needs a phase that permits it.
  PhaseWithLevelCap phase(50);
  person.levelUpGrowths = {{.statType = StatType::MaxHealth, .value = 10}};
  auto hero = HeroOfLevel(20);
  hero->AddEquipment(Owned(helmet));
  ASSERT_TRUE(hero->TryEquipCharm(Owned(circle, 1), reason));
  ASSERT_TRUE(hero->TryApplyReagent(&tonic, reason));
  hero->SetVehicle(&vehicle);
  // All items went on at level 20, so their percentages have to be worked out again from the new
  // base.
  hero->ResetToLevel(35);
  // Growth: 452 up to level 30, then 4 × 22 × 1.15 and 24 × 1.15, with a remainder of 0.8.
  EXPECT_EQ(hero->Stats().maxHealth.baseValue, 680);
  // The helmet gives 0.2 × 680 = 136 and the tonic 0.1 × 680 = 68; the charm and the vehicle add
  // fixed amounts.
  EXPECT_EQ(hero->Stats().maxHealth.GetValue(), 680 + 136 + 10 + 68 + 50);
  EXPECT_EQ(hero->Stats().currentHealth, 680 + 136 + 10 + 50);  // reagents come after the last refill
}

}  // namespace
