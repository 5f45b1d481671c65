/*
 * Plays the character sheet of a running game and checks its equipment and charm slots, browsing,
 * skill, reagents and texts. SheetRig gives the player three heroes and opens the sheet; tests
 * then make items, put them into the store grid, the bag or straight onto the first hero, and act
 * by taps and drags or directly through ItemTransfer. Owned gathers what grids hold and heroes
 * wear, and comparing it before and after a move reveals a lost or doubled item. Items are
 * compared by pointer, so the set has to be gathered again after a load.
 */
#include <gtest/gtest.h>

#include <random>
#include <set>

#include "basics/resources.h"
#include "characters/player_manager.h"
#include "economy/character_reagent_service.h"
#include "engine/core/text.h"
#include "items/equipment/charm.h"
#include "kit/ui_manager.h"
#include "persistence/save/save_manager.h"
#include "screens/character/attribute_item_ui.h"
#include "screens/character/character_charm_slot_ui.h"
#include "screens/character/equip_slot.h"
#include "screens/character/sheet_texts.h"
#include "screens/inventory/inventory_view_controller.h"
#include "screens/inventory/item_transfer.h"
#include "screens/item_popup/item_desc_panel.h"
#include "shell/modes/battle_mode_controller.h"
#include "support/game_test.h"

namespace {

// The real game with three heroes of level 12 and the sheet open on the first.
struct SheetRig : GameRig {
  SheetRig() {
    CharacterList heroes;
    for (const char* id : {"P_005", "P_001", "P_004"})
      heroes.push_back(CharacterRuntime::Create(Definitions::Find<CharacterStatTemplateSO>(id)));
    PlayerManager::Require().LoadOwnedCharactersFromSave(heroes, 4, {});
    Gift("Level", 12);
    Open();
  }

  void Open(const std::any& context = {}) {
    UIManager::Require().Open<CharacterAttributePanel>(context);
    Hold(0.5f);
  }
  static CharacterAttributePanel& Sheet() { return *FindPanel<CharacterAttributePanel>(); }
  static InventoryManager& Inventory() { return InventoryManager::Require(); }
  // Counts by position in the roster, whichever hero the sheet is showing.
  static const CharacterPtr& Hero(size_t index = 0) {
    return PlayerManager::Require().PlayerCharacterList()[index];
  }
  static InventoryViewController& View() {
    return *Sheet().Object().FindInChildren<InventoryViewController>();
  }
  static ItemGrid& Store() { return *View().GetCurrentPrimaryGrid(); }
  static EquipSlot& WeaponSlot() { return *Sheet().GetEquipSlotBySubType(ItemSubType::Weapon); }
  static int64_t Gold() { return ResourceService::Require().Get(ResourceType::Gold); }

  static ItemPtr Make(const std::string& id) {
    return Inventory().catalogue.CreateRuntimeFromDefinition(Inventory().FindItemById(id), false, false);
  }
  // A placement that fails is reported as a test failure, but the item is returned all the same.
  static ItemPtr Put(const std::string& id, int x, int y, bool rotated = false) {
    const ItemPtr item = Make(id);
    EXPECT_TRUE(Store().GridData()->AddItemData(item, x, y, rotated)) << id;
    return item;
  }
  // Gives the piece to the first hero directly and so bypasses the level check of a transfer; that
  // is how a hero of level 12 can wear Weap_045, which needs 25. The cast is unchecked, so the id
  // must be that of a piece of equipment. The sheet has to be told, because the hero was changed
  // behind its back.
  static ItemPtr Wear(const std::string& id) {
    const ItemPtr item = Make(id);
    Hero()->AddEquipment(std::static_pointer_cast<EquipItemRuntime>(item));
    Sheet().RefreshAfterEquipmentChanged();
    return item;
  }
  // Full means that no further Acc_001 finds room.
  static void FillStore() {
    while (Store().GridData()->TryAddItem(Make("Acc_001"))) {
    }
  }
  static ItemPtr Worn() { return Hero()->Equipments().empty() ? nullptr : Hero()->Equipments().front(); }
  void DoubleTap(const std::string& what) {
    Frame();
    Rig::DoubleTap(what);
    Hold(0.4f);
    if (ItemDescPanel::ActivePanel()) Tap("#ItemDescPanel/CloseButton");  // a refusal leaves it open
  }

