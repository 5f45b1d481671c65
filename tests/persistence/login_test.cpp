/*
 * Logs in through the channel providers against scripted SDKs and checks the resulting account,
 * save path and message. A login is a task that moves on while the scene runs, so the fixture
 * starts it, lets some seconds pass and then looks at whether it is done. TapTap logins go through
 * LocalTapTapSdk, whose script sets the answer, delay, thread and compliance codes; Hykb logins
 * use a fake that keeps its listeners until the test fires them.
 */
#include "persistence/accounts/login_service.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/core/log.h"
#include "engine/ui/canvas.h"
#include "engine/ui/widgets.h"
#include "persistence/accounts/hykb_login_provider.h"
#include "persistence/accounts/platform_service.h"
#include "persistence/accounts/taptap_login_provider.h"
#include "persistence/started_game.h"
#include "platform/local_taptap_sdk.h"

namespace {

class LoginTest : public testing::Test {
 protected:
  LoginTest() {
    // Clears the account so that a login seen later can come just from the test itself.
    game.Saves().ClearCurrentAccount();
    sdk.script.answer = LocalTapTapSdk::Answer::Agree;
  }

  // The returned task may still be pending after the given seconds, so Done has to be checked
  // wherever the login can take longer.
  Task<LoginResult> Login(const char* channel = "taptap", float seconds = 1) {
    const auto login = LoginService::LoginAsync(PlatformServiceFactory::CreateLoginProvider(channel));
    game.scene.Run(seconds);
    return login;
  }
  // Three outcomes in one text: empty for success, the error message, or "still waiting".
  std::string Failure(float seconds = 1) {
    const auto login = Login("taptap", seconds);
    if (!login.Done()) return "still waiting";
    return login.Value().success ? "" : login.Value().errorMessage;
  }

