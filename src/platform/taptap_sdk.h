#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/service.h"
#include "engine/core/task.h"
#include "engine/data/fields.h"

enum class TapTapRegion { CN, Overseas };
ENUM_NAMES(TapTapRegion, CN, Overseas)

struct TapTapCoreOptions {
  std::string clientId, clientToken;
  TapTapRegion region = TapTapRegion::CN;
  int screenOrientation = 0;  // 0 or 1
  bool enableLog = false;
};
struct TapTapComplianceOptions {
  bool showSwitchAccount = true, useAgeRange = false;
};

struct TapTapAccount {
  std::string unionId, name;
  std::string accessToken;  // as JSON
};
struct TapTapLogin {
  bool cancelled = false;  // by the player
  std::optional<TapTapAccount> account;
};

// The part of the platform's account SDK that the game uses. Callbacks may run on any thread.
class ITapTapSdk : public Service<ITapTapSdk> {
 public:
  virtual ~ITapTapSdk() = default;

  // Must be true before Initialize. May throw.
  virtual bool IsHostActivityReady() = 0;
  virtual void Initialize(const TapTapCoreOptions& core,
                          const TapTapComplianceOptions& compliance) = 0;  // throws

  virtual Task<TapTapLogin> LoginWithScopes(const std::vector<std::string>& scopes) = 0;
  virtual void Logout() = 0;

  // The legally required name and age check. Its codes arrive through the callback and may repeat.
  using ComplianceCallback = std::function<void(int code, const std::string& message)>;
  virtual void RegisterComplianceCallback(ComplianceCallback callback) = 0;
  virtual void StartupCompliance(const std::string& userIdentifier) = 0;
  virtual void ExitCompliance() = 0;
};
