/*
 * Shows rewarded ads through the AnyThink SDK and turns its events into one result for each
 * request. One request can be pending; an SDK event, a failed show or the time limit settles its
 * answer, and EndRequest then clears it, counts a rewarded view and calls back. Events from other
 * threads wait in a locked queue until FlushMainThreadActions runs, which has to happen on the
 * main thread. If an ad earns its reward after its request timed out, the reward id is stored, and
 * the next request for it pays without an ad.
 */
#include "persistence/ads/ad_service.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/app.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "kit/notification_panel.h"
#include "persistence/accounts/login_service.h"
#include "persistence/ads/rewarded_ad_shared_reward_service.h"
#include "persistence/save/save_manager.h"

namespace {

// The log puts brackets around these: "[AdService][Rewarded] …".
constexpr const char* RewardedLogPrefix = "AdService][Rewarded";
constexpr const char* LifecycleLogPrefix = "AdService][Lifecycle";

void LogAdFailure(std::string_view what, const std::optional<AdEventData>& data) {
  const AdEventData shown = data.value_or(AdEventData{"<null>", "<null>", "<null>"});
  Log::Warning(RewardedLogPrefix, "{} placementId={} code={} message={}", what, shown.placementId,
               shown.errorCode, shown.errorMessage);
}

}  // namespace

void AdService::OnEnable() {
  const auto initialize = [this] {
    // With this option off, the SDK is started by the first ad request instead, in FindRefusal.
    if (config.initializeAnyThinkOnAwake) InitializeAnyThink();
  };
  Listen(LoginService::EnsureInstance().LoggedIn, [initialize](const LoginResult&) { initialize(); });
  // A login from before this component was enabled raises no new event, so it is picked up here.
  if (LoginService::IsLoggedIn()) initialize();
  Listen(App::Paused, [](bool paused) { Log::Info(LifecycleLogPrefix, "Pause paused={}", paused); });
  Listen(App::FocusChanged, [](bool focused) { Log::Info(LifecycleLogPrefix, "Focus focused={}", focused); });
  Listen(App::Quitting, [] { Log::Info(LifecycleLogPrefix, "Quit"); });
}

void AdService::OnDestroy() {
  Log::Info(LifecycleLogPrefix, "Destroyed");
  // The listener captured this component, so it is replaced with an empty one before the component
  // goes.
  if (IAnyThinkSdk* sdk = IAnyThinkSdk::Current()) sdk->SetListener({});
  Withdraw();
}

// Initialization.

bool AdService::IsAnyThinkConfigured() const { return !IsBlank(config.appId) && !IsBlank(config.appKey); }

void AdService::InitializeAnyThink() {
  // The flag is set before the attempt and returns later calls at once. It stays set when the keys
  // are missing, so that warning appears once; only a failed start clears it and lets the next
  // call retry.
  if (std::exchange(anyThinkInitialized_, true)) return;
  if (!IsAnyThinkConfigured())
    return Log::Warning("AdService", "AnyThink appId/appKey is empty. Rewarded ads will not be available.");
  if (Guarded("AdService", [this] { StartSdk(); })) return;
  anyThinkInitialized_ = false;
  Log::Warning("AdService",
               "AnyThink initialization failed during startup. The app will continue without rewarded ads "
               "until this is fixed.");
}

void AdService::StartSdk() {
  IAnyThinkSdk* sdk = IAnyThinkSdk::Current();
  if (!sdk) throw std::runtime_error("The advertising SDK is missing.");
  sdk->SetDebugLog(config.enableAnyThinkDebugLog);
  sdk->Initialize(config.appId, config.appKey);
  // Passing events to the main thread keeps pending_ and the reward ids on one thread, so they
  // need no lock.
  sdk->SetListener([this](AdEvent event, std::optional<AdEventData> data) {
    RunOnMainThread([this, event, data = std::move(data)] { HandleSdkEvent(event, data); });
  });
  // The default placement is loaded only when the list is empty. With a filled list, it must be in
  // the list to be loaded.
  if (!config.autoLoadRewardedPlacementIds.empty())
    sdk->AddAutoLoadPlacements(config.autoLoadRewardedPlacementIds);
  else if (!IsBlank(config.defaultRewardedPlacementId))
    sdk->AddAutoLoadPlacements({config.defaultRewardedPlacementId});
}