  StartedGame game;
  LocalTapTapSdk& sdk = game.scene.Root().AddChild("TapTapSdk").Add<LocalTapTapSdk>();
  Log::Capture log;
};

TEST(LoginChannels, HaveNamesAndProviders) {
  using namespace PlatformServiceFactory;
  struct {
    const char *id, *normalized, *name, *provider;  // none: unknown
    bool enabled;
  } cases[] = {{" Channel_TapTap ", "taptap", "TapTap", "TapTap", true},
               {"TAPTAP", "taptap", "TapTap", "TapTap", true},
               {"channel_hykb", "hykb", "好游快爆", "好游快爆", false},
               {"editor", "editor", "Editor", "Editor 免登录", false},
               {"offline", "offline", "Offline", "离线登录", false},
               {" ", "", "Unknown", "", false},
               {"Pigeon", "pigeon", "Pigeon", "", false}};
  for (const auto& [id, normalized, name, provider, enabled] : cases) {
    // Trims, lowers the case and drops a leading "channel_", so " Channel_TapTap " becomes
    // "taptap".
    EXPECT_EQ(NormalizeChannelId(id), normalized);
    EXPECT_EQ(GetChannelDisplayName(id), name);
    EXPECT_EQ(IsChannelEnabled(id), enabled) << id;
    try {
      EXPECT_EQ(CreateLoginProvider(id)->DisplayName(), provider);
    } catch (const std::invalid_argument& error) {
      // An empty provider means that creation throws; the error quotes the id as given, not its
      // normalized form.
      EXPECT_STREQ(provider, "");
      EXPECT_EQ(error.what(), std::string("Unknown login channel: ") + id);
    }
  }
}

TEST_F(LoginTest, BindsTheAccountToItsSave) {
  int in = 0, out = 0;
  LoginService& service = LoginService::EnsureInstance();
  const Subscription onIn = service.LoggedIn.Subscribe([&](const LoginResult& login) {
    ++in;
    // By the time listeners hear of the login, the save path has already changed to the new
    // account's.
    EXPECT_EQ(game.Saves().GetCurrentSavePath(), SaveFiles::GetSaveFilePath(login.channelId, login.userId));
  });
  const Subscription onOut = service.LoggedOut.Subscribe([&] { ++out; });
  sdk.script.delaySeconds = 0.3f;
  sdk.script.fromOtherThread = true;
  const auto login = Login();
  ASSERT_TRUE(login.Done());
  EXPECT_EQ(login.Value().userId, sdk.script.account.unionId);
  EXPECT_EQ(login.Value().nickname, sdk.script.account.name);
  EXPECT_TRUE(LoginService::IsLoggedIn());
  EXPECT_EQ(SaveIdentityHelper::CurrentUserId(), sdk.script.account.unionId);
  for (const std::string& secret :
       {sdk.script.account.unionId, sdk.script.account.name, sdk.script.account.accessToken,
        Definitions::Find<TapTapSdkConfig>("TapTapSdkConfig")->clientToken})
    EXPECT_FALSE(log.Contains(secret)) << "the log names the player or his token";

  sdk.script.answer = LocalTapTapSdk::Answer::Refuse;
  EXPECT_EQ(Failure(), "用户取消登录。");
  EXPECT_TRUE(LoginService::IsLoggedIn()) << "a failure changes nothing";
  LoginService::Logout(PlatformService::Current().login);
  EXPECT_FALSE(LoginService::IsLoggedIn());
  EXPECT_EQ(SaveIdentityHelper::CurrentUserId(), "");
  // The refused second login raised no event, so each count is 1.
  EXPECT_EQ(in, 1);
  EXPECT_EQ(out, 1);
}

TEST_F(LoginTest, ComplianceCodeDecidesTheResult) {
  struct {
    // Codes are reported in order and the first decisive one settles the login: 7 and -1 are
    // passed over until 500 accepts, while 1001 fails even with a 500 behind it.
    std::vector<int> codes;
    const char* failure;  // empty: the login succeeds
  } cases[] = {{{500}, ""},
               {{7, -1, 500}, ""},  // notices in between
               {{1000}, "用户退出合规认证。"},
               {{1001, 500}, "用户请求切换 TapTap 账号。"},
               {{1030}, "当前账号处于防沉迷宵禁限制，暂时无法进入游戏。"},
               {{1050}, "当前账号游戏时长已达防沉迷限制。"},
               {{1100}, "当前账号未满足适龄要求。"},
               {{1200}, "TapTap 合规认证失败：应用配置错误或网络异常。"},
               {{9002}, "用户取消实名认证。"}};
  for (bool otherThread : {false, true})
    for (const auto& [codes, failure] : cases) {
      sdk.script.complianceCodes = codes;
      sdk.script.fromOtherThread = otherThread;
      EXPECT_EQ(Failure(), failure) << codes[0];
      EXPECT_EQ(LoginService::IsLoggedIn(), !*failure) << codes[0];
      // Clears a successful login, which would otherwise still count as logged in during the next
      // case.
      LoginService::Logout(nullptr);
    }
}

TEST_F(LoginTest, PendingLoginsTimeOut) {
  // This code decides nothing, so the login stays open: still pending after 119 seconds, timed out
  // after 121.
  sdk.script.complianceCodes = {7};
  EXPECT_EQ(Failure(119), "still waiting");
  EXPECT_EQ(Failure(121), "TapTap 合规认证失败：TapTap 合规认证等待回调超时。");
  sdk.script.complianceCodes = {500};
  sdk.script.delaySeconds = 62;
  // At 59 seconds the login is still open. The answer is due at 62 and the scene reaches 69, so a
  // late consent must not turn the time-out into a login.
  const auto login = Login("taptap", 59);
  EXPECT_FALSE(login.Done());
  game.scene.Run(10);  // the answer comes too late
  ASSERT_TRUE(login.Done());
  EXPECT_EQ(login.Value().errorMessage,
            "TapTap 登录失败：TapTap TapTapLogin.Instance.LoginWithScopes 等待回调超时。");
  EXPECT_FALSE(LoginService::IsLoggedIn());
}

TEST_F(LoginTest, EveryFailureHasItsText) {
  // Overrides the build's configuration during this test.
  auto& config = const_cast<TapTapSdkConfig&>(*Definitions::Find<TapTapSdkConfig>("TapTapSdkConfig"));
  // The configuration is shared, so the token is put back right after the check.
  const std::string token = std::exchange(config.clientToken, " ");
  EXPECT_EQ(Failure(), "TapTap SDK 配置未完成：请填写 clientId 和 clientToken。");
  config.clientToken = token;
  sdk.script.hostActivityReady = false;
  EXPECT_EQ(Failure(), "TapTap SDK 初始化失败：宿主 Activity 尚未就绪。");
  sdk.script.hostActivityReady = true;
  sdk.script.initializationError = "no service";
  EXPECT_EQ(Failure(), "TapTap SDK 初始化失败：no service");
  sdk.script.initializationError = "";
  sdk.script.answer = LocalTapTapSdk::Answer::Fail;
  sdk.script.error = "no network";
  EXPECT_EQ(Failure(), "TapTap 登录失败：no network");
  sdk.script.answer = LocalTapTapSdk::Answer::Agree;
  sdk.script.account = {};
  EXPECT_EQ(Failure(), "TapTap 登录没有返回 unionId，无法启动合规认证。");
  sdk.script.account.unionId = "1";
  EXPECT_EQ(Failure(), "");

  // A null provider gives a finished task with an error, so no scene time is needed.
  EXPECT_EQ(LoginService::LoginAsync(nullptr).Value().errorMessage, "登录服务不存在。");
  EXPECT_EQ(Login("hykb").Value().errorMessage, "好游快爆 当前不可用。");
  EXPECT_EQ(Login("editor").Value().errorMessage, "Editor 免登录 当前不可用。");
  EXPECT_TRUE(Login("offline").Value().success);
  // An offline login uses the save path of an empty channel and user.
  EXPECT_EQ(game.Saves().GetCurrentSavePath(), SaveFiles::GetSaveFilePath("", ""));

  struct Broken : OfflineLoginProvider {
    // An exception from a provider must end up as errorMessage, not escape to the caller.
    Task<LoginResult> LoginAsync() override { throw std::runtime_error("broken"); }
  };
  EXPECT_EQ(LoginService::LoginAsync(std::make_shared<Broken>()).Value().errorMessage, "broken");
}

TEST_F(LoginTest, ConsentDialogDecidesTheResult) {
  sdk.script.answer = LocalTapTapSdk::Answer::AskPlayer;
  const auto press = [&](const char* button) {
    game.scene.FindObject(button)->Get<Button>().Click();
    game.scene.Run(0.2f);
  };
  const auto first = Login();
  EXPECT_FALSE(first.Done());
  press("RefuseButton");
  ASSERT_TRUE(first.Done());
  EXPECT_EQ(first.Value().errorMessage, "用户取消登录。");
  EXPECT_TRUE(OverlayCanvases().empty());
  const auto second = Login("taptap", TapTapLoginProvider::OperationTimeoutSeconds + 1);
  EXPECT_FALSE(second.Done()) << "the player may think about it";
  press("AgreeButton");
  ASSERT_TRUE(second.Done());
  EXPECT_TRUE(second.Value().success);
  EXPECT_EQ(Failure(), "") << "an account is asked once";
}

// Calls its listeners on another thread.
struct FakeHykbSdk : IHykbSdk {
  FakeHykbSdk() { Provide(); }
  // Keeps the listener for the test to fire later, so an initialization can be left unanswered,
  // failed or completed at will.
  void Initialize(const std::string& gameId, bool, HykbInitListener listener) override {
    EXPECT_EQ(gameId.size(), 5u);
    init = std::move(listener);
    ++initializations;
  }
  void SetUserListener(HykbUserListener listener) override { user = std::move(listener); }
  std::optional<HykbUser> CurrentUser() override { return current; }
  void Login() override {
    ++logins;
    if (broken) throw std::runtime_error("no activity");
  }
  void Logout() override { current.reset(); }

