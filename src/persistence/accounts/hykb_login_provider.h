#pragma once
#include "engine/data/definitions.h"
#include "persistence/accounts/login_service.h"
#include "platform/hykb_sdk.h"

struct HykbSdkConfig : Definition {
  std::string gameId;  // assigned by the platform

  FIELDS(gameId)
};

// The "hykb" channel, which this build doesn't enable.
class HykbLoginProvider : public ILoginProvider, public std::enable_shared_from_this<HykbLoginProvider> {
 public:
  std::string ChannelId() const override { return "hykb"; }
  std::string DisplayName() const override { return "好游快爆"; }
  bool IsAvailable() const override;
  Task<LoginResult> LoginAsync() override;  // concurrent calls share the pending login
  void Logout() override;

 private:
  static Routine Login(std::shared_ptr<HykbLoginProvider> self, Task<LoginResult> result);
  Task<> EnsureInitialized();
  Task<LoginResult> LoginWithSdk();
  HykbUserListener MakeUserListener();

  std::optional<Task<LoginResult>> pending_;
};
