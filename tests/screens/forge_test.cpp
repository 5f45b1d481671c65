/*
 * Tests the panel that forges affixes onto a piece of equipment. A stone in the slot and 100 gold
 * buy an affix, an ore opens an extra slot for free, and clearing an affix costs 50 gold. ForgeRig
 * sets up a hero, gold, the piece and the open panel; tests then load the slot, press the button
 * and let time pass until the effect has ended. The result belongs to the piece at once, while the
 * success event and message follow the effect, so closing, saving or tapping again in between gets
 * tests of its own.
 */
#include <random>

#include "characters/player_manager.h"
#include "items/equipment/upgrade_stone.h"
#include "kit/ui_manager.h"
#include "screens/character/character_attribute_panel.h"
#include "screens/forge/equip_upgrade_panel.h"
#include "screens/forge/stone_slot.h"
#include "screens/inventory/inventory_view_controller.h"
#include "screens/inventory/item_transfer.h"
#include "shell/modes/battle_mode_controller.h"
#include "support/ad_test.h"

namespace {

// The forge is open on an epic weapon of level 5 without affixes, which lies in the warehouse.
struct ForgeRig : AdRig {
  static constexpr const char* UpgradeButton = "#EquipUpgradePanel/Content/UpgradeButton";

  ForgeRig() {
    PlayerManager::Require().LoadOwnedCharactersFromSave(
        {CharacterRuntime::Create(Definitions::Find<CharacterStatTemplateSO>("P_001"))}, 4, {});
    SetGold(1000);
    Inventory().KeepInWarehouse(piece);
    Open();
  }

  void Open() {
    UIManager::Require().Open<EquipUpgradePanel>(EquipUpgradePanelContext{{}, piece});
    Hold(0.5f);
  }
  // Takes the piece out of its grid first, so that it is not stored and worn at the same time. The
  // sheet is opened before the forge, which is then opened anew and so finds the piece on a shown
  // character.
  void WearInSheet() {
    piece->Grid()->RemoveItemData(piece);
    Hero()->AddEquipment(piece);
    UIManager::Require().Open<CharacterAttributePanel>(Hero());
    Open();
  }
  void Upgrade() {
    Tap(UpgradeButton);
    // Outlasts the effect at its normal duration, so that callers can check the message and the
    // success count right away.
    Hold(0.3f);
  }
  // Goes straight to the piece: it costs no gold, uses no stone and does not count in successes.
  void AddAffix(const AffixRuntime& affix) {
    std::string reason;
    ASSERT_TRUE(piece->TryAddAffix(affix, reason, true)) << reason;
  }
  static ItemPtr Make(const char* id, int count = 1) {
    const ItemPtr item = Inventory().catalogue.CreateRuntimeFromDefinition(&ItemOf(id), false, false);
    item->SetCount(count);
    return item;
  }
  static void Load(const char* id, int count = 1) {
    // The stone is created in the slot and was never in the warehouse, so one counted there later
    // must have been returned by the panel.
    ASSERT_TRUE(Inventory().containers.stoneSlot->TryAddItem(Make(id, count)));
  }
  static InventoryManager& Inventory() { return InventoryManager::Require(); }
  static EquipUpgradePanel& Panel() { return *FindPanel<EquipUpgradePanel>(); }
  static StoneSlot& Slot() { return *Panel().Object().FindInChildren<StoneSlot>(); }
  static const CharacterPtr& Hero() { return PlayerManager::Require().PlayerCharacterList().front(); }
  static void SetGold(int64_t gold) { ResourceService::Require().Set(ResourceType::Gold, gold); }
  static int InWarehouse(const char* id) { return Inventory().GetMaterialWarehouseItemCount(ItemOf(id)); }

