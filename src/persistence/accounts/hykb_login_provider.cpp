/*
 * Turns the callback-based HYKB SDK into a login task. LoginAsync starts the Login routine, which
 * waits first for EnsureInitialized and then for LoginWithSdk, both under a time limit. The SDK's
 * answers arrive through the listener from MakeUserListener, which hops to the main thread and
 * completes pending_, the task that LoginWithSdk handed out.
 */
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
  LoginService::EnsureInstance().StartRoutine(Login(shared_from_this(), result));
  return result;
}

// Static and given a shared_ptr by value: the coroutine keeps its parameters, so the provider
// lives until the routine ends even if the caller lets go of it.
Routine HykbLoginProvider::Login(std::shared_ptr<HykbLoginProvider> self, Task<LoginResult> result) {
  try {
    const Task<> ready = self->EnsureInitialized();
    co_await AnswerWithin(OperationTimeoutSeconds, ready, "no answer");
    if (ready.Failed()) {
      Log::Error("HykbLoginProvider", "Init failed: {}", ready.Failure());
      // The task itself succeeds and carries a failed LoginResult; only the catch block below
      // fails the task.
      co_return result.Succeed(LoginResult::Failed(HykbChannel, "好游快爆 SDK 初始化失败。"));
    }
    const Task<LoginResult> login = self->LoginWithSdk();
    co_await AnswerWithin(OperationTimeoutSeconds, login, "好游快爆登录等待回调超时。");
    result.Succeed(login.Failed() ? LoginResult::Failed(HykbChannel, login.Failure()) : login.Value());
  } catch (const std::exception& error) {
    // Forgets the unanswered login, so the next attempt asks the SDK again instead of joining one
    // that may never finish.
    self->pending_.reset();
    result.Fail(error.what());
  }
}

// Initializes once for all providers; after a failure the next login retries.
Task<> HykbLoginProvider::EnsureInitialized() {
  static std::optional<Task<>> initialization;
  IHykbSdk* sdk = IHykbSdk::Current();
  const auto* config = Definitions::Find<HykbSdkConfig>("HykbSdkConfig");
  if (!sdk || !config) return Task<>::Broken("the SDK or its configuration is missing");
  // Set on every call, even when initialization is already done, because the static task outlives
  // a provider and the answers must reach the one now logging in.
  sdk->SetUserListener(MakeUserListener());
  // Returns a task that is still running as well as a finished one, so overlapping logins don't
  // initialize twice.
  if (initialization && !initialization->Failed()) return *initialization;
  const Task<> outcome = initialization.emplace();
  sdk->Initialize(config->gameId, true,
                  {.succeeded = [outcome] { outcome.Succeed(); },
                   .failed =
                       [outcome](int code, const std::string& message) {
                         outcome.Fail(fmt::format("code:{} message:{}", code, message));
                       }});
  return outcome;
}

Task<LoginResult> HykbLoginProvider::LoginWithSdk() {
  // A user who is already signed in is answered at once, without calling the SDK's login.
  if (const auto user = IHykbSdk::Current()->CurrentUser())
    return Task<LoginResult>::Finished(ResultFrom(user));
  if (!pending_ || pending_->Done()) {
    pending_.emplace();
    IHykbSdk::Current()->Login();
  }
  return *pending_;
}

HykbUserListener HykbLoginProvider::MakeUserListener() {
  // Holds the provider weakly, so the SDK's listener doesn't keep it alive. An answer that comes
  // when the provider is gone or no login was started is dropped.
  const auto finish = [weak = weak_from_this()](const LoginResult& result) {
    App::RunOnMainThread([weak, result] {
      const auto self = weak.lock();
      if (self && self->pending_) self->pending_->Succeed(result);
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
