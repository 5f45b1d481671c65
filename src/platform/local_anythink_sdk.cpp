/*
 * Plays the ad network's part locally, as script dictates: it can throw, stay silent, fail, or end
 * a video as watched or closed early. Show only starts a routine; the result passes through
 * Finish, which turns an outcome into events, and Report, which hands them to the listener.
 * Without a listener events are lost, so it has to be set before placements are added.
 */
#include "platform/local_anythink_sdk.h"

#include <stdexcept>
#include <thread>

#include "platform/video_sheet.h"

void LocalAnyThinkSdk::Initialize(const std::string&, const std::string&) {
  if (!script.initializationError.empty()) throw std::runtime_error(script.initializationError);
}

void LocalAnyThinkSdk::AddAutoLoadPlacements(const std::vector<std::string>& placementIds) {
  for (const std::string& id : placementIds)
    if (loadedPlacements_.insert(id).second) Report(AdEvent::Loaded, AdEventData{id});
}

bool LocalAnyThinkSdk::IsReady(const std::string& placementId) {
  return script.ready && loadedPlacements_.contains(placementId);
}

void LocalAnyThinkSdk::Show(const std::string& placementId) {
  if (!script.showError.empty()) throw std::runtime_error(script.showError);
  if (script.outcome == Outcome::AskPlayer)
    StartRoutine(ShowOnceLoaded(placementId));
  else if (script.outcome != Outcome::Never)
    StartRoutine(FinishAfterDelay(placementId, script.outcome));
}

Routine LocalAnyThinkSdk::ShowOnceLoaded(std::string placementId) {
  PreloadVideoSheet();
  // At least one frame passes, even if the sheet is loaded already.
  do co_await NextFrame();
  while (IsVideoSheetLoading());
  ShowVideoSheet(Object(), [this, placementId](bool earned) {
    Finish(placementId, earned ? Outcome::Watch : Outcome::CloseEarly);
  });
}

Routine LocalAnyThinkSdk::FinishAfterDelay(std::string placementId, Outcome outcome) {
  co_await WaitReal(script.delaySeconds);
  Finish(placementId, outcome);
}

// The reward is reported only when the video closes, so that the game's toast isn't hidden behind it.
void LocalAnyThinkSdk::Finish(const std::string& placementId, Outcome outcome) const {
  if (outcome == Outcome::Fail)
    return Report(AdEvent::PlayFailed, AdEventData{placementId, "4006", "The video could not be played."});
  const AdEventData data{.placementId = placementId, .rewardEarned = outcome == Outcome::Watch};
  // Watch gives Rewarded, then Closed with rewardEarned true; CloseEarly gives just Closed with
  // false.
  if (data.rewardEarned) Report(AdEvent::Rewarded, data);
  Report(AdEvent::Closed, data);
}

void LocalAnyThinkSdk::Report(AdEvent event, const std::optional<AdEventData>& data) const {
  if (!listener_) return;
  // join makes the caller wait, which keeps the events in order; a listener that waits for this
  // thread would hang.
  if (script.fromOtherThread)
    std::thread(listener_, event, data).join();
  else
    listener_(event, data);
}
