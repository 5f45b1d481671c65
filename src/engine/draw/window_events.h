#pragma once
#include <utility>

#include "engine/core/vec.h"

union SDL_Event;
struct SDL_Window;

// Hands the window's events to the pointer, the keys and the application.
class WindowEvents {
 public:
  WindowEvents();
  ~WindowEvents();
  WindowEvents(const WindowEvents&) = delete;
  WindowEvents& operator=(const WindowEvents&) = delete;

  void Pump(SDL_Window* window);
  void Resize(SDL_Window* window);
  // Pixels beside the game: it is made for phones, and stands in the middle of a wider window.
  int Margin() const { return margin_; }
  // Whether the window lost what was drawn on it.
  bool TakeExposed() { return std::exchange(exposed_, false); }

 private:
  void Handle(const SDL_Event& event, SDL_Window* window);
  Vec2 ToScreen(SDL_Window* window, int x, int y) const;
  bool exposed_ = true;
  int margin_ = 0;
};
