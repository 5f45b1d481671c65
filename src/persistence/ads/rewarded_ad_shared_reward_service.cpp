/*
 * Takes a shared ad offer from the check to the payout. ClaimReward runs CanClaimReward, stores a
 * copy of the definition as the pending claim and requests the ad; the answer arrives in
 * FinishClaim, which clears the pending claim, grants if the ad was watched and then records the
 * claim time. The cooldown is derived from that one time, whichever definition was claimed.
 * GrantReward repeats none of the checks, so CanGrantReward has to pass before it.
 */
#include "persistence/ads/rewarded_ad_shared_reward_service.h"

#include <fmt/format.h>

#include <algorithm>

#include "basics/refusal.h"
#include "basics/tutorial_guide.h"
#include "economy/tools/tool_resource_manager.h"
#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "engine/core/text.h"
#include "inventory/inventory_manager.h"
#include "persistence/ads/reward_items.h"
#include "persistence/save/save_manager.h"

namespace {

std::string GrantItems(const RewardedAdRewardDefinition& reward) {
  RewardedAdItemRewards entries = reward.BuildConfiguredItemRewards();
  // Drawn before anything is stored, so the returned text names the item actually paid. Of three
  // entries, the random mode pays one, FixedSingle the first and GrantAllConfiguredItems all
  // three. The list must not be empty here, which CanGrantReward ensures.
  if (reward.IsRandomItemChoice()) entries = {Random::Pick(entries)};
  if (reward.itemGrantMode == RewardedAdItemGrantMode::FixedSingle) entries.resize(1);
  for (const RewardedAdItemRewardEntry& entry : entries) StoreRewardItems(*entry.itemData, entry.itemCount);
  return DescribeItemRewards(entries);
}

}  // namespace

int RewardedAdSharedRewardService::GetRemainingCooldownSeconds() {
  const int64_t lastClaim = SaveManager::Require().rewardedAds.RewardedAdSharedOfferLastClaimUnixTime();
  const int64_t passed = Clock::UnixSeconds() - lastClaim;
  if (lastClaim <= 0 || passed < 0) return 0;  // a claim in the future: the clock was set back since
  // The minimum is taken in 64 bits before the cast, so a very old claim cannot overflow int. 50
  // seconds after a claim 130 are left, after 180 or more none.
  return CooldownSeconds - int(std::min<int64_t>(passed, CooldownSeconds));
}

AdRewardOffer RewardedAdSharedRewardService::BuildAdOffer(const RewardedAdRewardDefinition* definition) {
  // A null definition still yields an offer with the default button text. The button is not hidden
  // after the reward, since the offer returns when the cooldown ends.
  return {.rewardId = definition ? definition->RewardId() : "",
          .kind = AdRewardKind::SharedOfferReward,
          .buttonText = definition ? definition->ButtonText() : RewardedAdRewardDefinition::DefaultButtonText,
          .claimedButtonText = "领取中",
          .hideButtonAfterRewarded = false};
}

bool RewardedAdSharedRewardService::CanClaimReward(const RewardedAdRewardDefinition* definition,
                                                   std::string& reason, AdRewardResult& blockedResult) const {
  reason.clear();
  // Stands for every refusal except a running claim or cooldown, which pass with time and give
  // NotReady.
  blockedResult = AdRewardResult::NotAvailable;
  if (ITutorialGuide::IsPresenting()) return Refuse(reason, "新手教程期间暂不开放");
  if (!definition) return Refuse(reason, "广告奖励未配置");
  if (const int cooldown = GetRemainingCooldownSeconds(); IsClaimInProgress() || cooldown > 0) {
    blockedResult = AdRewardResult::NotReady;
    return Refuse(reason, IsClaimInProgress() ? "广告奖励领取中，请稍候"
                                              : fmt::format("广告奖励冷却中: {}s", cooldown));
  }
  if (!CanGrantReward(*definition, reason)) return false;
  if (IRewardedAds::CanOffer(BuildAdOffer(definition))) return true;
  return Refuse(reason, GetRewardedAdResultMessage(AdRewardResult::NotAvailable));
}

void RewardedAdSharedRewardService::ClaimReward(const RewardedAdRewardDefinition* definition,
                                                Completed completed) {
  std::string reason;
  AdRewardResult blockedResult;
  if (!CanClaimReward(definition, reason, blockedResult)) {
    if (completed) completed(blockedResult, reason);
    return;
  }
  // Set before the request because ShowRewardedAd can complete before it returns, and FinishClaim
  // dereferences this value. Being a copy, it also frees the caller from keeping its definition
  // while the ad plays.
  pendingDefinition_ = *definition;
  StateChanged.Raise();
  IRewardedAds::Current()->ShowRewardedAd(
      BuildAdOffer(PendingDefinition()),
      [service = Ref(*this), completed = std::move(completed)](const AdRewardOffer&, AdRewardResult result) {
        // The service can be gone by the time the ad is answered, hence the test.
        if (service) service->FinishClaim(result, completed);
      });
}

void RewardedAdSharedRewardService::FinishClaim(AdRewardResult result, const Completed& completed) {
  // Cleared before anything is raised or called, so that listeners and the callback see no claim
  // in progress and can start the next one.
  const RewardedAdRewardDefinition definition = *std::exchange(pendingDefinition_, std::nullopt);
  const bool watched = result == AdRewardResult::Rewarded;
  const std::string text = watched ? GrantReward(definition) : GetRewardedAdResultMessage(result);
  // Only a watched ad starts the cooldown; after a failed one the player can try again at once.
  // The grant has run by now, so a save made here can include it.
  if (watched) SaveManager::Require().RecordRewardedAdSharedOfferClaim(true);
  StateChanged.Raise();
  if (completed) completed(result, text);
}

bool RewardedAdSharedRewardService::CanGrantReward(const RewardedAdRewardDefinition& definition,
                                                   std::string& reason) {
  if (definition.rewardType == RewardedAdRewardContentType::Item) {
    if (!InventoryManager::HasInstance()) return Refuse(reason, "背包系统未初始化");
    // Judged after filtering, so an item with count 0 is refused as not configured.
    return !definition.BuildConfiguredItemRewards().empty() || Refuse(reason, "广告奖励物品未配置");
  }
  if (definition.rewardType == RewardedAdRewardContentType::Tool) {
    if (!ToolResourceManager::ResolveInstance()) return Refuse(reason, "工具系统未初始化");
    // The text is empty exactly when the tool is missing or its count is not positive, so it
    // serves as the validity test.
    return !definition.DescribeTools().empty() || Refuse(reason, "广告奖励工具未配置");
  }
  if (!ResourceService::HasInstance()) return Refuse(reason, "资源系统未初始化");
  return definition.resourceAmount > 0 || Refuse(reason, "广告奖励数量无效");
}

std::string RewardedAdSharedRewardService::GrantReward(const RewardedAdRewardDefinition& definition) {
  if (definition.rewardType == RewardedAdRewardContentType::Item) return "获得 " + GrantItems(definition);
  if (definition.rewardType == RewardedAdRewardContentType::Tool) {
    ToolResourceManager::ResolveInstance()->AddQuantity(definition.toolDefinition, definition.toolCount);
    return "获得 " + definition.DescribeTools();
  }
  ResourceService::Require().Add(definition.resourceType, definition.resourceAmount,
                                 "RewardedAdSharedReward:" + definition.RewardId());
  // Rewords the offer as a result: "奖励 5 个 X" becomes "获得 5 个 X". A configured description passes
  // through here too.
  return "获得 " + Replace(definition.DescriptionText(), "奖励 ", "");
}