// Showing.

std::string AdService::ResolvePlacementId(const AdRewardOffer& offer) const {
  // The first id that isn't blank wins: the offer's, the default, then the list's. With the first
  // two blank and the list {"", "b7"}, the result is "b7"; with none it is empty.
  if (!IsBlank(offer.placementId)) return offer.placementId;
  if (!IsBlank(config.defaultRewardedPlacementId)) return config.defaultRewardedPlacementId;
  const auto& ids = config.autoLoadRewardedPlacementIds;
  const auto first = std::ranges::find_if_not(ids, IsBlank);
  return first == ids.end() ? "" : *first;
}

bool AdService::HasRewardedPlacementId(const AdRewardOffer& offer) const {
  return !ResolvePlacementId(offer).empty();
}

bool AdService::ShouldShowRewardedAdButton(const AdRewardOffer& offer) const {
  // When no placement id is required, the button can show without one, and a click then ends as
  // NotAvailable in FindRefusal.
  return config.showRewardedAdButtons && offer.showButton &&
         (!config.requirePlacementId || HasRewardedPlacementId(offer));
}

bool AdService::IsPending(const AdRewardOffer& offer) const {
  return pending_ && pending_->offer.rewardId == offer.rewardId;
}

int AdService::SharedCooldownSeconds() const {
  return RewardedAdSharedRewardService::GetRemainingCooldownSeconds();
}

// Returns null when the ad can be shown now. Settings that rule the ad out give NotAvailable,
// while a passing state gives NotReady. It may also start the SDK.
std::optional<AdRewardResult> AdService::FindRefusal(const AdRewardOffer& offer) {
  if (!ShouldShowRewardedAdButton(offer)) return AdRewardResult::NotAvailable;
  InitializeAnyThink();
  // The configuration is tested apart from the initialized flag, because that flag is also set
  // when the keys are missing.
  if (!IsAnyThinkConfigured() || !HasRewardedPlacementId(offer)) return AdRewardResult::NotAvailable;
  if (pending_) return AdRewardResult::NotReady;
  const std::string placementId = ResolvePlacementId(offer);
  // Without initialization nothing listens for the outcome, and the request would never end.
  if (anyThinkInitialized_ && IAnyThinkSdk::Current()->IsReady(placementId)) return std::nullopt;
  Log::Warning(RewardedLogPrefix, "NotReady placementId={}", placementId);
  return AdRewardResult::NotReady;
}

void AdService::ShowRewardedAd(const AdRewardOffer& offer, Completed completed) {
  // A stored view pays once: erase returns 1 and the offer is rewarded without an ad, even while
  // another one is pending. The next call gets 0 and needs an ad again.
  const bool watched = watchedRewardIds_.erase(offer.rewardId) > 0;
  if (const auto known = watched ? AdRewardResult::Rewarded : FindRefusal(offer)) {
    if (completed) completed(offer, *known);
    return;
  }
  const std::string placementId = ResolvePlacementId(offer);
  const Task<AdRewardResult> answer;
  // Stored before Show, because the SDK may report from inside that call, and the event handler
  // finds the request through pending_.
  pending_ = Request{offer, std::move(completed), answer};
  answer.Then([this](const Task<AdRewardResult>& end) {
    // Only the time limit makes this task fail. The ad may still be playing then, so its reward id
    // is remembered for a late report, and it must be read before EndRequest clears pending_.
    if (end.Failed()) {
      Log::Warning(RewardedLogPrefix, "{}", end.Failure());
      unansweredRewardId_ = pending_->offer.rewardId;
    }
    EndRequest(end.Failed() ? AdRewardResult::Failed : end.Value());
  });
  StartRoutine(AnswerWithin(AnswerSeconds, answer, "NoAnswer placementId=" + placementId));
  try {
    IAnyThinkSdk::Current()->Show(placementId);
  } catch (const std::exception& error) {
    Log::Warning(RewardedLogPrefix, "ShowFailed placementId={} error={}", placementId, error.what());
    CompletePendingRewardedAd(AdRewardResult::Failed);
  }
}

