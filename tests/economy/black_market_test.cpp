/*
 * Checks the black market from the making of its offers to purchases, refreshes and saves. Offered
 * builds generators from the fixture's own settings and leaves the market alone; other tests go
 * through Market(), which holds the current stock. Chance is met by looking at many sets of offers
 * or by scripting the draw. Tests that call Kill keep copies and numbers from before it and look
 * up the market again afterwards.
 */
#include "driver/save_audit.h"
#include "economy/building_manager.h"
#include "economy/collection_buff_service.h"
#include "economy/market/black_market_manager.h"
#include "economy/market/offer_generator.h"
#include "engine/core/random.h"
#include "shell/modes/battle_mode_controller.h"
#include "support/ad_test.h"

namespace {

struct BlackMarket : AdTest {
  static BlackMarketManager& Market() { return BlackMarketManager::Require(); }
  static InventoryManager& Inventory() { return InventoryManager::Require(); }
  // Collects from the whole catalogue, which includes what raises the daily refreshes above 20.
  static void CollectRefreshBonus() {
    CollectionBuffService::Require().DebugCollectAll(Inventory().catalogue.GetAllItemDefinitions());
  }

  // Goes through real map entries. Each round ends in the main menu, so the next one starts from
  // there.
  void EnterMaps(int count) {
    for (int i = 0; i < count; ++i) {
      BattleModeController::Require().EnterMap("park");
      Frame();
      BattleModeController::Require().ExitToMainMenu();
      Hold(0.5f);
    }
  }

  // The items of many sets of offers.
  std::vector<const ItemData*> Offered(BlackMarketCategory category, int shopLevel) const {
    // The 30 sets made here are the factor in the sizes that tests expect, such as 30 * 6 for six
    // pieces of equipment in a set.
    std::vector<const ItemData*> items;
    for (int i = 0; i < 30; ++i)
      for (const BlackMarketOfferPtr& offer :
           OfferGenerator{settings, Inventory().catalogue, shopLevel}.Generate())
        if (offer->category == category) items.push_back(BlackMarketManager::TryGetItem(*offer));
    return items;
  }

