#pragma once
#include <utility>

#include "engine/core/vec.h"

union SDL_Event;
struct SDL_Window;

// The game fills a display or window, but in one wider than 9:16 only a centred column of that shape. Tells
// the application its size.
void FitGameInto(Vec2Int display);

// Hands the window's events to the pointer, the keys and the application.
class WindowEvents {
 public:
  WindowEvents();
  ~WindowEvents();
  WindowEvents(const WindowEvents&) = delete;
  WindowEvents& operator=(const WindowEvents&) = delete;

  void Pump(SDL_Window* window);
  static void Wait(float seconds);  // until there is an event to pump, at most this long
  void Resize(SDL_Window* window);
  // Pixels on each side of the game, which is centred in a window wider than 9:16.
  int Margin() const { return margin_; }
  // Whether the window's contents must be redrawn.
  bool TakeExposed() { return std::exchange(exposed_, false); }
  bool HadEvents() const { return hadEvents_; }  // in the last Pump
  // Whether the GL context was lost and replaced, with all its textures and buffers.
  bool TakeDeviceReset() { return std::exchange(deviceReset_, false); }

 private:
  void Handle(const SDL_Event& event, SDL_Window* window);
  Vec2 ToScreen(SDL_Window* window, int x, int y) const;
  bool exposed_ = true, deviceReset_ = false, hadEvents_ = false;
  int margin_ = 0;
};
