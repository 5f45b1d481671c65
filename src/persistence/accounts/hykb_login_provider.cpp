#include "persistence/accounts/hykb_login_provider.h"

#include <fmt/format.h>

#include "engine/core/log.h"
#include "persistence/accounts/platform_service.h"

namespace {

constexpr const char* HykbChannel = "hykb";

LoginResult ResultFrom(const std::optional<HykbUser>& user) {
  if (!user) return LoginResult::Failed(HykbChannel, "好游快爆登录没有返回用户信息。");
  return LoginResult::Success(HykbChannel, user->userId, user->accessToken, user->nick);
}

}  // namespace

bool HykbLoginProvider::IsAvailable() const { return PlatformServiceFactory::IsChannelEnabled(HykbChannel); }

Task<LoginResult> HykbLoginProvider::LoginAsync() {
  Task<LoginResult> result;
  EnsureInitialized().Then([self = shared_from_this(), result](const Task<bool>& ready) {
    if (ready.Value())
      self->LoginWithSdk().Then([result](const Task<LoginResult>& login) { result.Succeed(login.Value()); });
    else
      result.Succeed(LoginResult::Failed(HykbChannel, "好游快爆 SDK 初始化失败。"));
  });
  return result;
}

// Initializes once for all providers; after a failure the next login retries.
Task<bool> HykbLoginProvider::EnsureInitialized() {
  static std::optional<Task<bool>> initialization;
  IHykbSdk* sdk = IHykbSdk::Current();
  const auto* config = Definitions::Find<HykbSdkConfig>("HykbSdkConfig");
  if (!sdk || !config) return Task<bool>::Finished(false);
  sdk->SetUserListener(MakeUserListener());
  if (initialization && (!initialization->Done() || initialization->Value())) return *initialization;
  const Task<bool> outcome = initialization.emplace();
  sdk->Initialize(config->gameId, true,
                  {.succeeded = [outcome] { outcome.Succeed(true); },
                   .failed =
                       [outcome](int code, const std::string& message) {
                         Log::Error("HykbLoginProvider", "Init failed: code:{} message:{}", code, message);
                         outcome.Succeed(false);
                       }});
  return outcome;
}

Task<LoginResult> HykbLoginProvider::LoginWithSdk() {
  if (const auto user = IHykbSdk::Current()->CurrentUser())
    return Task<LoginResult>::Finished(ResultFrom(user));
  if (!pending_) {
    pending_.emplace();
    IHykbSdk::Current()->Login();
  }
  return *pending_;
}

HykbUserListener HykbLoginProvider::MakeUserListener() {
  const auto finish = [weak = weak_from_this()](const LoginResult& result) {
    App::RunOnMainThread([weak, result] {
      const auto self = weak.lock();
      if (!self || !self->pending_) return;
      const Task<LoginResult> login = *std::exchange(self->pending_, std::nullopt);
      login.Succeed(result);
    });
  };
  const auto take = [finish](std::optional<HykbUser> user) { finish(ResultFrom(user)); };
  return {.loggedIn = take,
          .switchedUser =
              [take](std::optional<HykbUser> user) {
                Log::Info("HykbLoginProvider", "The platform's user was switched.");
                take(std::move(user));
              },
          .failed =
              [finish](int code, const std::string& message) {
                finish(LoginResult::Failed(
                    HykbChannel, fmt::format("好游快爆登录失败 code:{} message:{}", code, message)));
              }};
}

void HykbLoginProvider::Logout() {
  if (IHykbSdk* sdk = IHykbSdk::Current()) sdk->Logout();
}
