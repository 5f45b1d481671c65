#include "engine/ui/pointer.h"

#include <algorithm>
#include <deque>

#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointer_steps.h"

namespace {

using Handlers = std::vector<Ref<Component>>;
using Chain = std::vector<Ref<SceneObject>>;

constexpr float DragThreshold = 12, DoubleTapRadius = 60;  // units of a canvas that is 1080 wide
// A burst of taps is one tap too, but only for this long after the click: a button that is tapped steadily,
// to upgrade a skill several times, must answer. What has come under the finger since can wait longer.
constexpr double BurstSeconds = 0.6, BurstSecondsElsewhere = 1;
constexpr Vec2 Nowhere{-1, -1};

struct Change {
  enum class Kind { Move, Press, Release, Scroll } kind;
  Vec2 value;
};

struct LastClick {
  Ref<SceneObject> object;
  Vec2 place;
  double time = -10;     // real time
  double lastTap = -10;  // this click, or a tap near it that was ignored since
  bool renewed = false;  // the object has come to stand for something else
};

struct State {
  std::deque<Change> changes;
  PointerEvent event{.position = Nowhere};
  bool held = false, pressedNow = false, releasedNow = false;
  double pressTime = 0;
  Chain hovered;                   // the element under the pointer, then its ancestors
  Chain underPress;                // `hovered` at the time of the press
  bool heldFromInterface = false;  // the press began on an element
  Ref<SceneObject> pressed;        // got the press
  Ref<SceneObject> clickTarget;    // none once something was dragged
  LastClick lastClick;
  bool dragging = false;
  Ref<SceneObject> dragged;
  Handlers draggers;  // on `dragged`
};
State state;

template <class T>
Handlers HandlersOn(const SceneObject& object, bool hiddenToo = false) {
  Handlers handlers;
  for (Component* component : object.FindAll<Component>())
    if ((hiddenToo || component->Working()) && dynamic_cast<T*>(component)) handlers.emplace_back(component);
  return handlers;
}

template <class T>
SceneObject* NearestHandler(SceneObject* from) {
  for (; from; from = from->Parent())
    if (!HandlersOn<T>(*from).empty()) return from;
  return nullptr;
}

// A handler may destroy later ones, so each is checked before its call.
template <class T>
void Send(const Handlers& handlers, void (T::*message)(const PointerEvent&)) {
  PointerEvent event = state.event;
  for (const auto& handler : handlers) {
    if (!handler) continue;
    Guarded("Pointer", [&] { (dynamic_cast<T&>(*handler).*message)(event); });
  }
}

template <class T>
void Send(const Ref<SceneObject>& object, void (T::*message)(const PointerEvent&)) {
  if (object) Send(HandlersOn<T>(*object), message);
}

// For exit and release, which also reach handlers that were hidden since the enter or press.
template <class T>
void SendEnd(const Ref<SceneObject>& object, void (T::*message)(const PointerEvent&)) {
  if (object) Send(HandlersOn<T>(*object, true), message);
}

SceneObject* TopmostHit(Vec2 screen) {
  std::vector<Canvas*> canvases = OverlayCanvases();
  for (size_t i = canvases.size(); i-- > 0;)
    if (auto hits = canvases[i]->HitsAt(screen); !hits.empty()) return hits.front();
  return nullptr;
}

bool Same(const Chain& chain, const SceneObject* from) {
  for (const auto& link : chain) {
    if (!from || link != from) return false;
    from = from->Parent();
  }
  return !from;
}

bool Contains(const Chain& chain, const Ref<SceneObject>& object) {
  return std::find(chain.begin(), chain.end(), object) != chain.end();
}

Chain ChainFrom(SceneObject* object) {
  Chain chain;
  for (; object; object = object->Parent()) chain.emplace_back(object);
  return chain;
}

void Hover() {
  SceneObject* top = TopmostHit(state.event.position);
  if (Same(state.hovered, top)) return;
  const Chain now = ChainFrom(top);
  Chain before = std::exchange(state.hovered, now);
  for (const auto& object : before)
    if (!Contains(now, object)) SendEnd(object, &IPointerExit::OnPointerExit);
  for (const auto& object : now)
    if (!Contains(before, object)) Send(object, &IPointerEnter::OnPointerEnter);
}

// The element at this point that belongs to the last clicked object. If that wants second taps, what it has
// opened over itself doesn't matter: the player has aimed before seeing it.
SceneObject* LastClickedAt(Vec2 screen) {
  const SceneObject* object = state.lastClick.object.Get();
  const auto* handler = object ? object->Find<IPointerClick>() : nullptr;
  if (!handler) return nullptr;
  for (SceneObject* hit : Pointer::HitsAt(screen)) {
    if (NearestHandler<IPointerClick>(hit) == object) return hit;
    if (!handler->WantsSecondTap()) break;
  }
  return nullptr;
}

bool OnlyLeadsBack(const SceneObject* object) {
  const auto* handler = object ? object->Find<IPointerClick>() : nullptr;
  return handler && handler->OnlyLeadsBack();
}

// How long after the last tap, and in a burst of taps after the click, a place ignores taps.
struct Patience {
  double afterTap, afterClick;
};

Patience PatienceAt(Vec2 screen) {
  const SceneObject* object = NearestHandler<IPointerClick>(TopmostHit(screen));
  if (object && state.lastClick.object == object && !state.lastClick.renewed)
    return {Pointer::DoubleTapSeconds, BurstSeconds};
  if (OnlyLeadsBack(object) && OnlyLeadsBack(state.lastClick.object.Get()))
    return {Pointer::DoubleTapSeconds, Pointer::DoubleTapSeconds};
  return {Pointer::SlowDoubleTapSeconds, BurstSecondsElsewhere};
}

SceneObject* Hovered() { return state.hovered.empty() ? nullptr : state.hovered.front().Get(); }

// Where a click would land: the topmost element, or for a quick second tap the one that took the first.
SceneObject* ClickedElement() {
  if (!state.event.secondTap) return Hovered();
  if (state.pressTime - state.lastClick.lastTap > Pointer::DoubleTapSeconds) return nullptr;
  SceneObject* hit = LastClickedAt(state.event.position);
  return hit && state.lastClick.object->Get<IPointerClick>().WantsSecondTap() ? hit : nullptr;
}

// Notifies all drag handlers under the press and returns the innermost one that catches it.
SceneObject* PressCatcher() {
  SceneObject* catcher = nullptr;
  for (const auto& object : Chain(state.underPress)) {
    if (!object) continue;
    for (const auto& handler : HandlersOn<IDragHandler>(*object)) {
      if (!handler) continue;
      Guarded("Pointer", [&] {
        if (dynamic_cast<IDragHandler&>(*handler).CatchesPress(state.event) && !catcher)
          catcher = object.Get();
      });
    }
  }
  return catcher;
}

// Taps are compared by their presses; of a long press, only the end counts.
double TapTime() { return std::max(state.pressTime, Clock::RealNow() - 0.1); }

void Press() {
  state.held = state.pressedNow = true;
  state.pressTime = Clock::RealNow();
  state.heldFromInterface = !state.hovered.empty();
  state.event.pressPosition = state.event.position;
  state.event.secondTap = Pointer::IsSecondTap(state.event.position);
  SceneObject* hit = ClickedElement();
  state.underPress = hit ? ChainFrom(hit) : state.hovered;
  if (SceneObject* catcher = PressCatcher()) {
    auto& chain = state.underPress;
    chain.erase(chain.begin(), std::find(chain.begin(), chain.end(), Ref(catcher)));
    return;
  }
  SceneObject* taker = NearestHandler<IPointerDown>(hit);
  state.clickTarget = NearestHandler<IPointerClick>(hit);
  state.pressed = taker ? taker : state.clickTarget.Get();
  Send(state.pressed, &IPointerDown::OnPointerDown);
}

void EndPress() {
  SendEnd(state.pressed, &IPointerUp::OnPointerUp);
  state.pressed = {};
}

Handlers WillingDragHandlers(const SceneObject& object) {
  Handlers handlers = HandlersOn<IDragHandler>(object);
  std::erase_if(handlers, [](const Ref<Component>& handler) {
    bool wants = false;
    Guarded("Pointer",
            [&] { wants = handler && dynamic_cast<IDragHandler&>(*handler).WantsDrag(state.event); });
    return !wants;
  });
  return handlers;
}

void TryBeginDrag() {
  Vec2 way = state.event.position - state.event.pressPosition;
  if (way.Length() < Pointer::ToPixels(DragThreshold)) return;
  for (const auto& object : Chain(state.underPress)) {
    if (!object || !object->ActiveInTree()) continue;
    Handlers draggers = WillingDragHandlers(*object);
    if (draggers.empty()) continue;
    state.clickTarget = {};
    if (state.pressed != object) EndPress();
    state.draggers = std::move(draggers);
    state.dragged = object;
    state.dragging = true;
    state.event.delta = way;
    Send(Handlers(state.draggers), &IDragHandler::OnBeginDrag);
    Send(Handlers(state.draggers), &IDragHandler::OnDrag);
    return;
  }
}

void Drag() {
  if (!state.dragging) return TryBeginDrag();
  if (!state.dragged || !state.dragged->ActiveInTree()) return Pointer::CancelDrag();
  if (state.event.delta != Vec2{}) Send(Handlers(state.draggers), &IDragHandler::OnDrag);
}

void EndDrag() {
  Send(std::exchange(state.draggers, {}), &IDragHandler::OnEndDrag);
  state.dragging = false;
  state.dragged = {};
}

void Release() {
  state.held = false;
  state.releasedNow = true;
  EndPress();
  Ref<SceneObject> target = std::exchange(state.clickTarget, {});
  if (target && NearestHandler<IPointerClick>(ClickedElement()) == target.Get()) {
    if (target->Get<IPointerClick>().CanBeClicked()) Pointer::RememberClick(*target);
    Send(target, &IPointerClick::OnPointerClick);
  } else if (state.event.secondTap && !state.dragging) {
    state.lastClick.lastTap = TapTime();
  }
  if (state.dragging) EndDrag();
}

void AbortPressAndDrag() {
  state.underPress.clear();
  state.clickTarget = {};
  state.event.cancelled = true;
  EndPress();
  EndDrag();
  state.event.cancelled = false;
}

// Applies queued input up to the next press or release; the rest waits for the next frame.
Change::Kind TakeChanges() {
  state.event.wheel = {};
  while (!state.changes.empty()) {
    Change change = state.changes.front();
    state.changes.pop_front();
    switch (change.kind) {
      case Change::Kind::Move:
        state.event.position = change.value;
        break;
      case Change::Kind::Scroll:
        state.event.wheel += change.value;
        break;
      case Change::Kind::Press:
        if (!state.held) return change.kind;
        break;
      case Change::Kind::Release:
        if (state.held) return change.kind;
        break;
    }
  }
  return Change::Kind::Move;
}

}  // namespace

