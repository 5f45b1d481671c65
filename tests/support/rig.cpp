/*
 * Isolates a test from the rest of the process and turns target names into input on the scene. The
 * constructor sets folder, clock and seed, and the destructor puts the folder back and checks for
 * new errors. Steps ask the driver for a target and, if there is none, report the reason together
 * with the texts on the screen. Tests stay repeatable because time and random numbers start from
 * the same values.
 */
#include "support/rig.h"

#include <fmt/format.h>

#include <stdexcept>

#include "app/bootstrap.h"
#include "driver/stage.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/text.h"
#include "engine/data/files.h"
#include "engine/ui/widgets.h"

// The outer folder and the error count are read before anything changes, since the destructor
// restores the one and compares with the other.
Rig::Rig() : outerFolder_(Files::DataFolder()), errorsBefore_(Log::ErrorCount()) {
  LoadContent();
  Files::SetDataFolder(folder_.Path());
  ResetProcessState();
  Clock::Reset();
  Clock::SetWall(std::chrono::sys_days{std::chrono::year{2031} / 4 / 9} + std::chrono::hours(10));
  Random::Seed(1);
}

Rig::~Rig() {
  EXPECT_EQ(Log::ErrorCount(), errorsBefore_) << "the game logged an error";
  ResetProcessState();
  Clock::Reset();
  // This runs before the members are destroyed, so the data folder no longer points at the
  // temporary one when that is deleted.
  Files::SetDataFolder(outerFolder_);
}

void Rig::Tap(const std::string& what, Caller caller) {
  std::string reason;
  const SceneDriver::Target target = driver.Reach(what, reason);
  // A failed step is recorded without an exception, so the test goes on with its next line.
  if (!target.object) return Fail(what, reason, caller);
  driver.Tap(target.point);
}

void Rig::DoubleTap(const std::string& what, Caller caller) {
  std::string reason;
  const SceneDriver::Target target = driver.Reach(what, reason);
  if (!target.object) return Fail(what, reason, caller);
  driver.DoubleTap(target.point);
}

void Rig::Drag(const std::string& what, const std::string& onto, Caller caller) {
  std::string reason;
  const SceneDriver::Target from = driver.Reach(what, reason);
  if (!from.object) return Fail(what, reason, caller);
  // The destination needs only to be visible, not tappable. It is looked up after the source has
  // been reached, so that its position is current.
  const SceneDriver::Target to = driver.Find(onto, false, reason);
  if (!to.object) return Fail(onto, reason, caller);
  driver.Drag(from.point, to.point);
}

testing::AssertionResult Rig::See(const std::string& what) const {
  std::string reason;
  if (driver.Sees(what, reason)) return testing::AssertionSuccess() << what << " is seen";
  return testing::AssertionFailure() << Explain(what, reason);
}

testing::AssertionResult Rig::CanTap(const std::string& what) const {
  std::string reason;
  if (driver.Find(what, true, reason).object) return testing::AssertionSuccess() << what << " can be tapped";
  return testing::AssertionFailure() << Explain(what, reason);
}

void Rig::WaitFor(const std::string& what, float seconds, Caller caller) {
  std::string reason;
  if (!driver.WaitFor(what, seconds, reason)) Fail(what, reason, caller);
}

std::string Rig::TextOf(const std::string& what) const {
  const Label* label = ObjectOf(what).FindInChildren<Label>();
  if (!label) throw std::runtime_error(Explain(what, "it has no label"));
  return label->Text();
}

SceneDriver::Target Rig::Visible(const std::string& what) const {
  std::string reason;
  const SceneDriver::Target target = driver.Find(what, false, reason);
  // The callers need an object or a point to return, so a missing element ends the test by an
  // exception instead of a recorded failure.
  if (!target.object) throw std::runtime_error(Explain(what, reason));
  return target;
}

std::string Rig::Explain(const std::string& what, const std::string& reason) const {
  return fmt::format("{}: {}\n  read: {}", what, reason, Join(driver.Texts(), " | "));
}

void Rig::Fail(const std::string& what, const std::string& reason, Caller caller) const {
  // Reports the line in the test that asked for the step, not this one.
  ADD_FAILURE_AT(caller.file_name(), int(caller.line())) << Explain(what, reason);
}
