/*
 * Logs a player in through the TapTap SDK and reports the outcome as a LoginResult. LoginAsync
 * starts a routine that initializes the SDK, asks for the account and runs the compliance check,
 * each step only after the one before succeeded. The compliance singleton registers one SDK
 * callback, which settles whichever check is pending. Expected failures and exceptions caught in
 * the routine both become a failed result inside a task that succeeds.
 */
#include "persistence/accounts/taptap_login_provider.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/core/text.h"
#include "persistence/accounts/platform_service.h"

namespace {

constexpr const char* TapTapChannel = "taptap";

// Final codes of the compliance check. Other codes are notices and don't end the wait.
struct ComplianceCode {
  int code;
  const char *name, *text;
};
// TimedOut doesn't come from the SDK: Login uses it in place of a check that failed, so that this
// case finds its text in the same table.
constexpr int TimedOut = -1, LoginSuccess = 500;
constexpr ComplianceCode ComplianceCodes[] = {
    {LoginSuccess, "LOGIN_SUCCESS", ""},
    {1000, "EXITED", "用户退出合规认证。"},
    {1001, "SWITCH_ACCOUNT", "用户请求切换 TapTap 账号。"},
    {1030, "PERIOD_RESTRICT", "当前账号处于防沉迷宵禁限制，暂时无法进入游戏。"},
    {1050, "DURATION_LIMIT", "当前账号游戏时长已达防沉迷限制。"},
    {1100, "AGE_LIMIT", "当前账号未满足适龄要求。"},
    {1200, "INVALID_CLIENT_OR_NETWORK_ERROR", "TapTap 合规认证失败：应用配置错误或网络异常。"},
    {9002, "REAL_NAME_STOP", "用户取消实名认证。"},
    {TimedOut, "TIMEOUT", "TapTap 合规认证失败：TapTap 合规认证等待回调超时。"}};

const ComplianceCode* FindCode(int code) {
  const auto found = std::ranges::find(ComplianceCodes, code, &ComplianceCode::code);
  return found == std::end(ComplianceCodes) ? nullptr : found;
}

// Runs one compliance check at a time, and hosts the login routines that wait for it.
class TapTapCompliance : public Singleton<TapTapCompliance> {
 public:
  Task<int> Startup(ITapTapSdk& sdk, const std::string& userIdentifier) {
    if (!callbackRegistered_) {
      callbackRegistered_ = true;
      // It may be called on any thread.
      sdk.RegisterComplianceCallback(
          [self = Ref<TapTapCompliance>(this)](int code, const std::string& message) {
            // The component may be gone by the time the action runs, so the reference is tested
            // there and not on the calling thread. The callback thus touches pending_ on the main
            // thread only.
            App::RunOnMainThread([self, code, message] {
              if (self) self->OnComplianceCallback(code, message);
            });
          });
      Log::Info("TapTapLoginProvider", "TapTap compliance callback registered.");
    }
    // Replaced before the SDK starts the check, so that an immediate answer settles the new task
    // and not the one of an earlier check.
    pending_ = {};
    const Task<int> outcome = pending_;
    sdk.StartupCompliance(userIdentifier);
    return outcome;
  }

 private:
  void OnComplianceCallback(int code, const std::string& message) {
    const ComplianceCode* known = FindCode(code);
    Log::Info("TapTapLoginProvider", "Compliance: code={}, name={}, message={}", code,
              known ? known->name : "UNKNOWN", IsBlank(message) ? "<empty>" : message);
    // An unlisted code is only logged and leaves the task open, so the wait goes on until a final
    // code or the time limit.
    if (known && code != TimedOut) pending_.Succeed(code);
  }

