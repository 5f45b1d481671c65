#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/core/service.h"

struct HykbUser {
  std::string userId, accessToken, nick;
};

// Called on the SDK's thread.
struct HykbUserListener {
  std::function<void(std::optional<HykbUser>)> loggedIn, switchedUser;
  std::function<void(int code, const std::string& message)> failed;
};
struct HykbInitListener {
  std::function<void()> succeeded;
  std::function<void(int code, const std::string& message)> failed;
};

// The account SDK of the "hykb" channel. This build doesn't enable it, so it has no local implementation.
class IHykbSdk : public Service<IHykbSdk> {
 public:
  virtual ~IHykbSdk() = default;
  virtual void Initialize(const std::string& gameId, bool portrait, HykbInitListener listener) = 0;
  virtual void SetUserListener(HykbUserListener listener) = 0;
  virtual std::optional<HykbUser> CurrentUser() = 0;
  virtual void Login() = 0;  // shows its own screen
  virtual void Logout() = 0;
};
