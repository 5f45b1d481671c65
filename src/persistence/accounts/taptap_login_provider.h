#pragma once
#include "engine/data/definitions.h"
#include "persistence/accounts/login_service.h"
#include "platform/taptap_sdk.h"

// The build's registration at the platform. The token is never logged.
struct TapTapSdkConfig : Definition {
  std::string clientId, clientToken;
  TapTapRegion region = TapTapRegion::CN;
  int screenOrientation = 0;
  bool enableLog = false;
  bool showSwitchAccount = true;
  bool useAgeRange = false;

  FIELDS(clientId, clientToken, region, screenOrientation, enableLog, showSwitchAccount, useAgeRange)
};

// Brings the platform's SDK up, once a run. A failure is tried again by the next call.
class TapTapSdkInitializer : public Singleton<TapTapSdkInitializer> {
 public:
  static bool EnsureInitialized(std::string& error);  // for the player
  bool IsInitialized() const { return initialized_; }
  const std::string& LastError() const { return lastError_; }

 private:
  bool initialized_ = false;
  std::string lastError_;
};

// Three steps, each with a text of its own for the player when it fails: the SDK, the account, and the check
// that the law asks for. Both waits end by themselves.
class TapTapLoginProvider : public ILoginProvider {
 public:
  static constexpr float OperationTimeoutSeconds = 60, ComplianceTimeoutSeconds = 120;

  std::string ChannelId() const override { return "taptap"; }
  std::string DisplayName() const override { return "TapTap"; }
  bool IsAvailable() const override;
  Task<LoginResult> LoginAsync() override;
  void Logout() override;
};
