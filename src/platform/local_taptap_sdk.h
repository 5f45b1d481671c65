#pragma once
#include "engine/core/object.h"
#include "platform/taptap_sdk.h"

// Local implementation of the SDK: one fixed account and a consent dialog, which an account agrees to once.
// Tests can script its answers.
class LocalTapTapSdk : public Singleton<LocalTapTapSdk>, public ITapTapSdk {
 public:
  enum class Answer { AskPlayer, Agree, Refuse, Fail };
  struct Script {
    bool hostActivityReady = true;
    std::string initializationError;  // blank: none
    Answer answer = Answer::AskPlayer;
    std::string error = "网络异常";
    TapTapAccount account{"local-player-1", "废土旅人", R"({"kid":"local"})"};
    std::vector<int> complianceCodes{500};  // one after another
    float delaySeconds = 0;                 // real time before each answer
    bool fromOtherThread = false;
  };
  Script script;

  bool IsHostActivityReady() override { return script.hostActivityReady; }
  void Initialize(const TapTapCoreOptions&, const TapTapComplianceOptions&) override;
  Task<TapTapLogin> LoginWithScopes(const std::vector<std::string>& scopes) override;
  void Logout() override {}
  void RegisterComplianceCallback(ComplianceCallback callback) override { callback_ = std::move(callback); }
  void StartupCompliance(const std::string& userIdentifier) override;
  void ExitCompliance() override { compliance_.Stop(); }

 protected:
  void OnCreated() override { Provide(); }

 private:
  void Report(const std::function<void()>& outcome) const;
  std::string ConsentPath() const;  // the file exists once the account has agreed
  void AskForConsent(Task<TapTapLogin> login);
  Routine AnswerLogin(Task<TapTapLogin> login, Answer answer);
  Routine AnswerCompliance();

  ComplianceCallback callback_;
  RoutineHandle compliance_;
};