void AdService::HandleSdkEvent(AdEvent event, const std::optional<AdEventData>& data) {
  if (event == AdEvent::Loaded)
    return Log::Info(RewardedLogPrefix, "LoadSuccess placementId={}", data ? data->placementId : "");
  if (event == AdEvent::LoadFailed) return LogAdFailure("LoadFailed", data);
  if (!IsPendingPlacement(data)) return;
  if (event == AdEvent::PlayFailed && data) LogAdFailure("PlayFailed", data);
  // The reward may arrive as its own event or as a mark on the closing one, and the first of them
  // to arrive pays.
  if (event == AdEvent::Rewarded || (event == AdEvent::Closed && data && data->rewardEarned)) {
    if (!pending_) return CreditUnansweredAd();
    unansweredRewardId_.reset();  // a watched ad reports twice, and the second report must not pay again
    return CompletePendingRewardedAd(AdRewardResult::Rewarded);
  }
  const auto result = event == AdEvent::Closed ? AdRewardResult::Closed : AdRewardResult::Failed;
  // Without an unanswered ad, the end belongs to the pending request and completes it now.
  // Otherwise it may be the older ad's, so the pending request gets some more time to report a
  // reward. The id is cleared in both cases.
  if (std::exchange(unansweredRewardId_, std::nullopt) && pending_)
    StartRoutine(EndUnlessRewarded(pending_->answer, result));
  else
    CompletePendingRewardedAd(result);
}

// Events name no request: after an unanswered ad, this end may be that one's, while the pending ad still
// plays and stops the game.
Routine AdService::EndUnlessRewarded(Task<AdRewardResult> answer, AdRewardResult result) {
  // Nothing settles this empty task, so the wait is a plain delay. The answer is passed by value
  // so that the result can't reach a newer request, and a reward that came meanwhile stands,
  // provided that a settled task keeps its first outcome.
  co_await AnswerWithin(DoubtfulEndSeconds, Task<>(), "");
  answer.Succeed(result);
}

void AdService::CreditUnansweredAd() {
  if (!unansweredRewardId_) return;
  // Taking the id out makes a second report of the same ad stop at the test above.
  watchedRewardIds_.insert(*std::exchange(unansweredRewardId_, std::nullopt));
  // Counted here because the timed-out request ended as Failed and counted nothing. The later
  // click pays without passing through EndRequest, so it adds no second view.
  RecordRewardedAdView();
  NotificationPanel::Push("广告已看完，再次点击即可领取奖励");
}

bool AdService::IsPendingPlacement(const std::optional<AdEventData>& data) const {
  // Doubt counts as a match; only an event that names another placement than the pending request's
  // is dropped. Without a request the event must pass too, or a late reward could not be credited.
  return !data || !pending_ || IsBlank(data->placementId) ||
         data->placementId == ResolvePlacementId(pending_->offer);
}

// An event that follows the end of its request is ignored, so no ad is counted twice.
void AdService::CompletePendingRewardedAd(AdRewardResult result) {
  if (pending_) pending_->answer.Succeed(result);
}

void AdService::EndRequest(AdRewardResult result) {
  // Taken out before the callback runs, so the callback may ask for another ad without being
  // refused because of its own request.
  const Request request = *std::exchange(pending_, std::nullopt);
  if (result == AdRewardResult::Rewarded) RecordRewardedAdView();
  if (request.completed) request.completed(request.offer, result);
}

void AdService::RecordRewardedAdView() { SaveManager::Require().RecordRewardedAdViewed(true); }

// The main thread's queue.

void AdService::RunOnMainThread(std::function<void()> action) {
  if (!action) return;
  if (App::OnMainThread()) return action();
  const std::lock_guard lock(mainThreadActionsLock_);
  mainThreadActions_.push_back(std::move(action));
}

// Each action is taken under the lock but runs outside it, so it may queue another one without a
// deadlock, and that one runs in the same pass. An empty function ends the loop, which is why
// RunOnMainThread drops empty actions.
void AdService::FlushMainThreadActions() {
  while (const std::function<void()> action = TakeMainThreadAction()) action();
}

std::function<void()> AdService::TakeMainThreadAction() {
  const std::lock_guard lock(mainThreadActionsLock_);
  if (mainThreadActions_.empty()) return {};
  std::function<void()> action = std::move(mainThreadActions_.front());
  mainThreadActions_.pop_front();
  return action;
}
