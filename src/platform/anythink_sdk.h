#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/service.h"

enum class AdEvent { Loaded, LoadFailed, Rewarded, Closed, PlayFailed };

struct AdEventData {
  std::string placementId;
  std::string errorCode, errorMessage;  // of the two failures
  bool rewardEarned = false;            // of Closed
};

// What the game needs of the ad network: rewarded videos that load by themselves.
class IAnyThinkSdk : public Service<IAnyThinkSdk> {
 public:
  using Listener = std::function<void(AdEvent, std::optional<AdEventData>)>;  // called on any thread

  virtual ~IAnyThinkSdk() = default;
  virtual void SetDebugLog(bool enabled) = 0;
  virtual void Initialize(const std::string& appId, const std::string& appKey) = 0;  // may throw
  virtual void SetListener(Listener listener) = 0;
  virtual void AddAutoLoadPlacements(const std::vector<std::string>& placementIds) = 0;
  virtual bool IsReady(const std::string& placementId) = 0;
  virtual void Show(const std::string& placementId) = 0;  // may throw; the outcome goes to the listener
};
