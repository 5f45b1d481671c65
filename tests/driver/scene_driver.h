#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/object.h"

// Steps the current scene, and sees and touches in it only what a player can. Journeys and screen tests
// share it.
//
// `what` is "shown text", #Name, #Ancestor/Name, or @x,y in units from the upper left corner, 1080 wide.
class SceneDriver {
 public:
  virtual ~SceneDriver() = default;

  // An element of the interface, or a place in the world.
  struct Target {
    SceneObject* object = nullptr;
    Vec2 point;  // where a finger would go, in pixels
  };
  // The topmost match; empty, with the reason, when there is none.
  Target Find(const std::string& what, bool touchable, std::string& reason) const;
  // Like Find, but waits up to four seconds until the target can be touched and has stopped moving.
  Target Reach(const std::string& what, std::string& reason);
  bool Sees(const std::string& what, std::string& reason) const;
  bool WaitFor(const std::string& what, float seconds, std::string& reason);
  // All texts that can be read now.
  std::vector<std::string> Texts() const;
  bool Reads(std::string_view text) const;
  // All that could be tapped or dragged now.
  std::vector<Target> Touchables() const;
  // Visible texts that are cut off or too small, and buttons too small for a finger.
  std::vector<std::string> Hindrances() const;

  void Tap(Vec2 point);  // waits if it would be the second half of a double tap
  void TapAtOnce(Vec2 point);
  void DoubleTap(Vec2 point);  // two taps, 0.1 s apart
  void Drag(Vec2 from, Vec2 to);
  void Carry(Vec2 from, Vec2 to);  // a drag without its release
  void CarryOn(Vec2 to);
  void Release();
  void Hold(float seconds);
  virtual void Frame();
};
