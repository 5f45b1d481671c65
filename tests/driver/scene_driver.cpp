/*
 * Finds things on the screen by text, name or place, and plays the finger that touches them. Each
 * search walks the canvases anew and keeps what is visible, nearest first; a touch is then tested
 * with the same Pointer::HitsAt that reports what lies under a point. Time passes only through
 * Frame, in steps of fixed length, and Hold and the gestures are built on it. Searches such as
 * Find and Texts leave time alone, while Reach and WaitFor let frames pass between their looks.
 * Objects are held by plain pointers, so a result should be used before the next frame.
 */
#include "driver/scene_driver.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>

#include "engine/core/app.h"
#include "engine/core/scene.h"
#include "engine/core/text.h"
#include "engine/draw/camera.h"
#include "engine/draw/world_text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointer.h"
#include "engine/ui/widgets.h"
#include "screens/inventory/item.h"

namespace {

constexpr float frameSeconds = 1 / 60.0f;

struct Seen {
  SceneObject* object;
  std::string text;  // of a label
  Rect area;         // the part that isn't cut off, in pixels
};

// Areas that don't meet give a size of 0, not a negative one: 0 to 100 and 150 to 200 would
// otherwise be -50 wide.
Rect Common(const Rect& a, const Rect& b) {
  Vec2 min{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)};
  Vec2 max{std::min(a.Max().x, b.Max().x), std::min(a.Max().y, b.Max().y)};
  return {min, {std::max(max.x - min.x, 0.0f), std::max(max.y - min.y, 0.0f)}};
}

// The elements form a flat list in which each one's descendants follow it, up to its `end`. The
// stack of levels carries clip and opacity down that tree without recursion.
void Look(const Canvas& canvas, std::vector<Seen>& seen) {
  const auto& elements = canvas.Elements();
  Vec2Int screen = App::ScreenSize();
  struct Level {
    int end;
    Rect clip;
    float alpha;
  };
  // The lowest level stands for the whole screen and is never popped, so levels.back() is always
  // valid.
  std::vector<Level> levels{{int(elements.size()), {{}, {float(screen.x), float(screen.y)}}, 1}};
  for (int i = 0; i < int(elements.size()); ++i) {
    const Canvas::Element& element = elements[size_t(i)];
    while (levels.size() > 1 && i >= levels.back().end) levels.pop_back();
    Level level = levels.back();
    level.end = element.end;
    // Opacity multiplies downwards: a group of 0.2 inside one of 0.4 gives 0.08, which is below
    // the limit of 0.1 and counts as unseen.
    if (element.group) level.alpha *= element.group->options.alpha;
    Rect area = element.rect ? Common(element.rect->ScreenRect(), level.clip) : Rect{};
    // Set after the element's own area was computed, so a mask cuts its descendants by its visible
    // part.
    if (element.mask) level.clip = area;
    // Must come before the `continue` below: the descendants of a skipped element still need its
    // clip and opacity, and may be visible themselves.
    levels.push_back(level);
    if (!element.object->ActiveInTree() || level.alpha < 0.1f || area.size.x < 2 || area.size.y < 2) continue;
    auto* label = element.object->Find<Label>();
    seen.push_back({element.object, label && label->Enabled() ? label->VisibleText() : "", area});
  }
}

// The interface from the nearest element to the farthest.
std::vector<Seen> LookAtInterface() {
  std::vector<Seen> seen;
  for (Canvas* canvas : OverlayCanvases()) Look(*canvas, seen);
  std::reverse(seen.begin(), seen.end());
  return seen;
}

bool IsPressable(const SceneObject& object) {
  return object.Find<IPointerClick>() || object.Find<IPointerDown>() || object.Find<IDragHandler>();
}

// The element or its nearest ancestor that handles clicks, presses or drags.
SceneObject* PressableOf(SceneObject* object) {
  for (; object; object = object->Parent())
    if (IsPressable(*object)) return object;
  return nullptr;
}

