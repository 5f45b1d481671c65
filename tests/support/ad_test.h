#pragma once
#include "basics/resources.h"
#include "engine/core/clock.h"
#include "inventory/inventory_manager.h"
#include "persistence/ads/ad_service.h"
#include "persistence/save/save_manager.h"
#include "platform/local_anythink_sdk.h"
#include "support/game_test.h"

// The real game, with ads that count as watched in the next frames unless the script is changed.
struct AdRig : GameRig {
  using Outcome = LocalAnyThinkSdk::Outcome;

  AdRig() {
    Script().outcome = Outcome::Watch;
    ResourceService::Require().Set(ResourceType::Gold, 500);  // for a building or the market
  }

  static LocalAnyThinkSdk::Script& Script() { return LocalAnyThinkSdk::Require().script; }
  // The ways in which an ad ends unwatched, each with its toast. `missed` ends the toast of an early close.
  static std::vector<std::pair<LocalAnyThinkSdk::Script, std::string>> UnwatchedAds(
      const std::string& missed) {
    return {{{.outcome = Outcome::CloseEarly}, "广告提前关闭，" + missed},
            {{.outcome = Outcome::Fail}, "广告播放失败，请稍后重试"},
            {{.ready = false}, "广告加载中，请稍后再试"}};
  }
  static RewardedAdCounters& Counters() { return SaveManager::Require().rewardedAds; }
  static int64_t Gold() { return ResourceService::Require().Get(ResourceType::Gold); }
  static const ItemData& ItemOf(const char* id) { return *InventoryManager::Require().FindItemById(id); }
  static int Owned(const char* id) { return InventoryManager::Require().GetItemCount(ItemOf(id)); }
  static void AdvanceWallClock(std::chrono::seconds by) { Clock::SetWall(Clock::Wall() + by); }
  static void CountViews(int views) {
    for (int i = 0; i < views; ++i) Counters().RecordRewardedAdViewed(false);
  }
  // Fills the bag and the warehouse pages of the item's type.
  static void FillStorageWith(const ItemData& item) {
    InventoryManager& inventory = InventoryManager::Require();
    while (inventory.TryStoreInWarehouse(inventory.catalogue.CreateRuntimeForDrop(&item))) continue;
    while (inventory.TryStoreInBag(inventory.catalogue.CreateRuntimeForDrop(&item))) continue;
  }
};

struct AdTest : testing::Test, AdRig {};
