/*
 * Runs a login through a given provider and keeps the account that results. LoginAsync turns
 * refusals, failed tasks and exceptions into a LoginResult with success false, so callers have one
 * kind of answer to check. Accept and Logout keep current_ and the SaveManager's account in step
 * before they raise their events.
 */
#include "persistence/accounts/login_service.h"

#include "engine/core/log.h"
#include "persistence/save/save_manager.h"

// Null when there is no service or nobody is logged in. The pointer refers to current_ itself, so
// don't hold it across a logout.
const LoginResult* LoginService::Current() {
  const LoginService* service = Instance();
  return service && service->current_ ? &*service->current_ : nullptr;
}

Task<LoginResult> LoginService::LoginAsync(const LoginProviderPtr& provider) {
  if (!provider) return Task<LoginResult>::Finished(LoginResult::Failed("", "登录服务不存在。"));
  const std::string channel = provider->ChannelId(), name = provider->DisplayName();
  const bool available = provider->IsAvailable();
  Log::Info("LoginService", "LoginAsync start: provider={}, channel={}, available={}", name, channel,
            available);
  if (!available) return Task<LoginResult>::Finished(LoginResult::Failed(channel, name + " 当前不可用。"));

  Task<LoginResult> result;
  // Logs neither the user id nor the token.
  const auto finish = [result, channel](const Task<LoginResult>& answer) {
    if (answer.Failed()) Log::Error("LoginService", "LoginAsync: {}", answer.Failure());
    const LoginResult login =
        answer.Failed() ? LoginResult::Failed(channel, answer.Failure()) : answer.Value();
    Log::Info("LoginService", "LoginAsync result: success={}, channel={}, hasToken={}, error={}",
              login.success, login.channelId, !login.accessToken.empty(), login.errorMessage);
    // The account is in place before the task completes, so whoever waits for the result already
    // finds it in Current.
    if (login.success) EnsureInstance().Accept(login);
    result.Succeed(login);
  };
  try {
    provider->LoginAsync().Then(finish);
  } catch (const std::exception& error) {
    // A provider may throw before it returns a task; wrapping the error sends it through the same
    // logging and conversion.
    finish(Task<LoginResult>::Broken(error.what()));
  }
  return result;
}

void LoginService::Accept(const LoginResult& login) {
  current_ = login;
  SaveManager::Require().SetCurrentAccount(login.channelId, login.userId);
  LoggedIn.Raise(login);
}

void LoginService::Logout(const LoginProviderPtr& provider) {
  // The provider is optional: without one, the local account is still cleared.
  if (provider) provider->Logout();
  LoginService& service = EnsureInstance();
  service.current_.reset();
  SaveManager::Require().ClearCurrentAccount();
  service.LoggedOut.Raise();
}
