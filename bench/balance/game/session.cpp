/*
 * Plays the game through a staged scene with a fresh account. The constructor resets the process
 * and the clock, builds the stage, seeds the random numbers and taps through the login; the other
 * methods then tap, press and wait on that same game. Waiting means stepping the current scene,
 * and whatever can't be found, pressed or reached in time ends in an exception.
 */
#include "balance/game/session.h"

#include <fmt/format.h>

#include <stdexcept>

#include "battle/battle_manager.h"
#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "engine/ui/widgets.h"
#include "tutorial/tutorial_manager.h"

namespace {

// A short frame has an exact binary value, so the sum in WaitUntil gathers no rounding error.
constexpr float ShortFrame = 0.125f, LongFrame = 1;
constexpr float LongestWait = 300;
constexpr int BattleSpeed = 2;  // of three; slow enough to follow

Button& ButtonOf(UIPanel& panel, std::string_view name) {
  const SceneObject* object = panel.Object().FindDescendant(name);
  if (!object) throw std::runtime_error(fmt::format("{} has no {}", panel.Object().Name(), name));
  return object->Get<Button>();
}

}  // namespace

Session::Session(uint64_t seed) {
  ResetProcessState();
  Clock::Reset();
  Clock::SetWall(std::chrono::sys_days{std::chrono::year{2031} / 4 / 9});
  stage_.emplace(folder_.Path(), "");
  // Seeding after the stage is built keeps numbers drawn while building it from shifting the
  // sequence.
  Random::Seed(seed);
  Tap("TapTap 登录");
  Tap("同意");
  std::string reason;
  WaitUntil([&] { return !stage_->Sees("#LoginHomePage", reason); }, "the login");
  BattleManager::Require().settings.verboseLog = false;
  BattleManager::Require().SetBattleSpeedLevel(BattleSpeed);
}

float Session::Hours() { return float(Clock::RealNow() / 3600); }

void Session::Wait(float seconds) {
  // The last step takes the remainder: 2.5 seconds become steps of 1, 1 and 0.5.
  for (; seconds > 0; seconds -= LongFrame) Scene::Current()->Step(std::min(seconds, LongFrame));
}

void Session::WaitUntil(const std::function<bool()>& done, std::string_view what) {
  // The condition is tested before the first frame, so one that already holds costs no time.
  for (float waited = 0; !done(); waited += ShortFrame) {
    if (waited > LongestWait) throw std::runtime_error(fmt::format("waited in vain for {}", what));
    Wait(ShortFrame);
  }
}

void Session::Tap(const std::string& what) {
  std::string reason;
  const SceneDriver::Target target = stage_->Reach(what, reason);
  if (!target.object) throw std::runtime_error(what + ": " + reason);
  stage_->Tap(target.point);
}

void Session::Press(UIPanel& panel, std::string_view buttonName) {
  // Click goes straight to the button, so a hidden or disabled one has to be refused here.
  if (!CanPress(panel, buttonName))
    throw std::runtime_error(fmt::format("{}/{} can't be pressed", panel.Object().Name(), buttonName));
  ButtonOf(panel, buttonName).Click();
}

bool Session::CanPress(UIPanel& panel, std::string_view buttonName) {
  const Button& button = ButtonOf(panel, buttonName);
  return button.Object().ActiveInTree() && button.CanBePressed();
}

void Session::Close(UIPanel& panel) {
  panel.Close();
  WaitUntil([&] { return !panel.IsOpen(); }, "a panel to close");
}

void Session::FollowTutorial() {
  constexpr int MostTaps = 40;
  constexpr float SecondsToReadATip = 4;
  const TutorialManager& tutorial = TutorialManager::Require();
  for (int taps = 0; tutorial.CurrentStep() != TutorialStepId::TutorialMapFreeExplore; ++taps) {
    Wait(SecondsToReadATip);
    std::string reason;
    const SceneDriver::Target frame = stage_->Find("#HighlightFrame", false, reason);
    // Forty taps are allowed; if the map isn't reached by then, the next pass throws.
    if (!frame.object || taps == MostTaps) throw std::runtime_error("the tutorial leads nowhere");
    tutorial.CurrentStep() == TutorialStepId::EquipForgedWeapon ? stage_->DoubleTap(frame.point)
                                                                : stage_->Tap(frame.point);
  }
}