  // Clicks the button object itself, so the item's view and the button needn't be within reach of
  // a tap.
  static void ClickInPopup(Item& view, const char* button) {
    ItemDescPanel& popup = *FindPanel<ItemDescPanel>();
    popup.Show(view);
    popup.Object().FindChild(button)->Get<Button>().Click();
  }

  // Worn plus stored. Nothing is both.
  static std::set<ItemPtr> Owned() {
    // Inserting a pointer that is already there reports false, so this helper itself fails the
    // test when an item is in two places. The slot grids of the sheet aren't walked: they mirror
    // what a hero wears, which is taken from the hero.
    std::set<ItemPtr> owned;
    const auto add = [&](const auto& items) {
      for (const auto& item : items) EXPECT_TRUE(owned.insert(item).second) << item->Data()->itemID;
    };
    for (const GridPtr& grid : Inventory().containers.EnumerateAllGrids()) add(grid->Items());
    for (const CharacterPtr& hero : PlayerManager::Require().PlayerCharacterList()) {
      add(hero->Equipments());
      add(hero->EquippedCharms());
    }
    return owned;
  }
};
// Gives each TEST_F a rig of its own. The table of slot drops uses plain TEST instead and builds
// one rig per row.
struct CharacterSheet : testing::Test, SheetRig {};

// Slots.

TEST(SheetSlots, ADropDisplacesTheWornPieceOrIsRefused) {
  // cellInSlot is where the piece is let go, and oldTakesItsCell tells whether the old one ends up
  // at (2, 2), where the dropped one lay. In a full store, a piece as large as Weap_001 or larger
  // leaves enough room for it. A smaller one doesn't, so the whole swap is refused.
  const struct {
    const char *name, *dropped;
    bool rotated;
    Vec2Int cellInSlot;
    bool fullStore, swaps, oldTakesItsCell;
  } cases[] = {
      {"same size", "Weap_003", false, {0, 0}, true, true, true},
      {"same size, lying rotated", "Weap_003", true, {0, 0}, true, true, true},
      {"larger", "Weap_011", false, {1, 0}, true, true, true},
      {"smaller", "Weap_005", false, {0, 0}, false, true, false},
      {"beside the worn piece", "Weap_005", false, {2, 1}, false, true, false},
      {"smaller, full store", "Weap_005", false, {2, 1}, true, false, false},
      {"too high a level", "Weap_041", false, {0, 0}, false, false, false},
      {"wrong kind", "Helm_001", false, {0, 0}, false, false, false},
  };
  for (const auto& row : cases) {
    SCOPED_TRACE(row.name);
    SheetRig game;
    const ItemPtr old = game.Wear("Weap_001"), dropped = game.Put(row.dropped, 2, 2, row.rotated);
    if (row.fullStore) {
      game.FillStore();
    } else {
      // These neighbours keep Weap_001 from spreading out where a smaller piece lay, so it has to
      // find another place in the store.
      game.Put("Acc_001", 4, 2);
      game.Put("Acc_001", 2, 4);
    }
    const auto before = game.Owned();
    EXPECT_EQ(ItemTransfer(game.Store(), game.WeaponSlot(), dropped, row.cellInSlot, row.rotated).TryCommit(),
              row.swaps);
    EXPECT_EQ(game.Worn(), row.swaps ? dropped : old);
    // The hero's list and the slot's grid both record what is worn, and they must agree after a
    // refusal too.
    EXPECT_EQ(game.WeaponSlot().GridData()->Items(), std::vector{game.Worn()});
    EXPECT_EQ(old->GridX() == 2 && old->GridY() == 2, row.oldTakesItsCell);
    EXPECT_EQ(game.Owned(), before);
  }
}

TEST_F(CharacterSheet, EveryPieceAndCharmOfTheContentFitsItsSlot) {
  for (const ItemData* item : Inventory().catalogue.GetAllItemDefinitions()) {
    if (item->itemType == ItemType::Charm) {
      EXPECT_EQ(item->width * item->height, 1) << item->itemID;
    } else if (item->itemType == ItemType::Equipment) {
      const EquipSlot* slot = Sheet().GetEquipSlotBySubType(item->itemSubType);
      // The hero wears nothing here, so the slot is empty and the question is size alone. A piece
      // too large for its slot could never be put on.
      EXPECT_TRUE(slot && slot->GridData()->FindSpaceForObject(item)) << item->itemID;
    }
  }
}

TEST_F(CharacterSheet, DoubleTapsEquipSwapAndUnequip) {
  // Read while nothing is worn. Taking the last weapon off again must bring back exactly this
  // text.
  const std::string attack = TextOf("#Stat_Attack/Total");
  const ItemPtr rifle = Put("Weap_012", 0, 0), pistol = Put("Weap_005", 6, 5), other = Put("Weap_013", 2, 3);
  Put("Weap_045", 4, 0);
  DoubleTap("#StoreGrid/Item_Weap_012");
  EXPECT_EQ(Worn(), rifle);
  EXPECT_NE(TextOf("#Stat_Attack/Total"), attack);

  DoubleTap("#StoreGrid/Item_Weap_045");
  EXPECT_TRUE(See("角色等级不足，需要25级。"));
  // The refusal concerns the corner alone, as the rifle's former place at (0, 0) is free again.
  // Unlike a drop, a double tap doesn't look for another place for the old piece.
  DoubleTap("#StoreGrid/Item_Weap_005");  // the rifle doesn't fit into the corner
  EXPECT_EQ(Worn(), rifle);

  DoubleTap("#StoreGrid/Item_Weap_013");
  EXPECT_EQ(Worn(), other);
  EXPECT_EQ(Store().GridData()->ItemAt(2, 3), rifle);

  DoubleTap("#WeaponSlot/Item_Weap_013");
  EXPECT_FALSE(Worn());
  EXPECT_EQ(other->Grid(), Store().GridData().get());
  EXPECT_EQ(TextOf("#Stat_Attack/Total"), attack);

  const ItemPtr last = Wear("Weap_001");
  FillStore();
  // The first pass meets a page without room. The tab tapped at its end shows the page for
  // consumables, which refuses a weapon in the second pass.
  for (const char* page : {"full", "for consumables"}) {
    DoubleTap("#WeaponSlot/Item_Weap_001");
    EXPECT_TRUE(See("当前页放不下卸下的装备。")) << page;
    EXPECT_EQ(Worn(), last);
    Tap("#CharacterAttributePanel/Content/TypeTabs/Tab1");
    // Keeps the second pass from finding the message of the first still on the screen.
    Hold(4);
  }
}

TEST_F(CharacterSheet, APieceAboveTheLevelMayStayButNotReturn) {
  const ItemPtr heavy = Wear("Weap_045");
  // Moving the piece within its own slot isn't putting it on, so the level doesn't matter.
  EXPECT_TRUE(ItemTransfer(WeaponSlot(), WeaponSlot(), heavy, {0, 0}, false).TryCommit());
  Put("Weap_041", 0, 0);
  // Dropping onto Weap_041 asks for a swap that would put it on, and it is above the hero's level
  // as well.
  EXPECT_FALSE(ItemTransfer(WeaponSlot(), Store(), heavy, {0, 0}, false).TryCommit());
  Put("Weap_004", 4, 4);
  Put("Weap_005", 4, 5);
  EXPECT_FALSE(ItemTransfer(WeaponSlot(), Store(), heavy, {4, 4}, false).TryCommit());  // covers two
  // Gives a message time to appear before its absence counts.
  Hold(0.3f);
  EXPECT_FALSE(See("角色等级不足"));
  EXPECT_EQ(Worn(), heavy);
}

TEST_F(CharacterSheet, CharmsSwapAndAreLockedWhenReadOnly) {
  const ItemPtr first = Make("Charm_101"), second = Make("Charm_201"), pair = Make("Charm_301");
  // Makes a stack of two, which a charm slot must refuse.
  pair->SetCount(2);
  for (const ItemPtr& charm : {first, second, pair}) ASSERT_TRUE(Inventory().TryStoreInBag(charm));
  // The charms were stored in the bag, and the drags below need its grid on the screen.
  Sheet().ShowMainBagSilently();
  Tap("#SheetTabs/Tab3");
  Drag("#StoreGrid/Item_Charm_101", "#CircleSlot");
  Drag("#StoreGrid/Item_Charm_201", "#CircleSlot");
  EXPECT_EQ(Hero()->EquippedCharms(), std::vector{second});
  EXPECT_EQ(first->Grid(), Inventory().BagInventoryData().get());
  Drag("#StoreGrid/Item_Charm_301", "#CircleSlot");
  WaitFor("只能放入单件徽章。");

  Open(CharacterAttributePanelContext{.characters = {}, .readOnly = true});
  Tap("#SheetTabs/Tab3");
  Drag("#StoreGrid/Item_Charm_101", "#CircleSlot");
  WaitFor("当前角色界面为只读状态。");
  // Read-only has to block both ways, putting a charm in and taking one out.
  Drag("#CircleSlot/Item_Charm_201", "@500,1500");
  EXPECT_EQ(Hero()->EquippedCharms(), std::vector{second});
}

TEST_F(CharacterSheet, RandomMovesNeverLoseOrDuplicateWornItems) {
  // The fixed seed and plain modulo draws give the same moves in each run, so a failure can be
  // repeated.
  std::mt19937 random(7);
  // Yields 0 to end - 1. An end of 0 would divide by zero, which is why empty grids are skipped
  // before an item is drawn.
  const auto draw = [&](size_t end) { return random() % end; };
  for (const char* id : {"Weap_001", "Weap_005", "Weap_011", "Weap_045", "Helm_001", "Vest_011", "Vest_001",
                         "Belt_001", "Acc_001", "Charm_101", "Charm_201", "Charm_102"}) {
    Gift(id);
    // A copy that finds no room in the bag is simply dropped. That does no harm, because the total
    // is counted afterwards.
    Inventory().TryStoreInBag(Make(id));
  }
  std::set<ItemPtr> owned = Owned();
  const size_t total = owned.size();
  // Gathered once and used to the end, so these views have to outlive the loads below.
  const auto grids = Sheet().Object().FindAllInChildren<ItemGrid>(SceneObject::Which::All);
  int slotMoves = 0, uses = 0;
  // A failed EXPECT inside Owned doesn't end the test, so the loop itself stops at the first
  // failure.
  for (int step = 0; step < 20000 && !HasFailure(); ++step) {
    if (step % 50 == 0) View().SelectType(draw(3) ? ItemType::Equipment : ItemType::Charm);
    if (step % 150 == 100) Sheet().ShowMainBagSilently();
    if (step % 700 == 0) UIManager::Require().Open<CharacterAttributePanel>(Hero(draw(3)));
    if (step % 4000 == 3999) {
      // Loading makes new item objects. The old pointers can't be compared with them, so the
      // number is checked and the new set taken over; this happens five times in 20000 steps.
      ASSERT_TRUE(SaveManager::Require().SaveCurrent() && SaveManager::Require().LoadCurrent());
      owned = Owned();
      ASSERT_EQ(owned.size(), total);
    }
    // A step 100 past a multiple of 300 is also 100 past one of 150, so the main bag has just been
    // shown and its view of the item can be found.
    if (step % 300 == 100) {  // the popup's use takes this unit only
      const ItemPtr bandage = Make("Cons_001");
      if (!Inventory().TryStoreInBag(bandage)) continue;
      // Leaves the hero something to heal. The item was never added to owned, so once it is used
      // up the set must be unchanged.
      Sheet().Character()->Stats().currentHealth = 1;
      ClickInPopup(*Sheet().FindBagItemViewByItemId("Cons_001"), "UseButton");
      ASSERT_EQ(Owned(), owned);
      ++uses;
    }
    // Half of the moves start in the store and the rest in a random grid. Two thirds end in a
    // random grid, so a move within the same grid also occurs.
    ItemGrid& from = draw(2) ? Store() : *grids[draw(grids.size())];
    ItemGrid& to = draw(3) ? *grids[draw(grids.size())] : Store();
    if (from.GridData()->Items().empty()) continue;
    const ItemPtr item = from.GridData()->Items()[draw(from.GridData()->Items().size())];
    if (step % 400 == 7) {  // the popup's sale pays once and removes this stack only
      const int64_t gold = Gold();
      // Makes sure that a lock on the item doesn't stop the sale.
      item->SetLocked(false);
      ClickInPopup(*from.FindView(item), "SellButton");
      ASSERT_EQ(Gold(), gold + item->Data()->price);
      owned.erase(item);
      // Makes up for the item sold, because the count after the next load is compared with the
      // original total.
      const ItemPtr replacement = Make(item->Data()->itemID);
      Inventory().KeepInWarehouse(replacement);
      owned.insert(replacement);
      ASSERT_EQ(Owned(), owned);
      continue;
    }
    // Cells are drawn without regard to the target's size or kind, so refused moves are part of
    // the test. They must leave the set of items as it was, too.
    const Vec2Int cell{int(draw(8)), int(draw(6))};
    const bool rotated = draw(4) == 0;
    const bool moved = ItemTransfer(from, to, item, cell, rotated).TryCommit();
    // Counts moves that succeeded between a slot for one item and a larger grid, in either
    // direction.
    slotMoves += moved && from.HoldsOneItem() != to.HoldsOneItem();
    ASSERT_EQ(Owned(), owned);
  }
  // Without these lower limits, a run in which each move was refused would pass.
  EXPECT_GT(slotMoves, 200);
  EXPECT_GT(uses, 20);
}

// Opening and browsing.

TEST_F(CharacterSheet, BrowsesTheGivenListInACircle) {
  const CharacterList two{Hero(2), Hero(1)};
  // An index outside the list is clamped, not wrapped: -3 gives the first entry, Hero(2), and 2
  // gives the last, Hero(1). Wrapping would give the opposite.
  Open(CharacterAttributePanelContext{two, -3});
  EXPECT_EQ(Sheet().Character(), Hero(2));
  Open(CharacterAttributePanelContext{two, 2, true});
  EXPECT_EQ(Sheet().Character(), Hero(1));
  Tap("#NextButton");
  EXPECT_EQ(Sheet().Character(), Hero(2));

  Tap("#CharacterAttributePanel/Content/CloseButton");
  Tap("#CharacterButton");
  // The sheet was left at Hero(2), the end of the roster, so the next one is Hero(0). In the old
  // list it would have been Hero(1).
  Tap("#NextButton");
  EXPECT_EQ(Sheet().Character(), Hero(0)) << "the menu's entry browses the whole roster again";

  Open(CharacterAttributePanelContext{two, 2, true});
  // A single hero as context drops both the list and the read-only mode, so one step back from
  // Hero(0) reaches the end of the roster.
  Open(Hero(0));
  EXPECT_FALSE(Sheet().IsReadOnlyMode());
  Tap("#PreviousButton");
  EXPECT_EQ(Sheet().Character(), Hero(2));

  Wear("Weap_001");
  // Shows the weapon first, so that the empty list has something to clear away.
  Open(Hero(0));
  Open(CharacterAttributePanelContext{CharacterList{}});
  EXPECT_TRUE(See("无职业") && See("0/0"));
  EXPECT_FALSE(See("#Item_Weap_001") || See("#VehicleButton") || See("#QuickHealButton"));
}

TEST_F(CharacterSheet, WhatIsPutOnAfterALoadIsSaved) {
  Open(Hero(1));
  Tap("#CharacterAttributePanel/Content/CloseButton");
  Hold(0.5f);
  // The load happens while the sheet is closed and replaces the heroes. If the sheet kept the hero
  // it had shown before, the weapon would go to an object that is no longer saved.
  ASSERT_TRUE(SaveManager::Require().SaveCurrent() && SaveManager::Require().LoadCurrent());
  Tap("#CharacterButton");
  Hold(0.5f);
  Put("Weap_001", 0, 0);
  DoubleTap("#StoreGrid/Item_Weap_001");
  Restart();
  ASSERT_EQ(Hero(1)->Equipments().size(), 1u);
  // One item in all: the weapon is worn and has left no copy in the warehouse.
  EXPECT_EQ(Owned().size(), 1u);
}

TEST_F(CharacterSheet, OnAMapNothingReachesTheWarehouse) {
  const ItemPtr weapon = Wear("Weap_001");
  ASSERT_TRUE(Inventory().TryStoreInBag(Make("RG_001")));
  BattleModeController::Require().EnterMap("park");
  Hold(1);
  Tap("队伍");
  Hold(0.5f);
  DoubleTap("#WeaponSlot/Item_Weap_001");
  EXPECT_EQ(weapon->Grid(), Inventory().BagInventoryData().get());
  const Vec2 start = PointOf("#StoreGrid/Item_Weap_001");
  // One unbroken touch carries the weapon over the turn control and back to where it lay, and it
  // is put down there rotated.
  driver.Carry(start, PointOf("#TurnControl"));
  driver.CarryOn(start);
  driver.Release();
  EXPECT_TRUE(weapon->Rotated());
  DoubleTap("#StoreGrid/Item_RG_001");
  EXPECT_TRUE(See("当前界面不可使用试剂。"));
  // The weapon taken off and the reagent refused are both still in the bag.
  EXPECT_EQ(Inventory().BagInventoryData()->Items().size(), 2u);
  Tap("#VehicleButton");
  WaitFor("当前界面不可更换载具。");
  Tap("#SheetTabs/Tab1");
  EXPECT_FALSE(See("#SkillUpgradeButton"));

  BattleModeController::Require().ExitToMainMenu();
  Hold(0.5f);
  EXPECT_FALSE(Sheet().IsOpen());
}

TEST_F(CharacterSheet, TheTutorialLocksClosingAndFindsTheBagsItem) {
  const ItemPtr weapon = Make("Weap_005");
  ASSERT_TRUE(Inventory().TryStoreInBag(weapon));
  // The weapon is in the bag, but the sheet shows another page, so there is no view to find yet.
  EXPECT_FALSE(Sheet().FindBagItemViewByItemId("Weap_005"));
  Sheet().ShowMainBagSilently();
  // The id is given in lower case, so the lookup has to ignore case.
  EXPECT_EQ(Sheet().FindBagItemViewByItemId("weap_005"), Store().FindView(weapon));
  Sheet().SetTutorialCloseLocked(true);
  EXPECT_FALSE(CanTap("#CharacterAttributePanel/Content/CloseButton"));
  Sheet().SetTutorialCloseLocked(false);
  EXPECT_TRUE(CanTap("#CharacterAttributePanel/Content/CloseButton"));
}

// Skill and reagents.

TEST_F(CharacterSheet, ASkillIsLearnedOnceTheGoldIsThere) {
  int cost = 0, level = 0;
  ASSERT_TRUE(Hero()->TryGetPrimarySkillUpgradeRequirement(cost, level));
  // One coin short. The hero's level is already high enough, so gold alone keeps the button
  // locked.
  ResourceService::Require().Set(ResourceType::Gold, cost - 1);
  Tap("#SheetTabs/Tab1");
  EXPECT_TRUE(See(fmt::format("角色达到{}级后，可花费{}金币学习。", level, cost)));
  EXPECT_FALSE(CanTap("#SkillUpgradeButton") || See("#SkillRedDot"));
  Gift("Gold", 1);
  Frame();
  EXPECT_TRUE(See("#SkillRedDot"));
  Tap(fmt::format("升级:{}", cost));
  EXPECT_EQ(Hero()->PrimarySkillLevel(), 1);
  EXPECT_EQ(Gold(), 0);
  EXPECT_FALSE(See("未学会技能"));
}

TEST_F(CharacterSheet, ReagentsFillTheOpenSlotsAndAreClearedForGold) {
  const ItemPtr bottles = Make("RG_001"), last = Make("RG_002");
  bottles->SetCount(3);
  for (const ItemPtr& item : {last, bottles}) ASSERT_TRUE(Inventory().TryStoreInBag(item));
  // One coin less than the 500 that clearing a slot costs.
  ResourceService::Require().Set(ResourceType::Gold, 499);
  Sheet().ShowMainBagSilently();
  Tap("#SheetTabs/Tab2");
  // A hero of level 12 has two open slots, so two reagents fill them.
  EXPECT_FALSE(See("#ReagentSlot_3"));
  DoubleTap("#StoreGrid/Item_RG_002");
  DoubleTap("#StoreGrid/Item_RG_001");
  // Refused for want of a slot, and a refusal must not cost a bottle: of three, only the one
  // applied before is gone.
  DoubleTap("#StoreGrid/Item_RG_001");
  EXPECT_TRUE(See("该角色试剂槽已满。"));
  EXPECT_EQ(Inventory().BagInventoryData()->Items(), std::vector{bottles});
  EXPECT_EQ(bottles->Count(), 2);

  EXPECT_FALSE(CanTap("#ReagentSlot_1/ClearButton"));
  Gift("Gold", 1);
  Tap("#ReagentSlot_1/ClearButton");
  // RG_002 was in the first slot. Clearing it moves RG_001 up, which leaves the second slot empty.
  EXPECT_EQ(Hero()->AppliedReagentItemIds(), std::vector<std::string>{"RG_001"});
  EXPECT_EQ(Gold(), 0);
  EXPECT_EQ(TextOf("#ReagentSlot_2/Name"), "空试剂槽");

  // An id without a definition stays visible under its bare id and isn't silently dropped.
  Hero()->RestoreAppliedReagents({"RG_gone"});
  Sheet().RefreshAfterConsumableUse();
  EXPECT_TRUE(See("RG_gone") && See("试剂配置缺失"));
}

TEST_F(CharacterSheet, AnAppliedReagentIsUpgradedInPlaceWithTwoSpareBottles) {
  Hero()->RestoreAppliedReagents({"RG_001", "RG_002"});
  Gift("RG_001");
  std::string reason;
  // The service counts slots from 0 and the sheet from 1, so index 0 is ReagentSlot_1. The lock is
  // reported first, although a bottle is lacking too.
  EXPECT_FALSE(CharacterReagentService::TryUpgradeAppliedReagent(Hero().get(), 0, reason));
  EXPECT_EQ(reason, "升级功能未解锁。");
  IQuestProgress::Current()->SetMapQuestProgressState("quest_jiaowai2_boss001",
                                                      MapQuestProgressState::BossDefeated);
  EXPECT_FALSE(CharacterReagentService::TryUpgradeAppliedReagent(Hero().get(), 0, reason));
  EXPECT_EQ(reason, "升级需要额外2瓶相同试剂。");
  Gift("RG_001");
  Tap("#SheetTabs/Tab2");
  EXPECT_FALSE(CanTap("#ReagentSlot_2/UpgradeButton"));
  Tap("#ReagentSlot_1/UpgradeButton");
  // The upgrade replaces RG_001 at its own place, leaves RG_002 alone and uses up both spare
  // bottles.
  EXPECT_EQ(Hero()->AppliedReagentItemIds(), (std::vector<std::string>{"RG_201", "RG_002"}));
  EXPECT_EQ(Inventory().GetItemCount(*Inventory().FindItemById("RG_001")), 0);
}

TEST_F(CharacterSheet, ARefusedReagentStaysInItsGrid) {
  const ItemPtr material = Make("RG_101"), bottle = Make("RG_001");
  for (const ItemPtr& item : {material, bottle}) ASSERT_TRUE(Inventory().TryStoreInBag(item));
  // One level below the 5 that the first reagent needs.
  Hero(1)->ResetToLevel(4);
  const InventoryGridData* bag = Inventory().BagInventoryData().get();
  const struct {
    const InventoryGridData* grid;
    ItemPtr item;
    CharacterRuntime* target;
    const char* reason;
  } cases[] = {
      {bag, material, Hero().get(), "该物品不是成品试剂。"},
      {bag, bottle, nullptr, "未找到可使用试剂的角色。"},
      {bag, bottle, Hero(1).get(), "角色达到5级后可使用第一个试剂。"},
      {Store().GridData().get(), bottle, Hero().get(), "使用失败：扣除物品时出现问题。"},
  };
  // The last row names the store's grid although the bottle lies in the bag, so taking it out
  // fails. Whatever the reason, both items must remain in the bag.
  for (const auto& row : cases) {
    std::string reason;
    EXPECT_FALSE(CharacterReagentService::TryUseReagentFromGrid(row.grid, row.item, row.target, reason));
    EXPECT_EQ(reason, row.reason);
    EXPECT_EQ(bag->Items().size(), 2u);
  }
}

// Texts.

TEST_F(CharacterSheet, StatRowsSplitAValueBySource) {
  using Source = StatModSourceType;
  // A row reads name, base, equipment, collection and total. Critical values are shown as
  // percentages, so 0.05 and 0.1 become 5, +10 and 15. A reagent's 20 raises the total to 120 but
  // has no column of its own. An attack range of 1 still shows 1 with a bonus of -1.
  const struct {
    StatType type;
    float base, bonus;
    Source source;
    const char* row;
  } cases[] = {
      {StatType::CriticalRate, 0.05f, 0.1f, Source::Equipment, "暴击(70)|5|+10||15"},
      {StatType::CriticalDamage, 1.5f, 2, Source::Collection, "爆伤(300)|150||+200|300"},
      {StatType::AttackSpeedMultiplier, 1, 0.5f, Source::Equipment, "攻速|1|+0.50||1.50"},
      {StatType::MagicResist, 10, -3, Source::Equipment, "魔法抗性|10|-3||7"},
      {StatType::MaxHealth, 100, 20, Source::Reagent, "生命|100|||120"},
      {StatType::AttackRange, 1, -1, Source::Equipment, "攻击距离|1|||1"},
  };
  const CharacterStatTemplateSO plain;
  const CharacterPtr hero = CharacterRuntime::Create(&plain);
  for (const auto& row : cases) {
    // Each row uses a different stat, so the modifiers left on the shared hero don't add up from
    // row to row.
    CharacterStat& stat = *hero->Stats().GetStat(row.type);
    stat.baseValue = row.base;
    stat.AddModifier({.value = row.bonus, .sourceType = row.source, .sourceID = "test"});
    const auto texts = AttributeItemUI::Describe(hero.get(), row.type);
    EXPECT_EQ(Join({texts.name, texts.base, texts.equipment, texts.collection, texts.total}, "|"), row.row);
  }
}

TEST(SheetTexts, TraitsAreListedBeforeMarksAndCounted) {
  // A trait that isn't listed for itself, but appears as a mark when a piece of equipment is its
  // source. It is declared before the hero, who gets pointers to it, so it is destroyed after him.
  struct Hidden : CharacterTraitDefinitionSO {
    bool ShowInSkillDescription() const override { return false; }
  } mark;
  mark.traitName = "跳弹";
  CharacterTraitDefinitionSO innate;
  innate.traitName = "坚韧";
  innate.description = "少受伤";
  const CharacterStatTemplateSO plain;
  const CharacterPtr hero = CharacterRuntime::Create(&plain);
  const std::string heading = SheetTexts::Heading("专属词条");
  hero->RegisterTemporaryTraitDefinitions({&mark}, "Elsewhere");
  EXPECT_EQ(SheetTexts::BuildTraitSection(*hero), heading + "\n无");
  // The prefix of the source id makes these marks of a weapon. They are counted as x2, without the
  // one registered from elsewhere.
  hero->RegisterTemporaryTraitDefinitions({&mark, &mark}, "EquipmentMark:Weapon:Weap_001:a");
  // Registered last but listed first, so the order comes from the kind and not from the time of
  // registration.
  hero->RegisterTemporaryTraitDefinitions({&innate}, "Elsewhere");
  EXPECT_EQ(SheetTexts::BuildTraitSection(*hero),
            heading + "\n[已激活] 坚韧: 少受伤\n[武器印记] 跳弹: 无描述 x2");
}

TEST_F(CharacterSheet, LaterCharmTiersAreExtra) {
  std::vector<ItemPtr> charms;
  // Four charms of one set reach its tiers for 2 and 4 pieces. Charm_205 isn't counted with them
  // and, being alone, adds no section.
  for (const char* id : {"Charm_101", "Charm_102", "Charm_103", "Charm_104", "Charm_205"})
    charms.push_back(Make(id));
  EXPECT_EQ(SheetTexts::BuildActiveCharmSetEffects(charms),
            SheetTexts::Heading("巡夜（4件）") + "\n2件套：最终伤害减免 2%\n4件套：额外生命 +5%");
}

}  // namespace
