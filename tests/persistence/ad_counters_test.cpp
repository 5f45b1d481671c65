/*
 * Checks the daily rewards for watched ads: tiers by number of views, item slots, the map
 * experience bonus and collectibles. Each test counts views, claims through ClaimTier or
 * ClaimItems, which return the summary or the refusal as text, and moves the wall clock by a day
 * to open the claims again.
 */
#include <algorithm>

#include "items/building_material_data.h"
#include "support/ad_test.h"
#include "support/fake_collection.h"

namespace {

using namespace std::chrono_literals;

struct AdCountersTest : AdTest {
  // The summary, or the reason of the refusal.
  static std::string ClaimTier(int requiredAds) {
    std::string summary, reason;
    return Counters().TryClaimRewardedAdDailyReward(requiredAds, summary, reason) ? summary : reason;
  }
  static std::string ClaimItems(int slot) {
    std::string summary, reason;
    return Counters().TryClaimRewardedAdDailyItemReward(slot, summary, reason) ? summary : reason;
  }
};

TEST_F(AdCountersTest, TiersPayOnceADayAndTheirBonusOutlastsIt) {
  CountViews(4);
  EXPECT_EQ(ClaimTier(4), "无效的广告奖励档位");
  EXPECT_EQ(ClaimTier(5), "今日广告次数不足");
  EXPECT_EQ(ClaimTier(3), "获得5次地图经验加成");
  CountViews(1);
  EXPECT_EQ(ClaimTier(5), "获得5次地图经验加成");
  EXPECT_EQ(ClaimItems(1), "获得 回声石 x2");
  Kill();
  EXPECT_EQ(ClaimTier(3), "该档广告奖励今日已领取");
  EXPECT_EQ(ClaimItems(1), "该每日广告奖励今日已领取");
  EXPECT_EQ(ClaimItems(3), "无效的每日广告物品奖励");
  EXPECT_EQ(Owned("St_015"), 2);

  AdvanceWallClock(24h);
  EXPECT_EQ(Counters().RewardedAdTodayCount(), 0);
  // Two tiers of 5 entries each; the new day resets the views and claims but not these, and the
  // next claim makes them 15.
  EXPECT_EQ(Counters().RewardedAdMapExpBonusRemainingMapEntries(), 10);
  CountViews(3);
  EXPECT_EQ(Counters().RewardedAdTotalCount(), 8);
  EXPECT_EQ(ClaimTier(3), "获得5次地图经验加成");
  EXPECT_EQ(ClaimItems(1), "获得 回声石 x2");
  EXPECT_EQ(Counters().RewardedAdMapExpBonusPercent(), 1);

  float bonus = 0;
  for (const char* mapId : {" ", "Tutorial_Intro"})
    EXPECT_FALSE(Counters().TryConsumeRewardedAdMapExpBonusForMap(mapId, bonus));
  EXPECT_EQ(Counters().RewardedAdMapExpBonusRemainingMapEntries(), 15);
}

struct AlmostCompleteCollection : FakeCollection {
  bool IsCollected(std::string_view itemID) const override { return itemID != missing; }
  std::string missing;
};

TEST_F(AdCountersTest, TheTenthAdPaysAMissingCollectibleOrAnyOnceAllAreCollected) {
  const auto materials = Definitions::All<BuildingMaterialItemData>();
  // Needs at least one collectible among the materials; the double dereference goes from the
  // iterator through the stored pointer to the item.
  const ItemData& wanted = **std::ranges::find_if(materials, &BuildingMaterialItemData::isCollectible);
  AlmostCompleteCollection collection;
  collection.missing = wanted.itemID;
  CountViews(10);
  EXPECT_EQ(ClaimTier(10), "获得未收藏收藏品: " + wanted.DisplayName());
  EXPECT_EQ(Owned(wanted.itemID.c_str()), 1);

  AdvanceWallClock(24h);
  CountViews(10);
  // With nothing left uncollected any collectible may come, so just the start of the text is
  // fixed.
  collection.missing.clear();
  EXPECT_TRUE(ClaimTier(10).starts_with("获得收藏品: "));

  AdvanceWallClock(24h);
  CountViews(10);
  // A full storage must not swallow the reward; the count is taken after filling, so the
  // difference is the reward alone.
  FillStorageWith(wanted);
  const int before = Owned(wanted.itemID.c_str());
  collection.missing = wanted.itemID;
  EXPECT_EQ(ClaimTier(10), "获得未收藏收藏品: " + wanted.DisplayName());
  EXPECT_EQ(Owned(wanted.itemID.c_str()), before + 1);
}

}  // namespace
