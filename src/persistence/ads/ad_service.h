#pragma once
#include <deque>
#include <functional>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "basics/ad_reward.h"
#include "engine/core/object.h"
#include "engine/core/task.h"
#include "engine/data/definitions.h"
#include "platform/anythink_sdk.h"

// The build's settings for the ad network. The app id and key are never logged.
struct AdServiceConfig : Definition {
  bool initializeAnyThinkOnAwake = true;  // at the login instead of the first ad
  bool enableAnyThinkDebugLog = true;
  std::string appId, appKey;
  std::string defaultRewardedPlacementId;
  std::vector<std::string> autoLoadRewardedPlacementIds;  // empty: the default placement
  bool showRewardedAdButtons = true;                      // the master switch of all offers
  bool requirePlacementId = false;

  FIELDS(initializeAnyThinkOnAwake, enableAnyThinkDebugLog, appId, appKey, defaultRewardedPlacementId,
         autoLoadRewardedPlacementIds, showRewardedAdButtons, requirePlacementId)
};

// Shows rewarded ads, one at a time. Every request is answered exactly once, on the main thread; a watched ad
// is counted and saved before the answer. A video that first appears after its request was given up pays at
// the next request of its offer.
class AdService : public Singleton<AdService>, public IRewardedAds {
 public:
  // How long a request may stay unanswered while the game runs in front: an ad of any length stops it.
  static constexpr float AnswerSeconds = 60, DoubtfulEndSeconds = 3;

  explicit AdService(const AdServiceConfig* settings = nullptr)
      : config(settings ? *settings : AdServiceConfig()) {}

  AdServiceConfig config;

  bool ShouldShowRewardedAdButton(const AdRewardOffer& offer) const override;
  // A refusal completes before the call returns, and so does an offer whose ad was already watched.
  void ShowRewardedAd(const AdRewardOffer& offer, Completed completed) override;
  bool IsPending(const AdRewardOffer& offer) const override;
  int SharedCooldownSeconds() const override;

  bool ShowRewardedAdButtons() const { return config.showRewardedAdButtons; }
  void SetShowRewardedAdButtons(bool show) { config.showRewardedAdButtons = show; }
  bool HasRewardedPlacementId(const AdRewardOffer& offer) const;
  bool IsAnyThinkConfigured() const;
  void InitializeAnyThink();  // once; after a failure the next call retries
  void RecordRewardedAdView();

  // At once on the main thread; from any other thread, in the next frame.
  void RunOnMainThread(std::function<void()> action);

 protected:
  void OnCreated() override { Provide(); }
  void OnEnable() override;
  void OnUpdate() override { FlushMainThreadActions(); }
  void OnDestroy() override;

 private:
  struct Request {
    AdRewardOffer offer;
    Completed completed;
    Task<AdRewardResult> answer;
  };

  void StartSdk();
  std::string ResolvePlacementId(const AdRewardOffer& offer) const;
  std::optional<AdRewardResult> FindRefusal(const AdRewardOffer& offer);
  void HandleSdkEvent(AdEvent event, const std::optional<AdEventData>& data);
  bool IsPendingPlacement(const std::optional<AdEventData>& data) const;
  Routine EndUnlessRewarded(Task<AdRewardResult> answer, AdRewardResult result);
  void CreditUnansweredAd();
  void CompletePendingRewardedAd(AdRewardResult result);
  void EndRequest(AdRewardResult result);
  void FlushMainThreadActions();
  std::function<void()> TakeMainThreadAction();

  bool anyThinkInitialized_ = false;
  std::optional<Request> pending_;
  std::optional<std::string> unansweredRewardId_;  // of an ad that was given up and may still play
  std::set<std::string> watchedRewardIds_;         // of such ads, once they were watched
  std::mutex mainThreadActionsLock_;
  std::deque<std::function<void()>> mainThreadActions_;
};
