#include <array>
#include <deque>

#include "engine/ui/pointer_steps.h"

namespace Keys {

namespace {
struct Stroke {
  Key key = Key::Count;  // Key::Count for text
  std::string text;
};
struct State {
  std::deque<Stroke> queue;
  std::array<bool, size_t(Key::Count)> pressed{};
  std::string typed;
  bool textExpected = false;
};
State state;
}  // namespace

void Press(Key key) { state.queue.push_back({key, {}}); }
void Type(std::string_view text) { state.queue.push_back({Key::Count, std::string(text)}); }
bool PressedThisFrame(Key key) { return state.pressed[size_t(key)]; }
const std::string& Typed() { return state.typed; }
void ExpectText(bool expected) { state.textExpected = expected; }
bool TextExpected() { return state.textExpected; }

// A frame delivers its text first, then each key once. Input in another order waits for the next frame.
void Step() {
  state.pressed = {};
  state.typed.clear();
  bool anyKey = false;
  while (!state.queue.empty()) {
    const Stroke& next = state.queue.front();
    if (next.key == Key::Count) {
      if (anyKey) return;
      state.typed += next.text;
    } else {
      bool& pressed = state.pressed[size_t(next.key)];
      if (pressed) return;
      pressed = anyKey = true;
    }
    state.queue.pop_front();
  }
}

void Reset() { state = {}; }

}  // namespace Keys