  // Initialised after the base class, whose managers Make needs, and before the constructor's
  // body, which stores the piece and opens the panel on it.
  EquipItemPtr piece = std::static_pointer_cast<EquipItemRuntime>(Make("Weap_003"));
  int successes = 0;
  // Compares with piece when the event arrives, so the count stays right after a test has replaced
  // piece by a reloaded one.
  Subscription succeeded = EquipUpgradePanel::AnyUpgradeSucceeded().Subscribe(
      [this](const EquipItemPtr& upgraded) { successes += upgraded == piece; });
};
struct Forge : testing::Test, ForgeRig {};

TEST_F(Forge, AStoneCostsGoldAndTypesInANewAffix) {
  Inventory().KeepInWarehouse(Make("St_003", 3));
  Gift("Mat_001");
  Frame();
  Drag("#StoreGrid/Item_Mat_001", "#StoneSlot");
  EXPECT_TRUE(See("只能放入升级石或暗物质。"));
  Drag("#StoreGrid/Item_St_003", "#StoneSlot");
  WaitFor("鸣石 (稀有)");

  Tap(UpgradeButton);
  // While the stone dissolves, the player can neither start a second upgrade, nor close the panel,
  // nor take the stone back.
  EXPECT_FALSE(CanTap(UpgradeButton) || CanTap("#EquipUpgradePanel/CloseButton") ||
               Slot().CanPickUp(Slot().Loaded()));
  EXPECT_EQ(successes, 0);
  WaitFor("#AffixRow_0/Affix");
  const Label& row = ObjectOf("#AffixRow_0/Affix").FindChild("Text")->Get<Label>();
  // The row appears before its text is complete; a quarter of a second later all of it must be
  // visible.
  EXPECT_NE(row.VisibleText(), row.Text());
  Hold(0.25f);
  EXPECT_EQ(row.VisibleText(), row.Text());
  EXPECT_TRUE(See("铸造成功。") && See("#AffixRow_2/FreeSlot"));
  EXPECT_EQ(piece->Affixes().size(), 1u);
  EXPECT_EQ(Gold(), 900);
  EXPECT_EQ(successes, 1);

  Tap("#EquipUpgradePanel/CloseButton");
  Hold(0.5f);
  EXPECT_EQ(EquipUpgradePanel::ActivePanel(), nullptr);
  // One of the three stones was used; closing brings the other two back from the slot.
  EXPECT_EQ(InWarehouse("St_003"), 2);
}

TEST_F(Forge, ASlowDoubleTapWithTheLastStoneOnlyReportsSuccess) {
  Load("St_003");
  Hold(0.1f);
  // Read before the first tap, because the second one goes to this spot whatever the button's
  // state is by then.
  const Vec2 button = PointOf(UpgradeButton);
  Tap(UpgradeButton);
  Hold(0.3f);
  // The effect is over and the slot empty, so a tap taken at face value would replace the success
  // message by the request for a stone.
  driver.TapAtOnce(button);
  EXPECT_TRUE(See("铸造成功。"));
  EXPECT_FALSE(See("请先放入升级石。"));
}

TEST(ForgeRefusals, ChangeNothing) {
  const struct {
    const char *stone, *message;
    int gold;
    bool sold = false;
  } cases[] = {
      {nullptr, "请先放入升级石。", 100},
      {"St_003", "金币不足。", 99},
      {"St_031", "该升级石不能用于职业：无职业。", 100},
      {"St_022", "该升级材料不能用于当前装备类型。", 100},
      {"St_003", "未选择装备。", 100, true},
  };
  // Each row gets a rig of its own, so that no stone, sale or message carries over. The price is
  // 100: rows with that amount can only fail for their stated reason, the one with 99 is a single
  // coin short. St_031 is refused because nobody wears the piece.
  for (const auto& row : cases) {
    SCOPED_TRACE(row.message);
    ForgeRig rig;
    rig.SetGold(row.gold);
    if (row.stone) rig.Load(row.stone);
    if (row.sold) rig.Inventory().TrySellWarehouseItems({rig.piece}, true);
    // Read after the sale, which may itself have paid gold.
    const int64_t gold = rig.Gold();
    rig.Frame();
    rig.Upgrade();
    EXPECT_TRUE(rig.See(row.message));
    EXPECT_EQ(rig.Gold(), gold);
    // Neither number can be negative, so a sum of 0 means that both are 0.
    EXPECT_EQ(rig.piece->CurrentAffixCount() + rig.successes, 0);
    EXPECT_EQ(bool(rig.Slot().Loaded()), bool(row.stone));
  }
}

// With no gold at all the first ore still works and adds a fourth row. The second is refused and
// stays, so one of the two is left.
TEST_F(Forge, AnOreOpensOneMoreSlotOnceAndForFree) {
  SetGold(0);
  Load("Ore_001", 2);
  WaitFor("暗物质（扩展词条槽）");
  EXPECT_FALSE(See("#AffixRow_3") || See("#UpgradeButton/Row/Price"));
  Upgrade();
  EXPECT_TRUE(See("词条槽扩展成功。") && See("#AffixRow_3/FreeSlot"));
  Upgrade();
  EXPECT_TRUE(See("该装备已完成词条槽铸造。"));
  EXPECT_EQ(Owned("Ore_001"), 1);
  EXPECT_EQ(successes, 1);
}

TEST_F(Forge, ClearsTheTappedRowAlthoughIdsRepeatAndUpdatesTheWearer) {
  Gift("Level", 5);
  for (const float value : {10.0f, 20.0f})
    AddAffix({StatType::MaxHealth, value, StatModType::Flat, 1, "health"});
  WearInSheet();
  const auto health = Hero()->Stats().maxHealth.GetValue();
  // Enough for one clear at 50 but not for two: 49 remain, and the second attempt is refused.
  SetGold(99);
  Tap("#AffixRow_0/Affix/ClearButton");
  ASSERT_EQ(piece->Affixes().size(), 1u);
  // Both affixes have the id "health", so only the row tells them apart. Row 0 held the 10, which
  // is also what the wearer's health loses.
  EXPECT_EQ(piece->Affixes()[0].value, 20);
  EXPECT_EQ(Hero()->Stats().maxHealth.GetValue(), health - 10);
  Tap("#AffixRow_0/Affix/ClearButton");
  WaitFor("金币不足。");
  EXPECT_EQ(Gold(), 49);

  SetGold(150);
  Load("St_031");  // for the wearer's class
  Upgrade();
  EXPECT_EQ(piece->TraitAffixes().size(), 1u);
  // Traits are listed after the ordinary affixes: the remaining 20 health is row 0, the new trait
  // row 1. The 150 gold covers exactly the stone and this clear.
  Tap("#AffixRow_1/Affix/ClearButton");
  EXPECT_TRUE(piece->TraitAffixes().empty());
  EXPECT_EQ(successes, 1);
}

TEST_F(Forge, ClearsInARowSpareTheEntriesThatHaveMovedUp) {
  Gift("Level", 5);
  for (const float value : {1.0f, 2.0f, 3.0f})
    AddAffix({StatType::Attack, value, StatModType::Flat, 1, "attack"});
  WearInSheet();
  // After row 0 is cleared, the third affix moves up to this spot, where a hasty tap would remove
  // it unintentionally.
  const Vec2 second = PointOf("#AffixRow_1/Affix/ClearButton");
  Tap("#AffixRow_0/Affix/ClearButton");
  // Taps about 0.4 and 0.7 seconds after the clear are ignored. The one 0.3 seconds later counts,
  // so ignored taps do not prolong the protection.
  for (const float pause : {0.4f, 0.3f}) {
    Hold(pause);
    driver.TapAtOnce(second);
  }
  EXPECT_EQ(piece->Affixes().size(), 2u);
  Hold(0.3f);
  driver.TapAtOnce(second);  // meant
  EXPECT_EQ(piece->Affixes().size(), 1u);
}

TEST_F(Forge, TheShownWearerKeepsTheLevelReductionItNeeds) {
  // The piece needs level 5; the reduction of 4 brings that down to 1, and this hero was given no
  // levels.
  AddAffix({{}, 4, StatModType::Flat, 1, "level", EquipmentAffixType::RequiredLevelReduction});
  AddAffix({StatType::Attack, 3, StatModType::Flat, 1, "attack"});
  WearInSheet();
  Tap("#AffixRow_0/Affix/ClearButton");
  WaitFor("移除失败：移除后角色等级不足，无法继续穿戴。");
  EXPECT_EQ(Gold(), 1000);
  // The refused removal puts the affix back at the end of the list, so the attack moves up to row
  // 0 and is what the next tap clears.
  EXPECT_EQ(piece->Affixes().back().affixId, "level");
  Tap("#AffixRow_0/Affix/ClearButton");  // now the attack
  EXPECT_EQ(piece->RequiredLevelReduction(), 4);
  EXPECT_EQ(Gold(), 950);

  // Bypasses the panel's check and so creates a state that the panel itself refuses to make. The
  // upgrade must then be turned down before gold or stone is taken.
  piece->ClearAffixes();  // the wearer's level is now too low
  Load("St_015");
  Upgrade();
  EXPECT_TRUE(See("操作失败：当前角色等级不足，无法继续穿戴。"));
  EXPECT_EQ(piece->CurrentAffixCount(), 0);
  EXPECT_EQ(Gold(), 950);
}

TEST_F(Forge, ClosingDuringTheEffectFinishesTheUpgrade) {
  Load("St_003", 2);
  // Far longer than the half second waited below, so only Close() can have finished the upgrade.
  Panel().stoneConsumeDuration = 5;
  Tap(UpgradeButton);
  Panel().Close();
  Hold(0.5f);
  EXPECT_EQ(successes, 1);
  EXPECT_EQ(InWarehouse("St_003"), 1);
  Open();
  // Closing in the middle must not leave the controls locked or the picture of the dissolving
  // stone behind for the next opening.
  EXPECT_TRUE(CanTap(UpgradeButton) && CanTap("#EquipUpgradePanel/CloseButton"));
  EXPECT_FALSE(See("#ConsumedUnit"));
}

TEST_F(Forge, LoadedStonesSurviveAKillAndAFullWarehouse) {
  FillStorageWith(ItemOf("St_001"));
  Load("St_003", 3);
  Tap(UpgradeButton);
  // The save already has to contain the finished bargain: one stone and 100 gold gone, the affix
  // on the piece.
  ASSERT_TRUE(SaveManager::Require().SaveCurrent());  // during the effect
  Kill();
  EXPECT_EQ(InWarehouse("St_003"), 2);
  EXPECT_EQ(Gold(), 900);
  // Loading creates new objects, so the piece is fetched again; the old pointer would show the
  // state before the kill.
  piece = std::static_pointer_cast<EquipItemRuntime>(
      Inventory().GetInventoryList(ItemType::Equipment).front()->Items().front());
  EXPECT_EQ(piece->CurrentAffixCount(), 1);

  Open();
  // Now the same on closing: a stone returned from the slot must not get lost although the storage
  // is full.
  FillStorageWith(ItemOf("St_001"));
  Load("St_004");
  Panel().Close();
  Hold(0.5f);
  EXPECT_EQ(InWarehouse("St_004"), 1);
}

TEST_F(Forge, TheTutorialLoadsOneStoneFromTheBag) {
  for (const char* id : {"Mat_001", "St_001", "St_001", "St_002"})
    ASSERT_TRUE(Inventory().TryStoreInBag(Make(id)));
  EXPECT_TRUE(Panel().IsShowingEquipItemId("weap_003"));
  // Mat_001 is in the bag but is no input for the slot, while St_003 would be one but is not in
  // the bag.
  EXPECT_FALSE(Panel().TryLoadStoneFromBag("Mat_001") || Panel().TryLoadStoneFromBag("St_003"));
  // Ids match regardless of case. The second call succeeds because such a stone is already loaded,
  // and takes no other from the bag.
  EXPECT_TRUE(Panel().TryLoadStoneFromBag("st_001") && Panel().TryLoadStoneFromBag("St_001"));
  EXPECT_FALSE(Panel().TryLoadStoneFromBag("St_002"));
  Tap(UpgradeButton);
  EXPECT_TRUE(Panel().TryLoadStoneFromBag("St_001"));  // the dissolving one still counts
  // Three successful calls have taken just one of the two stones.
  EXPECT_EQ(Inventory().GetBagItemCount(ItemOf("St_001")), 1);
}

TEST_F(Forge, ItClosesWhenAMapOpensAndReturnsTheStone) {
  Load("St_003");
  BattleModeController::Require().EnterMap("park");
  Hold(1);
  EXPECT_FALSE(Panel().IsOpen());
  EXPECT_EQ(InWarehouse("St_003"), 1);
}

TEST_F(Forge, EveryPieceAndStoneTraitFitsItsField) {
  // Shows the piece and fails for each label whose text does not fit, naming that text.
  const auto expectFit = [&](const EquipItemPtr& shown) {
    Panel().Open(EquipUpgradePanelContext{{}, shown});
    for (const Label* label : Panel().Object().FindChild("Content")->FindAllInChildren<Label>())
      EXPECT_FALSE(label->Cut()) << label->Text();
  };
  for (const ItemData* item : Inventory().catalogue.GetAllItemDefinitions()) {
    if (dynamic_cast<const EquipmentData*>(item)) expectFit(std::make_shared<EquipItemRuntime>(item));
    const auto* stone = dynamic_cast<const UpgradeStoneData*>(item);
    if (!stone) continue;
    for (const CharacterTraitDefinitionSO* trait : stone->traitPool) {
      // Traits are put on the same piece one after another, without stones or gold, so that each
      // text of each pool is measured.
      piece->ApplyCopiedAffixes({}, {{trait, "trait"}}, true);
      expectFit(piece);
    }
  }
}

TEST_F(Forge, AnAdPaysInStones) {
  Tap("#ClaimOfferButton");
  Hold(1);
  // Which of the three kinds is paid is left open, so only their sum is checked.
  EXPECT_GT(Owned("St_002") + Owned("St_003") + Owned("St_015"), 0);
}

// Every unit that disappears became an affix or the extra slot, and all gold spent bought or cleared an
// affix.
TEST_F(Forge, RandomUseLosesNothingButWhatWasPaid) {
  std::mt19937 random(7);
  const auto draw = [&](size_t end) { return random() % end; };
  constexpr const char* Materials[] = {"St_001", "St_003", "St_015", "St_022", "Ore_001", "Mat_001"};
  for (const char* id : Materials) {
    // Stacks of 1, 4, 7 and 10 units, so that transfers meet both small and large ones.
    for (int stack = 0; stack < 4; ++stack) Inventory().KeepInWarehouse(Make(id, 1 + stack * 3));
    Inventory().TryStoreInBag(Make(id));
  }
  const auto units = [&] {
    int sum = 0;
    for (const char* id : Materials) sum += Owned(id);
    return sum;
  };
  Gift("Level", 10);
  SetGold(100'000);
  WearInSheet();
  // Counted and not calculated, so the balance does not depend on how much of the goods found
  // room.
  const int unitsAtStart = units();
  int clears = 0;
  for (int step = 0; step < 1500 && !HasFailure(); ++step) {
    if (!Panel().IsOpen()) Open();
    auto& store = *Panel().Object().FindInChildren<InventoryViewController>();
    if (step % 40 == 0) store.SelectType(ItemType::Material);
    if (step % 40 == 30) store.SelectPortableContainerSilently(PortableContainerKind::MainBag);
    // May strike while stones are loaded or dissolving; the next step opens the panel again.
    if (step % 97 == 96) Panel().Close();
    if (step % 300 == 299) {
      ASSERT_TRUE(SaveManager::Require().SaveCurrent() && SaveManager::Require().LoadCurrent());
      Hold(0.5f);
      // After loading, the hero wears a new object. Counts taken from the old one would no longer
      // follow the upgrades.
      piece = Hero()->Equipments().at(0);
      Open();
    }
    const bool unloads = draw(4) == 0;
    ItemGrid &grid = *store.GetCurrentPrimaryGrid(), &slot = Slot();
    ItemGrid &from = unloads ? slot : grid, &to = unloads ? grid : slot;
    if (const auto& items = from.GridData()->Items(); !items.empty()) {
      const ItemPtr item = items[draw(items.size())];
      const Vec2Int cell{int(draw(8)), int(draw(6))};
      // CanPickUp is asked first, as for a real drag, because a stone being consumed must stay
      // where it is. A refused transfer is fine, since the totals below hold either way.
      if (from.CanPickUp(item)) ItemTransfer(from, to, item, cell, false).TryCommit();
    }
    const int affixes = piece->CurrentAffixCount();
    if (draw(5) == 0) Panel().GetUpgradeButtonRect()->Object().Get<Button>().Click();
    const int added = piece->CurrentAffixCount();
    // Clears only if the click above added nothing, and only if there is an affix to clear.
    if (draw(20) == 0 && added > 0 && affixes == added)
      Panel().Object().FindDescendant("ClearButton")->Get<Button>().Click();
    // No time passes between the two counts, so the difference is due to this click alone: 1 for a
    // clear, 0 for a refused one.
    clears += added - piece->CurrentAffixCount();
    Hold(0.05f);

    // Cleared affixes were bought too. With 3 on the piece after 2 clears, 5 were bought, so the
    // gold must be 100'000 - 500 - 100 = 99'400, and 5 units are gone, or 6 once an ore was used.
    const int bought = piece->CurrentAffixCount() + clears;
    ASSERT_EQ(Gold(), 100'000 - 100 * bought - 50 * clears) << step;
    ASSERT_EQ(units(), unitsAtStart - bought - int(piece->HasForgedExtraAffixSlot())) << step;
    // Whatever the random transfers tried, the slot is empty or holds a valid input; Mat_001 must
    // never get in.
    ASSERT_TRUE(!slot.GridData()->ItemAt(0, 0) || StoneSlot::IsInput(Slot().Loaded()->Data()));
  }
  // Ensures that the run really bought and cleared affixes and did not merely keep its totals by
  // doing nothing.
  EXPECT_GT(clears, 10);
}

}  // namespace
