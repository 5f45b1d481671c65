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

constexpr const char* MissingRewardText = "广告奖励未配置";
constexpr const char* GrantFailedText = "广告奖励发放失败";

bool TryGrantItems(const RewardedAdRewardDefinition& reward, std::string& summary, std::string& reason) {
  if (!InventoryManager::HasInstance()) return Refuse(reason, "背包系统未初始化");
  RewardedAdItemRewards entries = reward.BuildConfiguredItemRewards();
  if (entries.empty()) return Refuse(reason, "广告奖励物品未配置");
  if (reward.IsRandomItemChoice()) entries = {Random::Pick(entries)};
  if (reward.itemGrantMode == RewardedAdItemGrantMode::FixedSingle) entries.resize(1);
  for (const RewardedAdItemRewardEntry& entry : entries)
    if (!TryStoreRewardItems(*entry.itemData, entry.itemCount, reason)) return false;
  summary = "获得 " + DescribeItemRewards(entries);
  return true;
}

bool TryGrantTools(const RewardedAdRewardDefinition& reward, std::string& summary, std::string& reason) {
  ToolResourceManager* tools = ToolResourceManager::ResolveInstance();
  if (!tools) return Refuse(reason, "工具系统未初始化");
  if (!reward.toolDefinition || reward.toolCount <= 0) return Refuse(reason, "广告奖励工具未配置");
  if (!tools->AddQuantity(reward.toolDefinition, reward.toolCount)) return Refuse(reason, GrantFailedText);
  summary = "获得 " + reward.DescribeTools();
  return true;
}

bool TryGrantCurrency(const RewardedAdRewardDefinition& reward, std::string& summary, std::string& reason) {
  ResourceService* wallet = ResourceService::Instance();
  if (!wallet) return Refuse(reason, "资源系统未初始化");
  if (reward.resourceAmount <= 0) return Refuse(reason, "广告奖励数量无效");
  if (!wallet->Add(reward.resourceType, reward.resourceAmount, "RewardedAdSharedReward:" + reward.RewardId()))
    return Refuse(reason, GrantFailedText);
  summary = "获得 " + Replace(reward.DescriptionText(), "奖励 ", "");
  return true;
}

}  // namespace

int RewardedAdSharedRewardService::GetRemainingCooldownSeconds() {
  const int64_t lastClaim = SaveManager::Require().rewardedAds.RewardedAdSharedOfferLastClaimUnixTime();
  const int64_t passed = Clock::UnixSeconds() - lastClaim;
  if (lastClaim <= 0 || passed < 0) return 0;  // a claim in the future: the clock was set back since
  return CooldownSeconds - int(std::min<int64_t>(passed, CooldownSeconds));
}

AdRewardOffer RewardedAdSharedRewardService::BuildAdOffer(const RewardedAdRewardDefinition* definition) {
  return {.rewardId = definition ? definition->RewardId() : "",
          .kind = AdRewardKind::SharedOfferReward,
          .buttonText = definition ? definition->ButtonText() : RewardedAdRewardDefinition::DefaultButtonText,
          .claimedButtonText = "领取中",
          .hideButtonAfterRewarded = false};
}

bool RewardedAdSharedRewardService::CanClaimReward(const RewardedAdRewardDefinition* definition,
                                                   std::string& reason, AdRewardResult& blockedResult) const {
  reason.clear();
  blockedResult = AdRewardResult::NotAvailable;
  if (ITutorialGuide::IsPresenting()) return Refuse(reason, "新手教程期间暂不开放");
  if (!definition) return Refuse(reason, MissingRewardText);
  if (const int cooldown = GetRemainingCooldownSeconds(); IsClaimInProgress() || cooldown > 0) {
    blockedResult = AdRewardResult::NotReady;
    return Refuse(reason, IsClaimInProgress() ? "广告奖励领取中，请稍候"
                                              : fmt::format("广告奖励冷却中: {}s", cooldown));
  }
  const IRewardedAds* ads = IRewardedAds::Current();
  if (ads && ads->ShouldShowRewardedAdButton(BuildAdOffer(definition))) return true;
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
  pendingDefinition_ = *definition;
  StateChanged.Raise();
  IRewardedAds::Current()->ShowRewardedAd(
      BuildAdOffer(PendingDefinition()),
      [service = Ref(*this), completed = std::move(completed)](const AdRewardOffer&, AdRewardResult result) {
        if (service) service->FinishClaim(result, completed);
      });
}

void RewardedAdSharedRewardService::FinishClaim(AdRewardResult result, const Completed& completed) {
  const RewardedAdRewardDefinition definition = *std::exchange(pendingDefinition_, std::nullopt);
  std::string summary, reason;
  if (result != AdRewardResult::Rewarded)
    reason = GetRewardedAdResultMessage(result);
  else if (!TryGrantReward(&definition, summary, reason))
    result = AdRewardResult::Failed;
  else
    SaveManager::Require().RecordRewardedAdSharedOfferClaim(true);
  StateChanged.Raise();
  if (completed) completed(result, result == AdRewardResult::Rewarded ? summary : reason);
}

bool RewardedAdSharedRewardService::TryGrantReward(const RewardedAdRewardDefinition* definition,
                                                   std::string& summary, std::string& reason) {
  summary.clear();
  reason.clear();
  if (!definition) return Refuse(reason, MissingRewardText);
  if (definition->rewardType == RewardedAdRewardContentType::Item)
    return TryGrantItems(*definition, summary, reason);
  if (definition->rewardType == RewardedAdRewardContentType::Tool)
    return TryGrantTools(*definition, summary, reason);
  return TryGrantCurrency(*definition, summary, reason);
}
