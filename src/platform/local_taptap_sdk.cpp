/*
 * Plays the account SDK from a script. A login takes its answer from the script, else from a
 * stored consent, else from the consent sheet, and AnswerLogin then settles the task after the
 * delay. Compliance codes go to the registered callback in the same way, and both paths end in
 * Report, which picks the thread.
 */
#include "platform/local_taptap_sdk.h"

#include <stdexcept>
#include <thread>

#include "engine/data/crypto.h"
#include "engine/data/files.h"
#include "platform/consent_sheet.h"

void LocalTapTapSdk::Initialize(const TapTapCoreOptions&, const TapTapComplianceOptions&) {
  if (!script.initializationError.empty()) throw std::runtime_error(script.initializationError);
}

Task<TapTapLogin> LocalTapTapSdk::LoginWithScopes(const std::vector<std::string>&) {
  const Task<TapTapLogin> login;
  if (script.answer != Answer::AskPlayer)
    StartRoutine(AnswerLogin(login, script.answer));
  else if (Files::Exists(ConsentPath()))
    StartRoutine(AnswerLogin(login, Answer::Agree));
  else
    AskForConsent(login);
  return login;
}

std::string LocalTapTapSdk::ConsentPath() const {
  return "consents/" + Crypto::ComputeSha256Hex(script.account.unionId);
}

void LocalTapTapSdk::AskForConsent(Task<TapTapLogin> login) {
  ShowConsentSheet(Object(), script.account.name, [this, login](bool agreed) {
    std::string ignored;  // the next login asks again
    // The file stays empty because its existence is the whole record. A refusal stores nothing.
    if (agreed) Files::Write(ConsentPath(), "", ignored);
    StartRoutine(AnswerLogin(login, agreed ? Answer::Agree : Answer::Refuse));
  });
}

Routine LocalTapTapSdk::AnswerLogin(Task<TapTapLogin> login, Answer answer) {
  co_await WaitReal(script.delaySeconds);
  Report([this, login, answer] {
    if (answer == Answer::Fail)
      login.Fail(script.error);
    else if (answer == Answer::Refuse)
      login.Succeed({.cancelled = true});
    else
      login.Succeed({.account = script.account});
  });
}

void LocalTapTapSdk::StartupCompliance(const std::string&) {
  // Stops a run still under way, so that codes of two runs don't mix.
  compliance_.Stop();
  compliance_ = StartRoutine(AnswerCompliance());
}

Routine LocalTapTapSdk::AnswerCompliance() {
  // A copy, because the script may change while the loop is suspended.
  const std::vector<int> codes = script.complianceCodes;
  for (int code : codes) {
    co_await WaitReal(script.delaySeconds);
    Report([this, code] { callback_(code, ""); });
  }
}

void LocalTapTapSdk::Report(const std::function<void()>& outcome) const {
  if (script.fromOtherThread)
    std::thread(outcome).join();
  else
    outcome();
}
