#include "engine/draw/window_events.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <optional>
#include <string_view>

#include "engine/core/app.h"
#include "engine/ui/pointer.h"

namespace {

// An event watch, because the phone suspends the process before the next poll and listeners must save first.
int OnAppEvent(void*, SDL_Event* event) {
  bool leaving = event->type == SDL_APP_WILLENTERBACKGROUND;
  if (!leaving && event->type != SDL_APP_DIDENTERFOREGROUND) return 0;
  if (App::OnMainThread())
    App::Paused.Raise(leaving);
  else
    App::RunOnMainThread([leaving] { App::Paused.Raise(leaving); });
  return 0;
}

// Signals that some thread has pushed an event.
struct EventSignal {
  EventSignal() { SDL_AddEventWatch(Raise, this); }
  ~EventSignal() { SDL_DelEventWatch(Raise, this); }

  void Wait(float seconds) {
    std::unique_lock lock(mutex);
    changed.wait_for(lock, std::chrono::duration<float>(seconds), [this] { return raised; });
  }
  static int Raise(void* data, SDL_Event*) {
    auto& signal = *static_cast<EventSignal*>(data);
    std::lock_guard lock(signal.mutex);
    signal.raised = true;
    signal.changed.notify_one();
    return 0;
  }

  std::mutex mutex;
  std::condition_variable changed;
  bool raised = false;
};

std::optional<Key> KeyOf(SDL_Keycode code) {
  switch (code) {
    case SDLK_w:
      return Key::W;
    case SDLK_q:
      return Key::Q;
    case SDLK_r:
      return Key::R;
    case SDLK_F12:
      return Key::F12;
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
      return Key::Escape;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      return Key::Enter;
    case SDLK_BACKSPACE:
      return Key::Backspace;
    default:
      return {};
  }
}

// A phone suspends an app that was left. A desktop's window suspends itself.
void WaitWhileMinimised(SDL_Window* window) {
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  if (driver == "Android" || driver == "uikit") return;
  constexpr Uint32 Unseen = SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN;  // a maximised one may be only hidden
  const auto minimised = [window] { return (SDL_GetWindowFlags(window) & Unseen) != 0; };
  if (!minimised()) return;
  App::Paused.Raise(true);
  while (minimised() && !SDL_HasEvent(SDL_QUIT)) {
    SDL_Delay(50);
    SDL_PumpEvents();
  }
  App::Paused.Raise(false);
}

}  // namespace

void FitGameInto(Vec2Int display) {
  App::SetScreenSize({std::min(display.x, std::max(display.y * 9 / 16, 1)), display.y});
}

WindowEvents::WindowEvents() { SDL_AddEventWatch(OnAppEvent, nullptr); }
WindowEvents::~WindowEvents() { SDL_DelEventWatch(OnAppEvent, nullptr); }

void WindowEvents::Resize(SDL_Window* window) {
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(window, &width, &height);
  if (width > 0 && height > 0) {
    FitGameInto({width, height});
    margin_ = (width - App::ScreenSize().x) / 2;
  }
  exposed_ = true;
}

// Window coordinates start at the upper left, and one unit may span several pixels.
Vec2 WindowEvents::ToScreen(SDL_Window* window, int x, int y) const {
  int width = 0, height = 0, pixels = 0;
  SDL_GetWindowSize(window, &width, &height);
  SDL_GL_GetDrawableSize(window, &pixels, nullptr);
  if (width <= 0) return {};
  const float scale = float(pixels) / float(width);
  return {(float(x) + 0.5f) * scale - float(margin_), float(App::ScreenSize().y) - (float(y) + 0.5f) * scale};
}

void WindowEvents::Pump(SDL_Window* window) {
  if (window) WaitWhileMinimised(window);
  SDL_Event event;
  hadEvents_ = false;
  while (SDL_PollEvent(&event)) {
    hadEvents_ = true;
    if (event.type == SDL_QUIT)
      App::RequestQuit();
    else if (event.type == SDL_RENDER_DEVICE_RESET)
      deviceReset_ = true;
    else if (window)
      Handle(event, window);
  }
  // A phone shows its keyboard while a field is edited.
  if (Keys::TextExpected() != (SDL_IsTextInputActive() == SDL_TRUE))
    Keys::TextExpected() ? SDL_StartTextInput() : SDL_StopTextInput();
}

// SDL can block only on desktop window systems; on the others it wakes every millisecond. Where all events
// are pushed by other threads, a signal does without that.
void WindowEvents::Wait(float seconds) {
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  if (driver != "Android" && driver != "offscreen") {
    SDL_WaitEventTimeout(nullptr, int(seconds * 1000));
    return;
  }
  EventSignal signal;
  if (!SDL_HasEvents(SDL_QUIT, SDL_POLLSENTINEL - 1)) signal.Wait(seconds);
}

// The first finger arrives as a mouse too.
void WindowEvents::Handle(const SDL_Event& event, SDL_Window* window) {
  switch (event.type) {
    case SDL_MOUSEMOTION:
      Pointer::Move(ToScreen(window, event.motion.x, event.motion.y));
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.button != SDL_BUTTON_LEFT) break;
      Pointer::Move(ToScreen(window, event.button.x, event.button.y));
      event.type == SDL_MOUSEBUTTONDOWN ? Pointer::Press() : Pointer::Release();
      break;
    case SDL_MOUSEWHEEL:
      Pointer::Scroll({event.wheel.preciseX, event.wheel.preciseY});
      break;
    case SDL_KEYDOWN:
      if (std::optional<Key> key = KeyOf(event.key.keysym.sym))
        if (!event.key.repeat || *key == Key::Backspace) Keys::Press(*key);
      break;
    case SDL_TEXTINPUT:
      Keys::Type(event.text.text);
      break;
    case SDL_WINDOWEVENT:
      switch (event.window.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED:
          Resize(window);
          break;
        case SDL_WINDOWEVENT_EXPOSED:
        case SDL_WINDOWEVENT_RESTORED:
          exposed_ = true;
          break;
        case SDL_WINDOWEVENT_FOCUS_GAINED:
          App::FocusChanged.Raise(true);
          break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
          App::FocusChanged.Raise(false);
          break;
        default:
          break;
      }
      break;
    default:
      break;
  }
}