  bool callbackRegistered_ = false;
  Task<int> pending_;
};

Routine Login(Task<LoginResult> result) {
  const auto fail = [result](const std::string& error) {
    Log::Warning("TapTapLoginProvider", "{}", error);
    result.Succeed(LoginResult::Failed(TapTapChannel, error));
  };
  try {
    std::string error;
    if (!TapTapSdkInitializer::EnsureInitialized(error)) {
      fail(error);
      co_return;
    }
    const Task<TapTapLogin> login = ITapTapSdk::Current()->LoginWithScopes({"public_profile"});
    co_await AnswerWithin(TapTapLoginProvider::OperationTimeoutSeconds, login,
                          "TapTap TapTapLogin.Instance.LoginWithScopes 等待回调超时。");
    // Thrown to reach the handler below, which logs it as an error and puts a general text in
    // front of the reason. A cancelled login is no error and takes the quieter path.
    if (login.Failed()) throw std::runtime_error(login.Failure());
    if (login.Value().cancelled) {
      fail("用户取消登录。");
      co_return;
    }
    // A missing account becomes an empty one, so a single test for a blank unionId covers both
    // cases. That id serves the compliance check and becomes the user id of the result.
    const TapTapAccount account = login.Value().account.value_or(TapTapAccount());
    if (IsBlank(account.unionId)) {
      fail("TapTap 登录没有返回 unionId，无法启动合规认证。");
      co_return;
    }
    const Task<int> check =
        TapTapCompliance::EnsureInstance().Startup(*ITapTapSdk::Current(), account.unionId);
    // The text is left blank because nobody reads it: a failed check turns into TimedOut, which
    // has its own text.
    co_await AnswerWithin(TapTapLoginProvider::ComplianceTimeoutSeconds, check, "");
    // The check succeeds only with codes from the table, and TimedOut is listed there as well, so
    // the FindCode below finds an entry for each code that gets here.
    const int code = check.Failed() ? TimedOut : check.Value();
    if (code == LoginSuccess)
      result.Succeed(
          LoginResult::Success(TapTapChannel, account.unionId, account.accessToken, Trim(account.name)));
    else
      fail(FindCode(code)->text);
  } catch (const std::exception& error) {
    Log::Error("TapTapLoginProvider", "{}", error.what());
    result.Succeed(LoginResult::Failed(TapTapChannel, std::string("TapTap 登录失败：") + error.what()));
  }
}

}  // namespace

bool TapTapLoginProvider::IsAvailable() const {
  return PlatformServiceFactory::IsChannelEnabled(TapTapChannel);
}

Task<LoginResult> TapTapLoginProvider::LoginAsync() {
  Log::Info("TapTapLoginProvider", "Login on {} with scopes public_profile.", DisplayName());
  Task<LoginResult> result;
  // The routine runs on the compliance singleton and holds nothing of this provider, so it goes on
  // even if the provider is released.
  TapTapCompliance::EnsureInstance().StartRoutine(Login(result));
  return result;
}

void TapTapLoginProvider::Logout() {
  ITapTapSdk* sdk = ITapTapSdk::Current();
  if (!sdk) return;
  sdk->ExitCompliance();
  sdk->Logout();
}

// The SDK.

namespace {

// An exception counts as "not ready", so initialization is refused with a text and a later call
// can try again.
bool IsHostActivityReady() {
  try {
    ITapTapSdk* sdk = ITapTapSdk::Current();
    return sdk && sdk->IsHostActivityReady();
  } catch (const std::exception& error) {
    Log::Warning("TapTapSdkInitializer", "The host activity can't be read: {}", error.what());
    return false;
  }
}

// Empty when the configuration is complete.
std::string FindConfigError(const TapTapSdkConfig* config) {
  if (!config) return "TapTap SDK 配置缺失：未找到 TapTapSdkConfig。";
  if (IsBlank(config->clientId) || IsBlank(config->clientToken))
    return "TapTap SDK 配置未完成：请填写 clientId 和 clientToken。";
  // This is also false when there is no SDK, so EnsureInitialized can use the current SDK without
  // a null test once the configuration has passed.
  if (!IsHostActivityReady()) return "TapTap SDK 初始化失败：宿主 Activity 尚未就绪。";
  return "";
}

}  // namespace

bool TapTapSdkInitializer::EnsureInitialized(std::string& error) {
  constexpr const char* LogTag = "TapTapSdkInitializer";
  TapTapSdkInitializer& self = EnsureInstance();
  error.clear();
  if (self.initialized_) return true;
  const auto* config = Definitions::Find<TapTapSdkConfig>("TapTapSdkConfig");
  error = FindConfigError(config);
  if (!error.empty()) {
    Log::Warning(LogTag, "{}", error);
  } else {
    try {
      Log::Info(LogTag, "Initializing TapTap SDK.");
      // An orientation of 0 stays 0, and another value, such as 2, is passed as 1.
      ITapTapSdk::Current()->Initialize({Trim(config->clientId), Trim(config->clientToken), config->region,
                                         config->screenOrientation == 0 ? 0 : 1, config->enableLog},
                                        {config->showSwitchAccount, config->useAgeRange});
      Log::Info(LogTag, "TapTap SDK initialized.");
    } catch (const std::exception& failure) {
      error = std::string("TapTap SDK 初始化失败：") + failure.what();
      Log::Error(LogTag, "{}", error);
    }
  }
  self.lastError_ = error;
  // An assignment, not a comparison: an empty error marks the SDK as ready for later calls, while
  // a failure leaves the flag false and the next call reads the configuration again.
  return self.initialized_ = error.empty();
}
