#pragma once
#include "persistence/accounts/login_service.h"

// The channel that the player logged in with.
struct BasicPlatformService {
  std::string channelId, displayName;
  LoginProviderPtr login;
};
namespace PlatformService {
const BasicPlatformService& Current();  // the enabled channel's before any login
void SetCurrent(BasicPlatformService service);
void Reset();
}  // namespace PlatformService

// Channels: "taptap", which this build offers, "hykb", "editor" and "offline".
namespace PlatformServiceFactory {
const char* GetEnabledChannelId();
bool IsChannelEnabled(std::string_view channelId);
std::string NormalizeChannelId(std::string_view channelId);  // " Channel_TapTap" is "taptap"
std::string GetChannelDisplayName(std::string_view channelId);
LoginProviderPtr CreateLoginProvider(std::string_view channelId);  // throws for an unknown one
BasicPlatformService CreateCurrent();
}  // namespace PlatformServiceFactory

// Local providers: they succeed immediately, as the guest.
class EditorBypassLoginProvider : public ILoginProvider {
 public:
  std::string ChannelId() const override { return "editor"; }
  std::string DisplayName() const override { return "Editor 免登录"; }
  bool IsAvailable() const override;  // in a developer's build
  Task<LoginResult> LoginAsync() override;
  void Logout() override {}
};
class OfflineLoginProvider : public ILoginProvider {
 public:
  std::string ChannelId() const override { return "offline"; }
  std::string DisplayName() const override { return "离线登录"; }
  bool IsAvailable() const override { return true; }
  Task<LoginResult> LoginAsync() override;
  void Logout() override {}
};
