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
  bool secondTap = false;  // of a double tap on the pressed object
  bool cancelled = false;  // in OnPointerUp and OnEndDrag: ended without a release, so commit nothing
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
  // False while a click does nothing; the next tap is then no second tap.
  virtual bool CanBeClicked() const { return true; }
  // Whether the second half of a double tap clicks again; see Pointer::IsSecondTap. True only for what is
  // tapped quickly on purpose and costs nothing.
  virtual bool WantsSecondTap() const { return false; }
  // Closes a screen and costs nothing. A slow double tap clicks two of these, one after the other.
  virtual bool OnlyLeadsBack() const { return false; }
};
struct IPointerScroll {
  virtual ~IPointerScroll() = default;
  virtual void OnPointerScroll(const PointerEvent&) = 0;
};
struct IDragHandler {
  virtual ~IDragHandler() = default;
  // Called for every press on the object or a descendant. True keeps the press from the descendants, so that
  // a touch on a coasting list only stops it.
  virtual bool CatchesPress(const PointerEvent&) { return false; }
  // Called once the pointer passes the drag threshold, and on each move until a handler accepts. False passes
  // the drag to the next ancestor, a scroll view for example.
  virtual bool WantsDrag(const PointerEvent&) { return true; }
  // The first OnDrag follows OnBeginDrag at once; the deltas add up to the distance from the press. OnEndDrag
  // always follows, even if the object was hidden meanwhile.
  virtual void OnBeginDrag(const PointerEvent&) = 0;
  virtual void OnDrag(const PointerEvent&) = 0;
  virtual void OnEndDrag(const PointerEvent&) = 0;
};

// The mouse or the first finger.
namespace Pointer {

// Input from the window or a test. Applied in the next input phase, at most one press or release per frame,
// so that a quick tap is never lost.
void Move(Vec2 screen);
void Press();
void Release();
void Scroll(Vec2 wheel);

Vec2 Position();
bool Held();
bool PressedThisFrame();
bool ReleasedThisFrame();
// Whether an interface element is under the pointer. After a press on the interface it stays true through the
// frame of the release, even if the click closed the panel.
bool OverInterface();

// Of a length on a screen 1080 wide.
float ToPixels(float units);
// All elements that catch hits at this point, the topmost first.
std::vector<SceneObject*> HitsAt(Vec2 screen);
// A double tap is one tap: what the first half has opened, moved or armed must not take the second one. So a
// press soon after a click, near it or on the same object, clicks only that object, whatever covers it by
// now, and only if it wants second taps. Otherwise the press can begin a drag and do nothing else.
constexpr double DoubleTapSeconds = 0.3;  // real time
// Some people double tap slowly: near the click, another object can't be clicked for this long.
constexpr double SlowDoubleTapSeconds = 0.5;
// Whether a press there would now be the second half of a double tap.
bool IsSecondTap(Vec2 screen);
// Call when the object clicked last comes to stand for something else, such as a list's next entry or a
// confirmation: to a second tap it is then another object.
void RenewClicked();
// Sends OnEndDrag with `cancelled`; the press has no further effect.
void CancelDrag();
// Ends the press, drag and world tap in progress without a click or drop, and discards queued input. Runs
// when the app is paused or loses focus, since the release may never arrive.
void CancelPress();
void Reset();  // keys and taps too

}  // namespace Pointer

enum class Key { W, Q, R, F12, Escape, Enter, Backspace, Count };
namespace Keys {
void Press(Key key);
bool PressedThisFrame(Key key);
// Text typed this frame, for input fields.
void Type(std::string_view text);
const std::string& Typed();
// Whether an input field is being edited; a phone then shows its keyboard.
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
  // Cancels the tap in progress; called when the map starts to pan.
  static void SwallowCurrentTap();
};

// The interface's steps in a frame: pointer and keys first, taps on the world after the updates.
void StepPointer(Scene& scene);
void StepWorldTaps(Scene& scene);
