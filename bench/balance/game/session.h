#pragma once
#include <functional>
#include <optional>
#include <string_view>

#include "driver/stage.h"
#include "kit/slide_animated_panel.h"
#include "kit/ui_manager.h"
#include "support/temp_folder.h"

// The real game, undrawn, with a new account logged in and the tutorial at its first step. All of the
// player's time passes on the game's real clock, so that clock tells the hours played.
//
// A step that can't be done throws std::runtime_error.
class Session {
 public:
  explicit Session(uint64_t seed);

  static float Hours();

  void Wait(float seconds);  // in long frames; not for battles
  void WaitUntil(const std::function<bool()>& done, std::string_view what);
  void Frame() { stage_->Frame(); }

  void Tap(const std::string& what);  // through the pointer, as in a journey
  // Clicks without searching the whole screen, which is many times faster.
  static void Press(UIPanel& panel, std::string_view buttonName);
  static bool CanPress(UIPanel& panel, std::string_view buttonName);
  void Close(UIPanel& panel);
  // Taps what the tutorial points at, until it has led onto its map.
  void FollowTutorial();

 private:
  TempFolder folder_;
  std::optional<Stage> stage_;
};

// The panel while it is open and not sliding out, else null.
template <class T>
T* Shown() {
  T* panel = FindPanel<T>();
  if constexpr (std::derived_from<T, SlideAnimatedPanel>)
    if (panel->IsClosing()) return nullptr;
  return panel->IsOpen() ? panel : nullptr;
}
