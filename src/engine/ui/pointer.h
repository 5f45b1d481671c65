#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/object.h"

// Positions are pixels from the lower left corner of the screen.
struct PointerEvent {
  Vec2 position, delta, pressPosition;
  Vec2 wheel;
  Ref<SceneObject> pressed;  // who took the press
  Ref<SceneObject> dragged;  // who takes the drag
  Ref<SceneObject> hit;      // the element under the pointer now
  bool dragging = false;
};

// Components take part by implementing these. Enter and exit go to the hit element and its ancestors, also
// while held; a press goes to the nearest ancestor that handles presses, its release to the same one; a click
// needs press and release on the same element and no drag between; a drag goes to the nearest ancestor that
// handles drags. Enter comes before press, release before exit.
struct IPointerEnter {
  virtual ~IPointerEnter() = default;
  virtual void OnPointerEnter(const PointerEvent&) = 0;
};
struct IPointerExit {
  virtual ~IPointerExit() = default;
  virtual void OnPointerExit(const PointerEvent&) = 0;
};
struct IPointerDown {
  virtual ~IPointerDown() = default;
  virtual void OnPointerDown(const PointerEvent&) = 0;
};
struct IPointerUp {
  virtual ~IPointerUp() = default;
  virtual void OnPointerUp(const PointerEvent&) = 0;
};
struct IPointerClick {
  virtual ~IPointerClick() = default;
  virtual void OnPointerClick(const PointerEvent&) = 0;
};
struct IPointerScroll {
  virtual ~IPointerScroll() = default;
  virtual void OnPointerScroll(const PointerEvent&) = 0;
};
struct IDragHandler {
  virtual ~IDragHandler() = default;
  // Hears of every press on it or inside of it. True keeps the press from all that is inside: a list that is
  // still rolling only stops.
  virtual bool CatchesPress(const PointerEvent&) { return false; }
  // Asked when the pointer has moved far enough to be more than a shaky tap, and again with each move until
  // somebody wants the drag. Who doesn't leaves it to the next ancestor, a scroll view for example.
  virtual bool WantsDrag(const PointerEvent&) { return true; }
  // Begin and the first drag come together; the deltas of a drag add up to the whole way from the press.
  // Who was told the beginning is told the end, even if it was hidden meanwhile.
  virtual void OnBeginDrag(const PointerEvent&) = 0;
  virtual void OnDrag(const PointerEvent&) = 0;
  virtual void OnEndDrag(const PointerEvent&) = 0;
};
// The element under the pointer, or its nearest ancestor with this, at the end of a drag; before OnEndDrag.
struct IDropTarget {
  virtual ~IDropTarget() = default;
  virtual void OnDrop(const PointerEvent&) = 0;
};

// The mouse or the first finger.
namespace Pointer {

// What the window or a test says; takes effect in the next frame's input phase, one change a frame at most,
// so that a quick tap is never lost.
void Move(Vec2 screen);
void Press();
void Release();
void Scroll(Vec2 wheel);

Vec2 Position();
bool Held();
bool PressedThisFrame();
bool ReleasedThisFrame();
// Whether an element of the interface lies under it. What began on the interface stays there: true until its
// release and still in that frame, even if the click closed the panel.
bool OverInterface();

// All elements that catch hits at this point, the topmost first.
std::vector<SceneObject*> HitsAt(Vec2 screen);
bool DragActive();
// The one who drags is told the end, with nothing under the pointer; the press does nothing more.
void CancelDrag();
void Reset();  // keys and taps too

}  // namespace Pointer

enum class Key { W, Q, R, F12, Escape, Enter, Backspace, Count };
namespace Keys {
void Press(Key key);
bool PressedThisFrame(Key key);
// Text typed this frame, for input fields.
void Type(std::string_view text);
const std::string& Typed();
// Whether somebody waits for text: a phone shows its keyboard then.
void ExpectText(bool expected);
bool TextExpected();
}  // namespace Keys

// A place in the world that can be tapped. Reports after the frame's updates, so that a drag of the map can
// swallow the tap it began with. The interface above it takes precedence.
class ClickArea : public Component {
 public:
  struct Options {
    Vec2 size{1, 1};  // in local units, around the object's place
    Vec2 offset;
    int order = 0;  // the highest one under the pointer gets the tap
  };
  ClickArea() = default;
  explicit ClickArea(Options options) : options(options) {}
  Options options;

  Event<> OnPress;
  Event<> OnRelease;  // anywhere, after a press here, or when the tap was swallowed
  Event<> OnClick;    // press and release here

  bool ContainsWorldPoint(Vec2 world) const;
  // The tap in progress reaches no area any more: a map that begins to move says so.
  static void SwallowCurrentTap();
};

// The interface's steps in a frame: pointer and keys first, taps on the world after the updates.
void StepPointer(Scene& scene);
void StepWorldTaps(Scene& scene);