// "Panel/Button": a Button anywhere below a Panel.
bool Matches(const SceneObject& object, const std::string& path) {
  // Reads the path from its end. For "TeamPanel/Row/Button" the object must be called Button, then
  // the nearest Row above it is taken, then a TeamPanel above that Row. Other objects may lie
  // between them.
  const auto names = Split(path, '/');
  if (object.Name() != names.back()) return false;
  const SceneObject* at = &object;
  for (size_t i = names.size() - 1; i-- > 0;) {
    do at = at->Parent();
    while (at && at->Name() != names[i]);
    if (!at) return false;
  }
  return true;
}

// Only words a reason. It prefers the nearest ancestor with "Panel" in its name, then whatever
// handles the touch, then the hit itself.
std::string TopmostAt(Vec2 point) {
  auto hits = Pointer::HitsAt(point);
  if (hits.empty()) return "";
  SceneObject* owner = PressableOf(hits[0]);
  for (SceneObject* at = hits[0]; at; at = at->Parent())
    if (at->Name().find("Panel") != std::string::npos) return at->Name();
  return owner ? owner->Name() : hits[0]->Name();
}

// Tests the middle of the visible part, so an element that is half cut off can still be touched.
bool Touchable(const Seen& element, std::string& reason) {
  Vec2 point = element.area.Center();
  SceneObject* pressable = PressableOf(element.object);
  if (!pressable) {
    reason = "\"" + element.object->Name() + "\" doesn't react to a tap";
    return false;
  }
  auto* button = pressable->Find<Button>();
  if (button && !button->CanBePressed()) {
    reason = "\"" + pressable->Name() + "\" can't be pressed now";
    return false;
  }
  auto hits = Pointer::HitsAt(point);
  // The topmost hit may be any part of the pressable object, such as the label on a button.
  if (!hits.empty() && hits[0]->IsChildOf(*pressable)) return true;
  reason = "\"" + pressable->Name() + "\" is covered by \"" + TopmostAt(point) + "\"";
  return false;
}

// A place in the world: within the screen and, to be touched, under nothing else.
bool Reachable(const ClickArea& area, bool touchable, Vec2& point, std::string& reason) {
  const Camera* camera = Camera::Main();
  if (!camera) return false;
  point = camera->ToScreen(area.Object().ToWorld(area.options.offset));
  const Vec2Int screen = App::ScreenSize();
  const std::string name = "#" + area.Object().Name();
  // An area that doesn't work can still be seen, so this matters only for a touch.
  if (touchable && !area.Working()) {
    reason = name + " can't be tapped now";
    return false;
  }
  if (point.x < 0 || point.y < 0 || point.x >= float(screen.x) || point.y >= float(screen.y)) {
    reason = name + " lies outside the screen";
    return false;
  }
  if (!touchable || Pointer::HitsAt(point).empty()) return true;
  reason = name + " is covered by \"" + TopmostAt(point) + "\"";
  return false;
}

}  // namespace

