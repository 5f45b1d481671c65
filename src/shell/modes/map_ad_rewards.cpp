/*
 * Puts ad offers into result dialogs, pays them out once the ad is granted, and keeps the
 * experience bonus of the current map. An offer has two parts: the data for the button, and a
 * handler stored in the dialog that does the granting later. The handlers capture this, so the
 * object must outlive the dialog. They also work from the bag, the map run and the vehicle
 * capacity as they are at the grant, not from amounts remembered by the offer.
 */
#include "shell/modes/map_ad_rewards.h"

#include <algorithm>

#include "battle/panels/battle_result_panel.h"
#include "economy/vehicles/vehicle_inventory_manager.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "inventory/inventory_manager.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"
#include "map/map_controller.h"
#include "map/traps/claimed_vehicles.h"
#include "persistence/save/save_manager.h"
#include "shell/modes/battle_mode_controller.h"

namespace {

bool HasAnyBagItems() { return !InventoryManager::Require().BagInventoryData()->Items().empty(); }

// What the bag has gained on the land, but at least the minimum.
int64_t EvacuationGold(const MapController& map, int64_t entryBagValue) {
  // A negative entry value counts as 0. With 1000 at entry, 1500 now and a minimum of 800, the
  // gain of 500 is raised to 800; a bag that lost value also yields the minimum.
  const int64_t gained = BattleResultPanel::GetCurrentBagTotalValue() - std::max<int64_t>(entryBagValue, 0);
  return std::max<int64_t>(gained, map.settings.successfulEvacuationMinimumAdGoldReward);
}

size_t VehicleRoom() { return size_t(VehicleInventoryManager::Require().RemainingCapacity()); }

}  // namespace

void MapAdRewards::OfferEvacuationGold(BattleResultPanelContext& result, const std::string& nodeId) const {
  if (!showRewardedAdOnSuccessfulEvacuation) return;
  const int64_t gold = EvacuationGold(*modes_.mapController, result.extractionStartBagValue);
  // A gain that happens to equal the minimum is worded as the minimum too.
  const bool isMinimum = gold == modes_.mapController->settings.successfulEvacuationMinimumAdGoldReward;
  result.adRewardOffer = {.rewardId = "successful_evacuation:" + (IsBlank(nodeId) ? "unknown" : nodeId),
                          .kind = AdRewardKind::SuccessfulEvacuationReward,
                          .buttonText = fmt::format("{}{}{}", successfulEvacuationRewardButtonText,
                                                    isMinimum ? "，至少" : "：", gold),
                          .claimedButtonText = successfulEvacuationRewardClaimedText,
                          .sourceId = nodeId};
  // The entry value is copied into the handler, since the dialog context is only a reference here
  // and may be gone when the ad finishes.
  result.adRewardGrantedAction = [this,
                                  entryValue = result.extractionStartBagValue](const AdRewardOffer& offer) {
    HandleSuccessfulEvacuationAdRewardGranted(offer, entryValue);
  };
}

void MapAdRewards::HandleSuccessfulEvacuationAdRewardGranted(const AdRewardOffer& offer,
                                                             int64_t entryBagValue) const {
  // Uses the same formula as the button text, so the two amounts agree as long as the bag and the
  // settings don't change in between.
  const int64_t gold = EvacuationGold(*modes_.mapController, entryBagValue);
  ResourceService* wallet = ResourceService::Instance();
  if (!wallet) {
    Log::Warning("BattleModeController",
                 "Successful evacuation ad reward skipped: ResourceService is missing. rewardId={}",
                 offer.rewardId);
    return NotificationPanel::Push("金币服务未初始化，额外奖励发放失败");
  }
  if (!wallet->Add(ResourceType::Gold, gold, "SuccessfulEvacuationAdReward:" + offer.rewardId)) {
    Log::Warning("BattleModeController",
                 "Successful evacuation ad reward add gold failed. rewardId={}, bonusGold={}", offer.rewardId,
                 gold);
    return NotificationPanel::Push("额外金币奖励发放失败");
  }
  // Reached only after the gold was added, so a failed payout isn't recorded as a claim.
  SaveManager::Require().RecordRewardedAdSharedOfferClaim(true);
  Log::Info("BattleModeController", "Successful evacuation ad reward granted. rewardId={}, bonusGold={}",
            offer.rewardId, gold);
  UIAudio::PlayJingle(AdRewardSound);
  NotificationPanel::Push(fmt::format("额外获得{}金币", gold));
}

void MapAdRewards::OfferKeepingBag(BattleResultPanelContext& result) const {
  const bool hasItems = HasAnyBagItems();
  const size_t beasts = modes_.mapController->run.claimedBeastTrapVehicles.size();
  // Only beasts that fit into the vehicle inventory can be kept: with 5 claimed and room for 3,
  // the button promises 3. With an empty bag and no room, no offer is made.
  const size_t kept = std::min(beasts, VehicleRoom());
  if (!showRewardedAdOnBattleFailureKeepBag || (!hasItems && kept == 0)) return;
  const std::string beastsText =
      kept == beasts ? "观看广告保留捕获异兽" : fmt::format("观看广告保留{}只捕获异兽", kept);
  result.adRewardOffer = {
      .rewardId = "battle_failure_keep_bag",
      .kind = AdRewardKind::BattleFailureKeepBag,
      .buttonText = hasItems ? battleFailureKeepBagRewardButtonText : beastsText,
      .claimedButtonText = hasItems ? battleFailureKeepBagRewardClaimedText : "捕获异兽已保留"};
  result.adRewardGrantedAction = [this](const AdRewardOffer&) {
    HandleBattleFailureKeepBagAdRewardGranted();
  };
}

// The dialog notes the reward itself, and then doesn't empty the bag when it closes.
void MapAdRewards::HandleBattleFailureKeepBagAdRewardGranted() const {
  MapRun& run = modes_.mapController->run;
  // The label and the comparison with the free room are taken before the grant, because granting
  // works on the same run and fills that room.
  const std::string label = ClaimedVehicles::GetClaimedVehicleSourceLabel(run);
  const bool someAreLost = run.claimedBeastTrapVehicles.size() > VehicleRoom();
  const int granted = ClaimedVehicles::GrantClaimedBeastTrapVehiclesToInventory(run, someAreLost);
  modes_.TrySaveCurrent("bag kept");
  UIAudio::PlayJingle(AdRewardSound);
  NotificationPanel::Push(granted == 0 ? "已保留背包物品"
                                       : (HasAnyBagItems() ? "已保留背包物品和" : "已保留") + label);
}

void MapAdRewards::ActivateRewardedAdMapExpBonusForCurrentMap(const std::string& mapId) {
  // Cleared first, so that a bonus from an earlier map doesn't live on when there is none to
  // consume for this one.
  ClearExpBonus();
  SaveManager::Require().rewardedAds.TryConsumeRewardedAdMapExpBonusForMap(mapId, expBonusPercent_);
}

int MapAdRewards::ApplyCurrentMapRewardedAdExpBonus(int baseExp) const {
  if (baseExp <= 0 || !HasCurrentMapRewardedAdExpBonus()) return std::max(baseExp, 0);
  // The fraction is added to 1 before multiplying: 50 experience with a bonus of 0.2 gives 1.2 *
  // 50 = 60. Zero or negative input never gets here and returns 0.
  return RoundToInt((1 + expBonusPercent_) * float(baseExp));
}