  // Starts with the defaults of the type, not the game's own definition, so a test can change
  // weights without touching shared data.
  BlackMarketSettingsSO settings;
  std::string reason;
};

TEST_F(BlackMarket, EquipmentFollowsTheShopLevelUntilTheLateGame) {
  // The range is two levels either way, but not below 1: shop level 10 gives 8 to 12, and level 1
  // gives 1 to 3. Level 17 stops at 18, and from 19 on the range stays 15 to 20.
  const struct {
    int shopLevel, low, high;
  } cases[] = {{1, 1, 3}, {10, 8, 12}, {17, 15, 18}, {19, 15, 20}, {30, 15, 20}};
  for (const auto& [shopLevel, low, high] : cases) {
    const auto items = Offered(BlackMarketCategory::Equipment, shopLevel);
    ASSERT_EQ(items.size(), 30u * 6) << shopLevel;
    for (const ItemData* item : items) {
      const int level = GetEffectiveRequiredLevel(*item);
      // From shop level 19 on, legendary pieces are held to a stricter lower bound of 19 in place
      // of the range.
      const bool highTier = shopLevel >= 19 && item->rarity == Rarity::Legendary;
      EXPECT_TRUE(highTier ? level >= 19 : low <= level && level <= high)
          << item->itemID << " at " << shopLevel;
    }
  }
}

TEST_F(BlackMarket, EveryLevelOfBothPhasesHasAFullStock) {
  settings = *Definitions::Find<BlackMarketSettingsSO>("BlackMarketSettings");
  for (int level = 1; level <= 50; ++level) {
    // Levels above the cap belong to the second phase, which must be open before their offers are
    // made. Later rounds ask for it again, so the result is ignored.
    if (level > IGameProgress::FirstPhaseLevelCap) SaveManager::Require().UnlockGamePhase(2);
    const BlackMarketOffers offers = OfferGenerator{settings, Inventory().catalogue, level}.Generate();
    EXPECT_EQ(offers.size(), 24u) << level;
    // A legendary item may be offered singly but not in larger numbers.
    for (const BlackMarketOfferPtr& offer : offers)
      EXPECT_TRUE(offer->count == 1 || Inventory().FindItemById(offer->itemId)->rarity != Rarity::Legendary);
  }
}

TEST_F(BlackMarket, OffersOnlyTheBuildingMaterialsThatANextLevelNeeds) {
  // levels[0] holds the cost of the first level, which is the next one as long as nothing has been
  // built.
  std::set<std::string> needed;
  for (const auto* building : BuildingManager::Require().GetDefinitionsSnapshot())
    for (const auto& cost : building->levels[0].materialCosts) needed.insert(cost.item->itemID);
  for (int i = 0; i < 10; ++i) {
    Market().RegenerateOffers(false);
    for (const BlackMarketOfferPtr& offer :
         Market().GetOffersByCategory(BlackMarketCategory::BuildingMaterial)) {
      EXPECT_TRUE(needed.contains(offer->itemId)) << offer->itemId;
      EXPECT_TRUE(offer->count >= 2 && offer->count <= 6) << offer->count;
    }
  }
}

TEST_F(BlackMarket, RarityWeightsExcludeAndFallBackToUniform) {
  // With a weight for rare alone, no other rarity may appear. Without weights the choice must
  // still fill the four places of each set instead of finding nothing.
  settings.choice.upgradeStoneRarityWeights = {.rare = 1};
  for (const ItemData* stone : Offered(BlackMarketCategory::UpgradeStone, 1))
    EXPECT_EQ(stone->rarity, Rarity::Rare);
  settings.choice.upgradeStoneRarityWeights = {};
  EXPECT_EQ(Offered(BlackMarketCategory::UpgradeStone, 1).size(), 30u * 4);
}

TEST_F(BlackMarket, PricesCountLevelAndAffixesAndSaturate) {
  EquipmentData piece;
  piece.price = 100;
  piece.requiredLevel = 2;
  // The script replaces the random draw while the price is calculated, so the two ends of its
  // range, 0 and 1, give the fixed prices 260 and 424.
  const auto priceAt = [&](float draw) {
    const Random::Script script({draw});
    return OfferGenerator{settings, Inventory().catalogue, 1}.CalculatePrice(piece, 2);
  };
  EXPECT_EQ(priceAt(0), 260);
  EXPECT_EQ(priceAt(1), 424);
  // Level and affixes would lift this base price beyond the range of int, so the result must stop
  // at the maximum instead of wrapping round.
  piece.price = std::numeric_limits<int>::max();
  EXPECT_EQ(priceAt(0), piece.price);
}

TEST_F(BlackMarket, ABoughtPieceCarriesTheOfferedAffixesAfterARestart) {
  Gift("Gold", 100000);
  // Looks through the current offers at each call, because regenerating or restarting replaces
  // them. Null means that no offer has rolled affixes.
  const auto findRolled = [] {
    const auto found = std::ranges::find_if(Market().Offers(), &BlackMarketOffer::RolledAffixCount);
    return found == Market().Offers().end() ? nullptr : *found;
  };
  for (int i = 0; i < 50 && !findRolled(); ++i) Market().RegenerateOffers(false);
  ASSERT_TRUE(findRolled());
  // A copy, since the offer itself is gone after the restart and its successor is marked as sold
  // by the purchase.
  const BlackMarketOffer shown = *findRolled();
  SaveManager::Require().SaveCurrent();
  Kill();

  const int64_t gold = Gold();
  ASSERT_TRUE(Market().TryBuy(findRolled(), reason)) << reason;
  EXPECT_EQ(Gold(), gold - shown.priceGold);
  EXPECT_TRUE(findRolled()->soldOut);
  const EquipItemPtr piece =
      EquipItemRuntime::From(Inventory().GetInventoryList(ItemType::Equipment)[0]->Items().back());
  // The counts must agree before the loop uses the offer's indices on the piece.
  ASSERT_EQ(piece->CurrentAffixCount(), shown.RolledAffixCount());
  for (size_t i = 0; i < shown.equipmentAffixes.size(); ++i) {
    EXPECT_EQ(piece->Affixes()[i].targetStat, shown.equipmentAffixes[i].targetStat);
    EXPECT_EQ(piece->Affixes()[i].value, shown.equipmentAffixes[i].value);
  }
}

TEST_F(BlackMarket, ARefusedPurchaseChangesNothing) {
  using enum BlackMarketCategory;
  // With the storage full, the last case fails for lack of space. Its price of 100 is affordable
  // while 501 is not, so the check of the gold doesn't stop it earlier.
  FillStorageWith(ItemOf("Cons_001"));
  const std::pair<BlackMarketOffer, const char*> cases[] = {
      {{.itemId = " "}, "商品无效。"},
      {{.itemId = "Bld_100", .count = 0}, "商品已售罄。"},
      {{.itemId = "Gone"}, "找不到商品定义。"},
      {{.itemId = "Bld_100", .category = Equipment}, "商品尚未解锁。"},
      {{.itemId = "Bld_100", .priceGold = 501}, "金钱不足。"},
      {{.itemId = "Cons_001", .category = Consumable, .priceGold = 100}, "仓库空间不足。"},
  };
  for (const auto& [offer, refusal] : cases) {
    Market().RestoreOffers({std::make_shared<BlackMarketOffer>(offer)});
    // Taken after the offer is put in, so that a difference can come from the purchase alone.
    const std::string before = SaveAudit::TextOfGame();
    EXPECT_FALSE(Market().TryBuy(Market().Offers()[0], reason));
    EXPECT_EQ(reason, refusal);
    EXPECT_EQ(SaveAudit::TextOfGame(), before) << refusal;
  }
}

TEST_F(BlackMarket, FourMapEntriesSinceTheLastRefreshRenewTheOffers) {
  EnterMaps(3);
  ASSERT_TRUE(Market().TryRefresh(reason));
  EXPECT_EQ(Gold(), 400);
  // The offers are shared pointers, so comparing them tells whether they are the same objects.
  // This copy also keeps the old ones alive, and new ones can't take their addresses.
  const BlackMarketOffers offers = Market().Offers();
  EnterMaps(3);
  EXPECT_EQ(Market().Offers(), offers);
  EXPECT_FALSE(See("#BlackMarketButton/RedDot"));
  EnterMaps(1);
  EXPECT_NE(Market().Offers(), offers);
  EXPECT_TRUE(See("#BlackMarketButton/RedDot"));
  // Seven entries added one refresh each to the daily 20, and one was spent. The extra ones don't
  // outlast the day.
  EXPECT_EQ(Market().ManualRefreshCount(), 20 + 7 - 1);
  AdvanceWallClock(std::chrono::hours(24));
  EXPECT_EQ(Market().ManualRefreshCount(), 20);
}

TEST_F(BlackMarket, ARestartKeepsEverythingAndAddsNoRefreshes) {
  CollectRefreshBonus();
  const int allowance = Market().ManualRefreshCount();
  ASSERT_GT(allowance, 20);
  for (int i = 0; i < 5; ++i) Market().NotifyBattleMapEntered();
  ASSERT_TRUE(Market().TryBuy(Market().Offers()[0], reason)) << reason;
  const std::string before = SaveAudit::TextOfGame();
  // Restarts twice, so that anything added by loading would show in the second round too.
  for (int i = 0; i < 2; ++i) {
    SaveManager::Require().SaveCurrent();
    Kill();
    EXPECT_EQ(Market().ManualRefreshCount(), allowance + 5);
    EXPECT_EQ(SaveAudit::TextOfGame(), before);
  }
  CollectionBuffService::Require().DebugClearAllCollections();
  // The collection's share falls away, but the five refreshes earned by entering maps stay: 20 +
  // 5.
  EXPECT_EQ(Market().ManualRefreshCount(), 25);
}

TEST_F(BlackMarket, AnotherAccountInheritsNeitherOffersNorCollection) {
  // The other account is saved before the bonus and the map entry, so loading it must bring back
  // neither.
  ASSERT_TRUE(SaveManager::Require().SaveForAccount("taptap", "other"));
  CollectRefreshBonus();
  Market().NotifyBattleMapEntered();
  ASSERT_TRUE(SaveManager::Require().LoadForAccount("taptap", "other"));
  EXPECT_TRUE(Market().Offers().empty());
  EXPECT_EQ(Market().ManualRefreshCount(), 20);
  EXPECT_TRUE(CollectionBuffService::Require().GetCollectedItems().empty());
}

}  // namespace