  HykbInitListener init;
  HykbUserListener user;
  std::optional<HykbUser> current;
  int initializations = 0, logins = 0;
  bool broken = false;
};

TEST_F(LoginTest, HykbSharesPendingLoginsAndRetries) {
  FakeHykbSdk hykb;
  const auto provider = PlatformServiceFactory::CreateLoginProvider("hykb");
  // Joining ends the SDK's thread first; the scene then runs so that the provider can take up the
  // report on the main thread.
  const auto reported = [&](const std::function<void()>& report) {
    std::thread(report).join();
    game.scene.Run(0.1f);
  };
  auto login = provider->LoginAsync();
  // The first initialization gets no answer; after the time-out the next login starts a new one.
  game.scene.Run(ILoginProvider::OperationTimeoutSeconds + 1);
  ASSERT_TRUE(login.Done());
  login = provider->LoginAsync();
  reported([&] { hykb.init.failed(3, "no"); });
  EXPECT_EQ(login.Value().errorMessage, "好游快爆 SDK 初始化失败。");

  login = provider->LoginAsync();
  const auto joined = provider->LoginAsync();
  // One timed out, one failed and one is now running. The joined login started none of its own,
  // and both share one SDK login below.
  EXPECT_EQ(hykb.initializations, 3);
  reported([&] { hykb.init.succeeded(); });
  EXPECT_EQ(hykb.logins, 1);
  reported([&] { hykb.user.loggedIn(HykbUser{"7", "token", "小七"}); });
  ASSERT_TRUE(login.Done() && joined.Done());
  EXPECT_EQ(login.Value().userId, "7");
  EXPECT_EQ(joined.Value().userId, "7");

  login = provider->LoginAsync();
  reported([&] { hykb.user.failed(4, "busy"); });
  EXPECT_EQ(login.Value().errorMessage, "好游快爆登录失败 code:4 message:busy");
  login = provider->LoginAsync();
  reported([&] { hykb.user.loggedIn(std::nullopt); });
  EXPECT_EQ(login.Value().errorMessage, "好游快爆登录没有返回用户信息。");
  login = provider->LoginAsync();
  game.scene.Run(ILoginProvider::OperationTimeoutSeconds + 1);
  ASSERT_TRUE(login.Done());
  EXPECT_EQ(login.Value().errorMessage, "好游快爆登录等待回调超时。");
  login = provider->LoginAsync();
  // The five are one success, one failure, one without a user, one time-out and this one: none of
  // the earlier outcomes blocks a new request.
  EXPECT_EQ(hykb.logins, 5) << "asks again";
  reported([&] { hykb.user.loggedIn(HykbUser{"9", "", ""}); });
  EXPECT_EQ(login.Value().userId, "9");
  hykb.broken = true;
  // Called directly, the provider lets the exception come out as the task's failure; turning it
  // into a message is left to LoginService.
  EXPECT_EQ(provider->LoginAsync().Failure(), "no activity");
  // With a current user the provider answers without calling Login, so the count stays at 6, the
  // sixth being the call that threw.
  hykb.current = HykbUser{"8", "", ""};
  EXPECT_EQ(provider->LoginAsync().Value().userId, "8") << "an earlier login holds";
  EXPECT_EQ(hykb.logins, 6);
}

}  // namespace
