/*
 * Decides which red dots are lit by asking the managers, and caches each answer in states_.
 * Manager events lead to Refresh, which evaluates the condition again and tells listeners about a
 * change, while IsActive normally just reads the cache. OnEnable ties each event to the dots it
 * can affect.
 */
#include "shell/red_dot_service.h"

#include <algorithm>

#include "basics/resources.h"
#include "characters/player_manager.h"
#include "economy/building_manager.h"
#include "economy/market/black_market_manager.h"
#include "inventory/inventory_manager.h"
#include "persistence/save/save_manager.h"

namespace {

bool EvaluateRedDot(RedDotType type) {
  // The checks require somewhere to write their reason for a refusal; only their yes or no is
  // used.
  std::string reason;
  switch (type) {
    case RedDotType::BuildingUpgradeable: {
      const BuildingManager& buildings = BuildingManager::Require();
      return std::ranges::any_of(buildings.GetRuntimeStatesSnapshot(), [&](const BuildingRuntimeData& state) {
        return buildings.CanUpgrade(state.buildingId, reason);
      });
    }
    case RedDotType::RecruitAvailable: {
      const PlayerManager& players = PlayerManager::Require();
      return std::ranges::any_of(players.sourcePlayerSOList, [&](const CharacterStatTemplateSO* hero) {
        return players.CanRecruit(hero, reason);
      });
    }
    case RedDotType::BlackMarketAutoRefreshed:
      return BlackMarketManager::Require().HasUnviewedAutoRefresh();
    case RedDotType::RewardedAdDailyRewardAvailable:
      // One claimable tier is enough to light the dot.
      return std::ranges::any_of(RewardedAdCounters::TierThresholds, [&](int ads) {
        return SaveManager::Require().rewardedAds.CanClaimRewardedAdDailyReward(ads, reason);
      });
    case RedDotType::None:
      break;
  }
  return false;
}

}  // namespace

bool RedDotService::IsActive(RedDotType type) {
  // A type not yet cached is evaluated on demand, without raising OnRedDotChanged.
  if (!states_.contains(type)) states_[type] = EvaluateRedDot(type);
  return states_[type];
}

void RedDotService::Refresh(RedDotType type) {
  if (type == RedDotType::None) return;
  const bool active = EvaluateRedDot(type);
  // The first evaluation of a type raises the event even when the result is false, since there is
  // no earlier state to compare with.
  if (states_.contains(type) && states_[type] == active) return;
  states_[type] = active;
  OnRedDotChanged.Raise(type, active);
}

void RedDotService::RefreshAll() {
  using enum RedDotType;
  for (RedDotType type :
       {BuildingUpgradeable, RecruitAvailable, BlackMarketAutoRefreshed, RewardedAdDailyRewardAvailable})
    Refresh(type);
}

void RedDotService::OnEnable() {
  using enum RedDotType;
  Listen(BuildingManager::Require().OnBuildingUpgraded, [this](const std::string&, int) { RefreshAll(); });
  Listen(InventoryManager::Require().OnWarehouseChanged, [this] { Refresh(BuildingUpgradeable); });
  Listen(PlayerManager::Require().OnOwnedCharactersChanged, [this] { Refresh(RecruitAvailable); });
  Listen(ResourceService::Require().OnResourceChanged, [this](ResourceType type, int64_t, int64_t) {
    // Changes of other resources are ignored, so they don't cost an evaluation of every condition.
    if (type == ResourceType::Gold) RefreshAll();
  });
  Listen(SaveManager::Require().LoadCompleted, [this] { RefreshAll(); });
  // The daily ad reward is read from the save manager, so a completed save serves as its signal to
  // look again.
  Listen(SaveManager::Require().SaveCompleted, [this] { Refresh(RewardedAdDailyRewardAvailable); });
  Listen(BlackMarketManager::Require().AutoRefreshNoticeChanged,
         [this] { Refresh(BlackMarketAutoRefreshed); });
}
