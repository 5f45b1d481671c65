#pragma once
#include <utility>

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
  // Whether the window lost what was drawn on it.
  bool TakeExposed() { return std::exchange(exposed_, false); }

 private:
  void Handle(const SDL_Event& event, SDL_Window* window);
  bool exposed_ = true;
};
