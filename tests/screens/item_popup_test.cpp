/*
 * Checks the item popup inside the running game: where it is placed, what it says, and what its
 * sell, lock, use, upgrade and collect buttons do. The fixture sets up a one-hero squad and opens
 * the character sheet on the main bag. A test usually puts an item in the bag, taps its view to
 * open the popup, taps a button there and compares gold, counts and grids. The quick heal and mana
 * buttons and the consumable rules are checked on the same hero. Placement and some of the texts
 * are tested without the game, on plain values.
 */
#include <gtest/gtest.h>

#include "basics/resources.h"
#include "characters/player_manager.h"
#include "driver/battle_steps.h"
#include "economy/building_manager.h"
#include "economy/collection_buff_service.h"
#include "engine/core/app.h"
#include "inventory/consumable_use_service.h"
#include "inventory/inventory_manager.h"
#include "items/equipment/equipment_text.h"
#include "items/equipment/upgrade_stone.h"
#include "kit/ui_manager.h"
#include "screens/character/character_attribute_panel.h"
#include "screens/forge/equip_upgrade_panel.h"
#include "screens/inventory/inventory_panel.h"
#include "screens/item_popup/item_desc_panel.h"
#include "screens/item_popup/item_texts.h"
#include "support/game_test.h"

namespace {

// The real game with one hero of level 12, whose sheet shows the bag.
struct ItemPopup : GameTest {
  ItemPopup() {
    std::string reason;
    EXPECT_TRUE(BattleSteps::Squad({"P_005"}, reason));
    Gift("Level", 12);
    UIManager::Require().Open<CharacterAttributePanel>();
    Sheet().ShowMainBagSilently();
    Hold(0.5f);
  }