SceneDriver::Target SceneDriver::Find(const std::string& what, bool touchable, std::string& reason) const {
  if (what[0] == '@') {
    Vec2 point;
    if (std::sscanf(what.c_str(), "@%f,%f", &point.x, &point.y) != 2) {
      reason = "a place is written like @540,960";
      return {};
    }
    Vec2Int screen = App::ScreenSize();
    // Places count from the top left on a display 1080 wide, while pixels count from the bottom.
    // On 720 x 1280 the scale is 2/3, and @540,960 becomes (360, 640).
    float scale = float(screen.x) / 1080;
    // The root stands in as the object because callers take an empty one for a failure.
    return {&Scene::Current()->Root(), {point.x * scale, float(screen.y) - point.y * scale}};
  }
  bool byName = what[0] == '#';
  std::string wanted = byName ? what.substr(1) : what;
  reason = "nothing like " + (byName ? what : "\"" + what + "\"") + " is seen";
  auto seen = LookAtInterface();
  // A text that is shown exactly goes before one that only contains it.
  for (bool exact : {true, false}) {
    for (const Seen& element : seen) {
      bool match = byName  ? Matches(*element.object, wanted)
                   : exact ? element.text == wanted
                           : element.text.find(wanted) != std::string::npos;
      // A match that can't be touched doesn't end the search, since another of the same name or
      // text may be free. If none is, the reason of the last one tried remains.
      if (match && (!touchable || Touchable(element, reason))) return {element.object, element.area.Center()};
    }
    if (byName) break;
  }
  // Texts are sought only in the interface; places in the world answer to their names alone.
  if (!byName) return {};
  for (ClickArea* area : Scene::Current()->FindAll<ClickArea>()) {
    Vec2 point;
    if (Matches(area->Object(), wanted) && Reachable(*area, touchable, point, reason))
      return {&area->Object(), point};
  }
  return {};
}

// Waits until two looks in a row, 0.1 seconds apart, find the same object within a pixel, so that
// a tap doesn't miss something that is still sliding. Gives up after 40 looks, about 4 seconds.
SceneDriver::Target SceneDriver::Reach(const std::string& what, std::string& reason) {
  Target last;
  for (int i = 0; i < 40; ++i) {
    Target target = Find(what, true, reason);
    if (target.object && target.object == last.object && Distance(target.point, last.point) < 1)
      return target;
    // A failed look clears `last`, so an object that vanishes in between must be seen twice again.
    last = target;
    Hold(0.1f);
  }
  // Find succeeded in the last look, so its reason would be misleading here.
  if (last.object) reason = "it never stands still";
  return {};
}

// Find knows no texts in the world, so Reads is asked as well, except for names.
bool SceneDriver::Sees(const std::string& what, std::string& reason) const {
  return Find(what, false, reason).object || (what[0] != '#' && Reads(what));
}

// Looks before it waits, so even 0 seconds allow one look.
bool SceneDriver::WaitFor(const std::string& what, float seconds, std::string& reason) {
  for (float waited = 0; !Sees(what, reason); waited += 0.1f) {
    if (waited >= seconds) return false;
    Hold(0.1f);
  }
  return true;
}

std::vector<std::string> SceneDriver::Texts() const {
  std::vector<std::string> texts;
  for (const Seen& element : LookAtInterface())
    if (!IsBlank(element.text)) texts.push_back(element.text);
  Camera* camera = Camera::Main();
  for (WorldText* text : Scene::Current()->FindAll<WorldText>())
    if (camera && text->Visible() && !IsBlank(text->Text()) && camera->Seen().Overlaps(text->WorldBounds()))
      texts.push_back(text->Text());
  return texts;
}

bool SceneDriver::Reads(std::string_view text) const {
  return std::ranges::any_of(Texts(),
                             [&](const std::string& seen) { return seen.find(text) != std::string::npos; });
}

std::vector<SceneDriver::Target> SceneDriver::Touchables() const {
  std::vector<Target> targets;
  std::string reason;
  for (const Seen& element : LookAtInterface())
    // Items have no handlers of their own: their grid takes the touch.
    if ((IsPressable(*element.object) || element.object->Find<Item>()) && Touchable(element, reason))
      targets.push_back({element.object, element.area.Center()});
  Vec2 point;
  for (ClickArea* area : Scene::Current()->FindAll<ClickArea>())
    if (Reachable(*area, true, point, reason)) targets.push_back({&area->Object(), point});
  return targets;
}

// Nothing cuts off a text of one line that is wider than its place.
static bool Overflows(const Label& label) {
  // With a place 200 wide, a text of 207 passes and one of 209 doesn't. A place without width sets
  // no limit.
  constexpr float Margin = 8;  // around a button's text
  const Vec2 place = label.Get<RectTransform>().Size();
  return place.x > 0 && TextLayout::Make(label.Text(), label.Style(), place).size.x > place.x + Margin;
}

