#pragma once
#include <gtest/gtest.h>

#include <source_location>
#include <string>

#include "driver/scene_driver.h"
#include "support/temp_folder.h"

// The base of ScreenTest and GameTest. It loads the content, resets app, clock and seed, uses an empty data
// folder, and touches the scene through the real pointer path. An error logged outside a Log::Capture fails
// the test.
//
// Targets are written as in journeys: "shown text", #Name, #Ancestor/Name or @x,y. A step that can't be done
// fails the test at the caller's line and says what stood in the way.
class Rig {
 public:
  using Caller = std::source_location;

  Rig();
  ~Rig();

  // These wait until the target can be touched and has stopped moving.
  void Tap(const std::string& what, Caller caller = Caller::current());
  void DoubleTap(const std::string& what, Caller caller = Caller::current());
  void Drag(const std::string& what, const std::string& onto, Caller caller = Caller::current());
  // Whether it is visible in this frame: EXPECT_TRUE(See("金币不足。")). A text may be part of a longer one.
  testing::AssertionResult See(const std::string& what) const;
  testing::AssertionResult CanTap(const std::string& what) const;
  void WaitFor(const std::string& what, float seconds = 10, Caller caller = Caller::current());
  void Hold(float seconds) { driver.Hold(seconds); }
  void Frame() { driver.Frame(); }

  // A visible element. These throw when there is none.
  SceneObject& ObjectOf(const std::string& what) const { return *Visible(what).object; }
  Vec2 PointOf(const std::string& what) const { return Visible(what).point; }
  std::string TextOf(const std::string& what) const;  // of its own label, or the first one below it

  SceneDriver driver;  // for taps and drags by position

 protected:
  const std::string& DataFolder() const { return folder_.Path(); }

 private:
  SceneDriver::Target Visible(const std::string& what) const;
  std::string Explain(const std::string& what, const std::string& reason) const;
  void Fail(const std::string& what, const std::string& reason, Caller caller) const;

  TempFolder folder_;
  std::string outerFolder_;
  int errorsBefore_;
};