  static CharacterAttributePanel& Sheet() { return *FindPanel<CharacterAttributePanel>(); }
  static InventoryManager& Inventory() { return InventoryManager::Require(); }
  static const CharacterPtr& Hero() { return PlayerManager::Require().PlayerCharacterList().front(); }
  static int64_t Gold() { return ResourceService::Require().Get(ResourceType::Gold); }
  static ItemPtr Make(const std::string& id) {
    return Inventory().catalogue.CreateRuntimeFromDefinition(Inventory().FindItemById(id), false, false);
  }
  // The count is set before storing, so the stack enters the bag whole. A failed store is reported
  // but does not stop the test. The returned pointer lets a test watch the count and the grid
  // after the item has left the bag.
  static ItemPtr Carry(const std::string& id, int count = 1) {
    const ItemPtr item = Make(id);
    item->SetCount(count);
    EXPECT_TRUE(Inventory().TryStoreInBag(item)) << id;
    return item;
  }
  static void Wear(const std::string& id) {
    // The cast is unchecked, so the id must name a piece of equipment. The piece goes straight to
    // the hero, past the sheet, which therefore has to be told to refresh.
    Hero()->AddEquipment(std::static_pointer_cast<EquipItemRuntime>(Make(id)));
    Sheet().RefreshAfterEquipmentChanged();
  }
  void Describe(const std::string& id) {
    Tap("#Item_" + id);
    Hold(0.4f);
  }
  static bool IsOnScreen(ItemDescPanel& popup) {
    const Rect place = popup.Rectangle().ScreenRect();
    // Each edge may overshoot by less than one pixel: a left edge at -0.5 passes, one at -1 fails.
    return place.min.x > -1 && place.min.y > -1 && place.Max().x < float(App::ScreenSize().x + 1) &&
           place.Max().y < float(App::ScreenSize().y + 1);
  }
  // The weapon with the longest description, its affix slots filled with the longest traits of any stone.
  static EquipItemPtr CarryLongestWeapon() {
    std::vector<const CharacterTraitDefinitionSO*> traits;
    for (const ItemData* data : Definitions::All<ItemData>())
      if (const auto* stone = dynamic_cast<const UpgradeStoneData*>(data))
        traits.insert(traits.end(), stone->traitPool.begin(), stone->traitPool.end());
    // Longest formatted text first, so that taking traits from the front gives the worst case for
    // the layout.
    std::ranges::sort(traits, std::greater{}, [](const auto* trait) {
      return EquipmentTextFormatter::FormatTrait(trait, true).size();
    });
    EquipItemPtr longest;
    for (const ItemData* data : Definitions::All<ItemData>()) {
      if (!data->itemID.starts_with("Weap_")) continue;
      const auto piece = std::make_shared<EquipItemRuntime>(data);
      piece->RestoreForgedExtraAffixSlot(true);
      // Each slot gets a different trait, the longest first. at() throws if the stones offer fewer
      // traits than the weapon has slots.
      for (size_t i = 0; i < size_t(piece->MaxAffixCount()); ++i)
        piece->ApplyCopiedAffixes({}, {{traits.at(i), std::to_string(i)}}, false);
      if (!longest || ItemTexts::Description(*piece).size() > ItemTexts::Description(*longest).size())
        longest = piece;
    }
    EXPECT_TRUE(Inventory().TryStoreInBag(longest));
    return longest;
  }
};

TEST_F(ItemPopup, EveryItemIsDescribedWhollyOnTheScreen) {
  ItemDescPanel& popup = *FindPanel<ItemDescPanel>();
  for (const ItemData* data : Definitions::All<ItemData>()) {
    if (data->itemID.starts_with("DW_")) continue;  // default weapons are never owned
    SCOPED_TRACE(data->itemID);
    popup.ShowReadOnly(Inventory().catalogue.CreateRuntimeForDrop(data), RectOf(ObjectOf("#WeaponSlot")),
                       Sheet());
    Frame();
    EXPECT_TRUE(IsOnScreen(popup));
    EXPECT_NE(ItemTexts::Description(*popup.ShowingRuntime()), "");
    // Every label in the popup is checked, not just the description, so a long name or button text
    // that gets cut off fails too.
    for (const Label* label : popup.Object().FindAllInChildren<Label>())
      EXPECT_FALSE(label->Cut()) << label->Text();
  }
}

TEST_F(ItemPopup, TheLongestTextFitsWithoutScrolling) {
  Describe(CarryLongestWeapon()->Data()->itemID);
  ItemDescPanel& popup = *FindPanel<ItemDescPanel>();
  EXPECT_TRUE(IsOnScreen(popup));
  // The visible area must be at least as tall as the whole text, give or take a pixel; otherwise
  // the player would have to scroll.
  EXPECT_GE(RectOf(ObjectOf("#ItemDescPanel/DescriptionView")).Size().y,
            popup.Object().FindDescendant("Description")->Get<Label>().PreferredSize().y - 1);
}

TEST_F(ItemPopup, APopupOverItsOwnItemLetsADoubleTapThrough) {
  static EquipmentData wordy;  // outlives the game
  wordy = dynamic_cast<const EquipmentData&>(*Inventory().FindItemById("Weap_001"));
  // Sixty bonus lines make the popup tall enough to cover the item it describes, which the
  // assertion below confirms. The copy keeps its itemID, so the view is still found under
  // Weap_001.
  wordy.statBonuses.resize(60, {StatType::Attack, 1});
  const auto weapon = std::make_shared<EquipItemRuntime>(&wordy);
  ASSERT_TRUE(Inventory().TryStoreInBag(weapon));
  Frame();
  const Vec2 point = PointOf("#Item_Weap_001");
  driver.Tap(point);
  ItemDescPanel& popup = *FindPanel<ItemDescPanel>();
  EXPECT_TRUE(IsOnScreen(popup));
  ASSERT_TRUE(popup.Rectangle().ScreenRect().Contains(point));
  popup.Hide();
  // The first tap opens the popup over the finger, and the second must still reach the item
  // beneath. The weapon ends up equipped and no popup stays open.
  driver.DoubleTap(point);
  EXPECT_EQ(Hero()->Equipments(), std::vector{weapon});
  EXPECT_FALSE(ItemDescPanel::ActivePanel());
}

TEST(ItemPopupPlacement, TakesTheFittingSideWithMostSpaceAndStaysInside) {
  const auto place = [](Vec2 corner, Vec2 size) {
    return ItemDescPanel::PlaceNearItem({corner, {100, 100}}, size, {{0, 0}, {1000, 1000}});
  };
  // The result is the popup's centre, and the gap to the item is 12. Here x is 100 + 12 + 200 =
  // 312, and y is the item's own centre, 450 + 50.
  EXPECT_EQ(place({0, 450}, {400, 400}), (Vec2{312, 500})) << "right";
  EXPECT_EQ(place({450, 100}, {600, 400}), (Vec2{500, 412})) << "above";
  // The free space is 500 left, 400 right, 460 above and 440 below, too little for 600 by 800 on
  // any side. Left has the most: the centre would be 500 - 12 - 300 = 188, which is moved to 300
  // so that the left edge lies at 0.
  EXPECT_EQ(place({500, 440}, {600, 800}), (Vec2{300, 490})) << "nothing fits: left, pushed inside";
}

TEST(ItemPopupTexts, WeaponLineAndStoneRange) {
  EquipmentData weapon;
  weapon.itemSubType = ItemSubType::Weapon;
  weapon.manaCostPerShot = 2.5f;
  weapon.statBonuses = {{StatType::AttackRange, 2.5f}};
  // The same 2.5 reads as 2 for mana cost and 3 for range, so the two numbers are rounded
  // differently. The range belongs to this line, and the description does not repeat it.
  EXPECT_EQ(ItemTexts::WeaponLine(ItemRuntime(&weapon, 1)), "耗能2  距离3");
  EXPECT_EQ(ItemTexts::Description(ItemRuntime(&weapon, 1)), "");

  AffixPoolSO pool;
  pool.affixes = {
      {.minValue = 3, .maxValue = 8},
      {.targetStat = StatType::CriticalRate, .minValue = 5, .maxValue = 10, .scaleByStoneQuality = false}};
  UpgradeStoneData stone;
  stone.itemID = "st_002";
  stone.rarity = Rarity::Rare;
  stone.affixPool = &pool;
  stone.qualityScales = {{Rarity::Rare, 0.8f, 1.2f}};
  // The first affix shows 8 * 1.2 = 9.6, rounded to 10. The second is not scaled by quality, so
  // its maximum stays 10, shown as a percentage.
  EXPECT_EQ(ItemTexts::Description(ItemRuntime(&stone, 1)),
            "随机提升属性(最高值)\n攻击力(10)    暴击率(10%)");
  // Pool and rarity are unchanged, so the id alone decides that this stone gets no range text.
  stone.itemID = "St_005";
  EXPECT_EQ(ItemTexts::Description(ItemRuntime(&stone, 1)), "");
}

TEST_F(ItemPopup, HidesWhenItsViewIsCoveredOrRecycled) {
  const ItemPtr bandage = Carry("Cons_001");
  Describe("Cons_001");
  Item& view = *Sheet().FindBagItemViewByItemId("Cons_001");
  ASSERT_TRUE(ItemDescPanel::ActivePanel());
  view.SetCovered(true);
  EXPECT_FALSE(ItemDescPanel::ActivePanel());
  view.SetCovered(false);
  Describe("Cons_001");
  // Taking the single unit uses up the stack, but its view is let go when the sheet syncs. The
  // lookup below is made for that effect and its result is dropped.
  Inventory().TryConsumeRuntime(bandage, 1);
  Sheet().FindBagItemViewByItemId("Cons_001");  // syncs the views
  EXPECT_FALSE(ItemDescPanel::ActivePanel());
}

TEST_F(ItemPopup, ASalePaysOnceForAStackAndTakesAWornPieceOff) {
  const int64_t before = Gold();
  const ItemPtr bandages = Carry("Cons_001", 5);
  Describe("Cons_001");
  Tap("加锁");
  // Locking must disable the sale, and unlocking must bring it back without reopening the popup.
  EXPECT_FALSE(CanTap("#ItemDescPanel/SellButton"));
  Tap("解锁");
  Tap("#ItemDescPanel/SellButton");
  const int price = Inventory().FindItemById("Cons_001")->price;
  // The stack of five brings in the price of one unit, not five times that.
  EXPECT_EQ(Gold() - before, price);
  EXPECT_FALSE(bandages->Grid());

  Wear("Weap_001");
  Describe("Weap_001");
  Tap("#ItemDescPanel/SellButton");
  Sheet().RefreshAfterEquipmentChanged();
  Frame();
  EXPECT_EQ(Gold() - before, price + Inventory().FindItemById("Weap_001")->price);
  EXPECT_TRUE(Hero()->Equipments().empty());
  EXPECT_FALSE(See("#Item_Weap_001"));
}

TEST_F(ItemPopup, UsingTakesExactlyOneUnitAlsoOnAReadOnlySheet) {
  UIManager::Require().Open<CharacterAttributePanel>(CharacterAttributePanelContext{.readOnly = true});
  const ItemPtr bandages = Carry("Cons_001", 2), other = Carry("Cons_032");
  // With full health the use is refused and must not cost a unit.
  Hero()->Stats().Refill();
  Describe("Cons_001");
  EXPECT_FALSE(See("#ItemDescPanel/SellButton"));
  Tap("#UseButton");
  WaitFor("生命已满，无需使用。");
  EXPECT_EQ(bandages->Count(), 2);

  Hero()->Stats().currentHealth = 1;
  Tap("#UseButton");
  EXPECT_EQ(bandages->Count(), 1);
  Describe("Cons_001");
  Tap("#UseButton");
  // Two bandages of 60 each lift the health from 1 to 121. The second was the last of its stack,
  // so the bag keeps just the other item.
  EXPECT_EQ(Hero()->Stats().currentHealth, 121);
  EXPECT_EQ(Inventory().BagInventoryData()->Items(), std::vector{other});
  Describe("Cons_032");
  // The message must not be on screen yet, or the wait below would pass without this use having
  // caused it.
  EXPECT_FALSE(See("已使用。"));
  Tap("#UseButton");
  WaitFor("已使用。");
}

TEST_F(ItemPopup, AReagentIsUsedUpToTheLastBottleWhileASlotIsFree) {
  const ItemPtr last = Carry("RG_002"), bottles = Carry("RG_001", 3);
  for (const char* id : {"RG_002", "RG_001"}) {
    Describe(id);
    Tap("#UseButton");
    WaitFor(Inventory().FindItemById(id)->DisplayName() + "已使用。");
  }
  EXPECT_EQ(Hero()->AppliedReagentItemIds(), (std::vector<std::string>{"RG_002", "RG_001"}));
  EXPECT_EQ(Inventory().BagInventoryData()->Items(), std::vector{bottles});
  EXPECT_EQ(bottles->Count(), 2);
  Describe("RG_001");
  EXPECT_TRUE(See("#UseButton"));
  // Two bottles are left but the button refuses taps. It stays visible, so the player can still
  // see that the item is usable in principle.
  EXPECT_FALSE(CanTap("#UseButton"));
}

TEST_F(ItemPopup, SellingThePieceOnTheBenchEmptiesTheForge) {
  const ItemPtr weapon = Carry("Weap_003");
  Describe("Weap_003");
  Tap("#ItemDescPanel/UpgradeButton");
  Hold(0.5f);
  Tap("#EquipUpgradePanel/Content/ContainerTabs/Tab0");
  // The piece is tapped in the forge's own grid, so the popup that sells it opens while the bench
  // is showing it.
  Tap("#EquipUpgradePanel/StoreGrid/Item_Weap_003");
  Hold(0.4f);
  const int64_t before = Gold();
  Tap("#ItemDescPanel/SellButton");
  WaitFor("未选择装备");
  EXPECT_EQ(Gold() - before, weapon->Data()->price);
  EXPECT_FALSE(EquipUpgradePanel::ActivePanel()->IsShowingEquipItemId("Weap_003"));
}

TEST_F(ItemPopup, CollectsFromTheWarehouseOnly) {
  BuildingManager::Require().LoadRuntimeStates({{"B_001", 1}});
  Carry("Bld_101");
  Describe("Bld_101");
  EXPECT_TRUE(See("背包中的收藏品需先存入仓库后再收藏"));
  EXPECT_FALSE(CanTap("#CollectButton"));
  Sheet().Close();
  int failed = 0;
  // The count of items that did not fit is ignored; the steps below would fail if the collectible
  // had stayed in the bag.
  Inventory().TryStoreAllBagItemsToWarehouse(failed);
  UIManager::Require().Open<InventoryPanel>();
  Tap("建筑材料");
  Describe("Bld_101");
  Tap("#CollectButton");
  EXPECT_EQ(CollectionBuffService::Require().GetCollectionLevel("Bld_101"), 1);
  // Collecting uses up the item itself, so none is left in stock.
  EXPECT_EQ(Inventory().GetItemCount(*Inventory().FindItemById("Bld_101")), 0);
  Gift("Bld_101");
  Describe("Bld_101");
  EXPECT_TRUE(See("升级需要额外3个同款藏品"));
  Tap("#ItemDescPanel/CloseButton");
  Gift("Bld_101", 3);
  Describe("Bld_101");
  Tap("升级收藏");
  WaitFor("收藏升级到 Lv.2");
  // One piece was given first and three more later. The upgrade takes 3 of the 4 and leaves 1.
  EXPECT_EQ(Inventory().GetItemCount(*Inventory().FindItemById("Bld_101")), 1);
}

TEST_F(ItemPopup, QuickHealPicksWhatFitsAndPrefersTheMedicalBag) {
  const ItemPtr heals200 = Carry("Cons_003"), heals60 = Carry("Cons_001"), heals120 = Carry("Cons_002");
  const auto heal = [&](float missing) {
    Hero()->Stats().currentHealth = Hero()->Stats().maxHealth.GetValue() - missing;
    Tap("#QuickHealButton");
  };
  Hero()->Stats().Refill();
  Frame();
  EXPECT_FALSE(CanTap("#QuickHealButton"));
  // The second entry reads the health while it is still full. It has to be read before the loop,
  // whose first round sets the health to 0.
  const std::pair<float, const char*> refusals[] = {{0, "重伤的队员需要使用恢复重伤的消耗品。"},
                                                    {Hero()->Stats().currentHealth, "生命已满，无需使用。"}};
  for (const auto& [health, reason] : refusals) {
    Hero()->Stats().currentHealth = health;
    // The button is disabled in both cases, so its refusal event is raised directly to get the
    // explanation.
    Scene::Current()->FindObject("QuickHealButton")->Get<Button>().OnRefusedClick.Raise();
    WaitFor(reason);
  }
  const ItemPtr inMedicalBag = Make("Cons_005");
  Inventory().TryStoreInPortableMedicalBag(inMedicalBag);
  // The bag holds an exact match for 120, yet the item in the medical bag is used first.
  heal(120);
  EXPECT_FALSE(inMedicalBag->Grid());
  // With 120 missing, 200 would waste 80, and 60 wastes nothing but heals less than 120 does.
  heal(120);
  EXPECT_FALSE(heals120->Grid()) << "the largest that wastes nothing";
  // With 10 missing, both remaining items waste something: 60 wastes 50 and 200 wastes 190, so 60
  // is used.
  heal(10);
  EXPECT_FALSE(heals60->Grid()) << "the one that wastes least";
  EXPECT_TRUE(heals200->Grid());
}

TEST_F(ItemPopup, QuickManaPicksWhatFits) {
  const ItemPtr bandage = Carry("Cons_001"), gives60 = Carry("Cons_013"), gives15 = Carry("Cons_011");
  CharacterStats& stats = Hero()->Stats();
  stats.currentMana = stats.maxMana.GetValue() - 20;
  Tap("#QuickManaButton");
  // Of the 20 missing, 15 are restored and 5 remain. The tolerance of 1 leaves room for small
  // changes while frames pass. The next tap spends the 60 on those last 5, even though most of it
  // is wasted.
  EXPECT_NEAR(stats.currentMana, stats.maxMana.GetValue() - 5, 1);
  EXPECT_EQ(Inventory().BagInventoryData()->Items(), (std::vector{bandage, gives60}));
  Tap("#QuickManaButton");
  EXPECT_EQ(Inventory().BagInventoryData()->Items(), std::vector{bandage});
  EXPECT_FALSE(CanTap("#QuickManaButton"));
}

TEST_F(ItemPopup, AWeaponOutOfManaReloadsWithTheSmallestBattery) {
  Wear("Weap_045");
  const ItemPtr large = Carry("Cons_012"), small = Carry("Cons_011");
  Sheet().Close();
  Hold(0.5f);
  std::string reason;
  ASSERT_TRUE(BattleSteps::Battle({"E101"}, reason));
  // Mana is forced to 0 each frame, so the weapon cannot fire without a battery. The loop ends as
  // soon as either battery is gone, so using the wrong one also stops it and fails below; 1200
  // frames is the limit.
  for (int frame = 0; frame < 1200 && small->Grid() && large->Grid(); ++frame) {
    Hero()->Stats().currentMana = 0;
    Frame();
  }
  EXPECT_FALSE(small->Grid());
  EXPECT_TRUE(large->Grid());
  EXPECT_FALSE(ConsumableUseService::CanUse(
      dynamic_cast<const ConsumableItemData*>(Inventory().FindItemById("Cons_041")), Hero().get(), reason));
  EXPECT_EQ(reason, "该消耗品不能在战斗中使用。");
}

TEST_F(ItemPopup, ConsumableEffectsAndRefusals) {
  using enum ConsumableEffectType;
  const auto use = [](std::vector<ConsumableEffectEntry> effects) {
    ConsumableItemData item;
    item.effects = std::move(effects);
    std::string summary, reason;
    // Returns the summary on success and the reason on refusal, so one string comparison covers
    // both outcomes.
    return ConsumableUseService::TryUse(&item, Hero().get(), summary, reason) ? summary : reason;
  };
  CharacterStats& stats = Hero()->Stats();
  stats.Refill();
  EXPECT_EQ(use({{RestoreMana, 5}}), "能量已满，无需使用。");
  EXPECT_EQ(use({{RecoverFromSeriousInjury, 5}}), "目标角色未处于重伤状态。");
  // A temporary modifier with a duration of 0 does not count as an effect, which leaves the item
  // with none.
  EXPECT_EQ(use({{AddTemporaryStatModifier, 5, 0}}), "该消耗品未配置有效效果。");
  // Healing does nothing at full health, but one working effect is enough for the item to be used.
  // The summary names just that one.
  EXPECT_EQ(use({{Heal, 5}, {AddTemporaryStatModifier, 0.15f, 30, StatType::Attack, StatModType::Percent}}),
            "攻击力 +15%，持续 30 秒");
  stats.currentHealth /= 2;
  use({{AddTemporaryStatModifier, 20, 30}});
  // The health was halved before the modifier was applied and must still be half of the maximum
  // afterwards.
  EXPECT_NEAR(stats.currentHealth, stats.maxHealth.GetValue() / 2, 0.51);
  Hero()->TakeDamage({.baseDamage = 1e9f});
  ASSERT_FALSE(Hero()->IsAlive());
  EXPECT_EQ(use({{Heal, 5}}), "目标角色处于重伤状态，需要使用恢复重伤的消耗品。");
  // Effects run in order, so the recovery comes first and makes the heal after it possible. An
  // amount of 0.4 still revives the hero with 1 health rather than 0.
  EXPECT_EQ(use({{RecoverFromSeriousInjury, 0.4f}, {Heal, 5}}), "重伤恢复，生命 1；恢复生命 5");
}

}  // namespace