std::vector<std::string> SceneDriver::Hindrances() const {
  // Sizes are in units of a display 1080 wide. The limit is 88 * 0.95 = 83.6, so on 720 pixels a
  // button 60 high measures 90 and passes, while 54 gives 81 and is reported.
  constexpr float smallestText = 26, smallestTarget = 88 * 0.95f;  // a pressed button shrinks
  const float unit = float(App::ScreenSize().x) / 1080;
  std::vector<std::string> found;
  std::string reason;
  for (const Seen& element : LookAtInterface()) {
    const SceneObject& object = *element.object;
    if (!IsBlank(element.text)) {
      const auto& label = object.Get<Label>();
      const char* fault = label.Cut()                        ? "cut off"
                          : label.ShownSize() < smallestText ? "too small to read"
                          : Overflows(label)                 ? "too wide"
                                                             : nullptr;
      if (fault) found.push_back(fmt::format("\"{}\" is {}", label.Text(), fault));
    }
    if (!object.Find<Button>() || !Touchable(element, reason)) continue;
    Vec2 size;  // a child image may enlarge the hit area
    // Width and height come from the same part, the tallest one with an image, so that two narrow
    // parts can't add up to a large target.
    for (const RectTransform* part : object.FindAllInChildren<RectTransform>())
      if (const Vec2 own = part->ScreenRect().size / unit; part->Object().Find<Image>() && own.y > size.y)
        size = own;
    if (std::min(size.x, size.y) < smallestTarget)
      found.push_back(
          fmt::format("#{} is too small for a finger: {:.0f} x {:.0f}", object.Name(), size.x, size.y));
  }
  return found;
}

void SceneDriver::Frame() { Scene::Current()->Step(frameSeconds); }

void SceneDriver::Hold(float seconds) {
  // Rounds up to whole frames: 0.02 seconds take two, and any time above 0 takes at least one.
  for (float done = 0; done < seconds; done += frameSeconds) Frame();
}

void SceneDriver::Tap(Vec2 point) {
  while (Pointer::IsSecondTap(point)) Frame();
  TapAtOnce(point);
}

// The first tap waits until it can't pair with an earlier one, so these two pair with each other.
void SceneDriver::DoubleTap(Vec2 point) {
  Tap(point);
  TapAtOnce(point);
}

void SceneDriver::TapAtOnce(Vec2 point) {
  Pointer::Move(point);
  // The pointer spends a frame at its new place before the press.
  Frame();
  Pointer::Press();
  // Press and release are kept frames apart, so the game runs while the finger is down.
  Hold(0.05f);
  Pointer::Release();
  Hold(0.05f);
}

void SceneDriver::Drag(Vec2 from, Vec2 to) {
  Carry(from, to);
  Release();
}

// Leaves the finger down, so that a test can look at the scene in the middle of a drag. CarryOn
// may follow any number of times, and Release must end it.
void SceneDriver::Carry(Vec2 from, Vec2 to) {
  Pointer::Move(from);
  Frame();
  Pointer::Press();
  Hold(0.05f);
  CarryOn(to);
}

void SceneDriver::CarryOn(Vec2 to) {
  // Starts wherever the pointer is, which lets several moves join into one path.
  const Vec2 from = Pointer::Position();
  constexpr int steps = 12;
  for (int i = 1; i <= steps; ++i) {
    // One twelfth of the way per frame: 120 pixels become moves of 10. The last step has the
    // fraction 1 and ends at `to`.
    Pointer::Move(Lerp(from, to, float(i) / steps));
    Frame();
  }
  Hold(0.05f);
}

void SceneDriver::Release() {
  Pointer::Release();
  // Lets the game run on after the drop before the caller looks at the result.
  Hold(0.05f);
}
