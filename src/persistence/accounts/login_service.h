#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/event.h"
#include "engine/core/object.h"
#include "engine/core/task.h"

// The result of a login. Local accounts have no channel or user id and use the guest save.
struct LoginResult {
  bool success = false;
  std::string channelId, userId;
  std::string accessToken, nickname;  // may be empty
  std::string errorMessage;           // for the player

  static LoginResult Success(std::string channelId, std::string userId, std::string accessToken,
                             std::string nickname) {
    return {true, std::move(channelId), std::move(userId), std::move(accessToken), std::move(nickname), {}};
  }
  static LoginResult Failed(std::string channelId, std::string errorMessage) {
    return {false, std::move(channelId), {}, {}, {}, std::move(errorMessage)};
  }
};

// A login channel. Expected errors come back as a failed result with a text for the player; an unexpected one
// may fail the task, so log in through LoginService, which never does.
class ILoginProvider {
 public:
  static constexpr float OperationTimeoutSeconds = 60;  // of each wait for the platform's login

  virtual ~ILoginProvider() = default;
  virtual std::string ChannelId() const = 0;
  virtual std::string DisplayName() const = 0;
  virtual bool IsAvailable() const = 0;
  virtual Task<LoginResult> LoginAsync() = 0;
  virtual void Logout() = 0;
};
using LoginProviderPtr = std::shared_ptr<ILoginProvider>;

// Holds the current login. A login selects the account's save file, but neither saves nor loads.
class LoginService : public Singleton<LoginService> {
 public:
  Event<const LoginResult&> LoggedIn;
  Event<> LoggedOut;

  static bool IsLoggedIn() { return Current() != nullptr; }
  static const LoginResult* Current();  // the last successful login, or null

  // Never fails as a task. A failed result changes nothing.
  static Task<LoginResult> LoginAsync(const LoginProviderPtr& provider);
  static void Logout(const LoginProviderPtr& provider);

 private:
  void Accept(const LoginResult& login);
  std::optional<LoginResult> current_;
};
