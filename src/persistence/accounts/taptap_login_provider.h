#pragma once
#include "engine/data/definitions.h"
#include "persistence/accounts/login_service.h"
#include "platform/taptap_sdk.h"

// The build's platform credentials. The token is never logged.
struct TapTapSdkConfig : Definition {
  std::string clientId, clientToken;
  TapTapRegion region = TapTapRegion::CN;
  int screenOrientation = 0;
  bool enableLog = false;
  bool showSwitchAccount = true;
  bool useAgeRange = false;

  FIELDS(clientId, clientToken, region, screenOrientation, enableLog, showSwitchAccount, useAgeRange)
};

// Initializes the platform's SDK once per run. After a failure the next call retries.
class TapTapSdkInitializer : public Singleton<TapTapSdkInitializer> {
 public:
  static bool EnsureInitialized(std::string& error);  // for the player
  bool IsInitialized() const { return initialized_; }
  const std::string& LastError() const { return lastError_; }

 private:
  bool initialized_ = false;
  std::string lastError_;
};

// Logs in in three steps, each with its own error text: SDK initialization, account login, compliance check.
// Both waits time out.
class TapTapLoginProvider : public ILoginProvider {
 public:
  static constexpr float ComplianceTimeoutSeconds = 120;

  std::string ChannelId() const override { return "taptap"; }
  std::string DisplayName() const override { return "TapTap"; }
  bool IsAvailable() const override;
  Task<LoginResult> LoginAsync() override;
  void Logout() override;
};