void StepPointer(Scene&) {
  Keys::Step();
  state.pressedNow = state.releasedNow = false;
  Vec2 before = state.event.position;
  Change::Kind change = TakeChanges();
  state.event.delta = before == Nowhere ? Vec2{} : state.event.position - before;
  if (!state.held) state.heldFromInterface = false;

  Hover();
  if (state.event.wheel != Vec2{})
    Send(Ref(NearestHandler<IPointerScroll>(Hovered())), &IPointerScroll::OnPointerScroll);
  if (state.held) Drag();
  if (change == Change::Kind::Press) Press();
  if (change == Change::Kind::Release) Release();
}

namespace Pointer {

void Move(Vec2 screen) { state.changes.push_back({Change::Kind::Move, screen}); }
void Press() { state.changes.push_back({Change::Kind::Press, {}}); }
void Release() { state.changes.push_back({Change::Kind::Release, {}}); }
void Scroll(Vec2 wheel) { state.changes.push_back({Change::Kind::Scroll, wheel}); }

float ToPixels(float units) { return units * float(App::ScreenSize().x) / 1080; }

std::vector<SceneObject*> HitsAt(Vec2 screen) {
  std::vector<SceneObject*> all;
  std::vector<Canvas*> canvases = OverlayCanvases();
  for (size_t i = canvases.size(); i-- > 0;)
    for (SceneObject* hit : canvases[i]->HitsAt(screen)) all.push_back(hit);
  return all;
}

Vec2 Position() { return state.event.position; }
bool Held() { return state.held; }
bool PressedThisFrame() { return state.pressedNow; }
bool ReleasedThisFrame() { return state.releasedNow; }
bool OverInterface() { return !state.hovered.empty() || state.heldFromInterface; }

bool IsSecondTap(Vec2 screen) {
  const LastClick& last = state.lastClick;
  const double now = Clock::RealNow(), pause = now - last.lastTap;
  if (pause > SlowDoubleTapSeconds) return false;
  const Patience patience = PatienceAt(screen);
  if (pause > patience.afterTap || now - last.time > patience.afterClick) return false;
  return Distance(screen, last.place) <= ToPixels(DoubleTapRadius) ||
         (pause <= DoubleTapSeconds && LastClickedAt(screen));
}

void RememberClick(SceneObject& clicked) {
  state.lastClick = {clicked, state.event.position, TapTime(), TapTime()};
}

void RenewClicked() { state.lastClick.renewed = true; }

bool SecondTapInProgress() { return state.event.secondTap; }

void CancelDrag() {
  if (state.dragging) AbortPressAndDrag();
}

void CancelPress() {
  state.changes.clear();
  if (!state.held) return;
  ClickArea::SwallowCurrentTap();
  AbortPressAndDrag();
  // No handler is left to receive this release; it is for code that polls the pointer.
  Release();
}

void Reset() {
  state = {};
  Keys::Reset();
  WorldTaps::Reset();
}

}  // namespace Pointer
