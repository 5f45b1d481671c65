#pragma once
#include <set>

#include "engine/core/object.h"
#include "platform/anythink_sdk.h"

// Local implementation of the SDK: shows the video sheet in place of an ad. Tests can script its outcome.
class LocalAnyThinkSdk : public Singleton<LocalAnyThinkSdk>, public IAnyThinkSdk {
 public:
  enum class Outcome { AskPlayer, Watch, CloseEarly, Fail, Never };
  struct Script {
    std::string initializationError, showError;  // blank: none
    bool ready = true;
    Outcome outcome = Outcome::AskPlayer;
    float delaySeconds = 0;  // real time before a scripted outcome
    bool fromOtherThread = true;
  };
  Script script;

  void SetDebugLog(bool) override {}
  void Initialize(const std::string& appId, const std::string& appKey) override;
  void SetListener(Listener listener) override { listener_ = std::move(listener); }
  void AddAutoLoadPlacements(const std::vector<std::string>& placementIds) override;
  bool IsReady(const std::string& placementId) override;
  void Show(const std::string& placementId) override;

  // Returns once the listener has run, whatever its thread, so that simulated time stays deterministic.
  void Report(AdEvent event, const std::optional<AdEventData>& data) const;

 protected:
  int CreationOrder() const override { return -10; }  // before the service that uses it
  void OnCreated() override { Provide(); }

 private:
  Routine ShowOnceLoaded(std::string placementId);
  Routine FinishAfterDelay(std::string placementId, Outcome outcome);
  void Finish(const std::string& placementId, Outcome outcome) const;

  Listener listener_;
  std::set<std::string> loadedPlacements_;
};
