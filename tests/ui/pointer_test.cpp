/*
 * Checks how presses, moves and releases of the pointer become events for interface elements and
 * for areas in the world. Small components and callbacks write what they receive into a shared
 * trace, as the object's name and a word. The tests drive the static Pointer, step the scene so
 * that it handles the input, and compare the joined trace with the expected order. Clearing the
 * trace sets the point from which events count, so where that happens matters as much as the input
 * itself.
 */
#include "engine/ui/pointer.h"

#include <gtest/gtest.h>

#include "engine/core/app.h"
#include "engine/core/scene.h"
#include "engine/core/text.h"
#include "engine/draw/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/widgets.h"

namespace {

// Outlives the single test, so the fixture empties it before each one.
std::vector<std::string> trace;

void Note(const Component& who, const char* what) { trace.push_back(who.Object().Name() + " " + what); }

class Hovers : public Component, public IPointerEnter, public IPointerExit {
  void OnPointerEnter(const PointerEvent&) override { Note(*this, "enter"); }
  void OnPointerExit(const PointerEvent&) override { Note(*this, "exit"); }
};

class Presses : public Component, public IPointerDown, public IPointerUp, public IPointerClick {
 public:
  struct Options {
    bool quick = false, renewed = false;  // renewed by a click
    bool leadsBack = false;
  };
  Presses() = default;
  explicit Presses(Options options) : options_(options) {}

 private:
  void OnPointerDown(const PointerEvent&) override { Note(*this, "down"); }
  void OnPointerUp(const PointerEvent&) override { Note(*this, "up"); }
  void OnPointerClick(const PointerEvent& event) override {
    Note(*this, event.secondTap ? "second click" : "click");
    // Called during the click, it marks what lies under the finger as renewed, so that a second
    // tap is ignored for longer, as after opening a dialog.
    if (options_.renewed) Pointer::RenewClicked();
  }
  bool WantsSecondTap() const override { return options_.quick; }
  bool OnlyLeadsBack() const override { return options_.leadsBack; }
  Options options_;
};

class Drags : public Component, public IDragHandler {
 public:
  struct Options {
    bool wants = true;
  };
  explicit Drags(Options options) : options_(options) {}

 private:
  // A refusal passes the drag on to a handler further up the tree, as from the card to its list.
  bool WantsDrag(const PointerEvent&) override { return options_.wants; }
  void OnBeginDrag(const PointerEvent&) override { Note(*this, "begin"); }
  void OnDrag(const PointerEvent&) override { Note(*this, "drag"); }
  // Tells a drag that was broken off, by hiding the element or leaving the app, from one that
  // ended with a release.
  void OnEndDrag(const PointerEvent& event) override { Note(*this, event.cancelled ? "cancel" : "end"); }
  Options options_;
};

// From the lower left corner of the parent; the screen is one pixel a unit.
SceneObject& AddBox(SceneObject& parent, const char* name, Rect place) {
  // Anchor and pivot are both the lower left corner, so on a canvas that fills the screen the
  // place can be given in screen points.
  SceneObject& box = AddRect(parent, name, RectTransform::Anchored({0, 0}, {0, 0}, place.min, place.size));
  box.Add<Image>();
  return box;
}

class PointerTest : public testing::Test {
 protected:
  PointerTest() {
    App::Reset();
    InstallInterface(scene);
    trace.clear();
  }

  // Presses at the first point, moves one point per frame and releases at the last.
  void Touch(const std::vector<Vec2>& path) {
    // Lets the time for a double tap run out, or this press could be taken for the second half of
    // the previous tap and be ignored.
    scene.Run(Pointer::SlowDoubleTapSeconds);
    TouchAgain(path);
  }
  void TouchAgain(const std::vector<Vec2>& path) {
    // The path needs at least one point, as front() of an empty vector is undefined.
    Pointer::Move(path.front());
    Pointer::Press();
    scene.Step();
    // The first point comes up again here, so a path of one point takes three frames: press, hold
    // and release.
    for (Vec2 point : path) {
      Pointer::Move(point);
      scene.Step();
    }
    Pointer::Release();
    scene.Step();
  }

  Scene scene;
  SceneObject& canvas = AddOverlayCanvas(scene.Root(), "Canvas", 0);
};

TEST_F(PointerTest, EventsReachTheRightHandlersInOrder) {
  // Places count from the parent, so "small" within a large box covers 200 to 300 on the screen.
  // The points onSmall and shaky lie in both boxes, onLarge and far in the large one alone.
  const Rect large{{100, 100}, {400, 400}}, small{{100, 100}, {100, 100}};
  // The shaky point is about 8 pixels from onSmall, which still makes a tap; far is 200 away and
  // begins a drag.
  const Vec2 onSmall{250, 250}, onLarge{120, 120}, shaky{255, 256}, far{250, 450}, outside{900, 900};
  struct Case {
    const char* what;
    std::function<void(SceneObject& canvas)> build;
    std::vector<Vec2> touch;
    const char* heard;
  } cases[] = {
      {"everything in its order",
       [&](SceneObject& canvas) {
         // Both boxes are entered, from the inside out, while the press goes to the inner one. No
         // exit is heard because the trace is read with the pointer still over them.
         SceneObject& outer = AddBox(canvas, "outer", large);
         outer.Add<Hovers>();
         SceneObject& inner = AddBox(outer, "inner", small);
         inner.Add<Hovers>();
         inner.Add<Presses>();
       },
       {onSmall, shaky, onSmall},
       "inner enter, outer enter, inner down, inner up, inner click"},
      {"the inner one of two buttons",
       [&](SceneObject& canvas) {
         SceneObject& outer = AddBox(canvas, "outer", large);
         outer.Add<Presses>();
         AddBox(outer, "inner", small).Add<Presses>();
       },
       {onSmall},
       "inner down, inner up, inner click"},
      {"a picture on a button belongs to the button",
       [&](SceneObject& canvas) {
         SceneObject& button = AddBox(canvas, "button", large);
         button.Add<Presses>();
         AddBox(button, "picture", small);
       },
       {onSmall},
       "button down, button up, button click"},
      {"let go on another element",
       [&](SceneObject& canvas) {
         // The release goes to the element that was pressed. The outer one gets no click, although
         // it is the parent and lies under the pointer at the end.
         SceneObject& outer = AddBox(canvas, "outer", large);
         outer.Add<Presses>();
         AddBox(outer, "inner", small).Add<Presses>();
       },
       {onSmall, onLarge},
       "inner down, inner up"},
      {"a button in a list: a shaky tap",
       [&](SceneObject& canvas) {
         SceneObject& list = AddBox(canvas, "list", large);
         list.Add<Drags>({});
         AddBox(list, "button", small).Add<Presses>();
       },
       {onSmall, shaky},
       "button down, button up, button click"},
      {"a button in a list: the list is dragged and comes back",
       [&](SceneObject& canvas) {
         // The beginning drag takes the press away from the button, so its "up" comes before "list
         // begin" and coming back brings no click. Moving to far gives the begin and the first
         // drag, the way back the second.
         SceneObject& list = AddBox(canvas, "list", large);
         list.Add<Drags>({});
         AddBox(list, "button", small).Add<Presses>();
       },
       {onSmall, far, onSmall},
       "button down, button up, list begin, list drag, list drag, list end"},
      {"a card that can't be dragged leaves it to the list",
       [&](SceneObject& canvas) {
         SceneObject& list = AddBox(canvas, "list", large);
         list.Add<Drags>({});
         AddBox(list, "card", small).Add<Drags>({.wants = false});
       },
       {onSmall, far},
       "list begin, list drag, list end"},
      {"covered by something transparent",
       [&](SceneObject& canvas) {
         AddBox(canvas, "button", large).Add<Presses>();
         // Being transparent doesn't let hits through; the cover takes the tap and, having no
         // handler, leaves the trace empty.
         AddBox(canvas, "cover", large).Get<Image>().SetColor(Color::Clear);
       },
       {onSmall},
       ""},
      {"covered by a canvas that is nearer, though earlier in the tree",
       [&](SceneObject& canvas) {
         // The canvas order of 5 outweighs the order among siblings, by which the button would be
         // on top.
         AddBox(AddOverlayCanvas(canvas, "near", 5), "dialog", large).Add<Presses>();
         AddBox(canvas, "button", large).Add<Presses>();
       },
       {onSmall},
       "dialog down, dialog up, dialog click"},
      {"under a hidden element, one that is let through and one without hits",
       [&](SceneObject& canvas) {
         AddBox(canvas, "button", large).Add<Presses>();
         AddBox(canvas, "hidden", large).SetActive(false);
         SceneObject& group = AddBox(canvas, "group", large);
         group.Add<CanvasGroup>({.blocksHits = false});
         AddBox(group, "child", small).Add<Presses>();
         AddBox(canvas, "shine", large).Get<Image>().look.catchesHits = false;
       },
       {onSmall},
       "button down, button up, button click"},
      {"masked away",
       [&](SceneObject& canvas) {
         // The button itself covers (250, 250), but the list's mask ends at 150.
         SceneObject& list = AddBox(canvas, "list", {{0, 0}, {150, 150}});
         list.Add<RectMask>();
         AddBox(list, "button", {{100, 100}, {400, 400}}).Add<Presses>();
       },
       {onSmall},
       ""},
      {"squeezed to nothing",
       [&](SceneObject& canvas) {
         SceneObject& button = AddBox(canvas, "button", large);
         button.Add<Presses>();
         button.SetLocalScale(0);
       },
       {onSmall},
       ""},
  };
  for (const Case& entry : cases) {
    // Takes the pointer to an empty place before the next elements appear. Clearing the trace
    // afterwards drops what this or the end of the previous case has caused.
    Touch({outside});
    trace.clear();
    entry.build(canvas);
    Touch(entry.touch);
    EXPECT_EQ(Join(trace, ", "), entry.heard) << entry.what;
    canvas.DestroyChildren();
  }
}

// Handlers may modify the scene during an event.
TEST_F(PointerTest, HandlersMayDestroyHideAndOpen) {
  const Rect place{{100, 100}, {400, 400}};
  const Vec2 inside{250, 250};
  AddBox(canvas, "behind", place).Add<Presses>();

  SceneObject& panel = AddBox(canvas, "panel", place);
  SceneObject& button = AddBox(panel, "button", {{0, 0}, {400, 400}});
  int clicks = 0;
  bool overWhileClosing = false;
  button.Add<Button>().OnClick.Always([&] {
    ++clicks;
    button.Destroy();
    panel.SetActive(false);
    // Asked after the panel has gone, within the same click: the tap must still count as one on
    // the interface.
    overWhileClosing = Pointer::OverInterface();
  });
  // Added after Button, so its click would come second. By then the button has destroyed itself,
  // and the trace ends with "up".
  button.Add<Presses>();
  Touch({inside});
  EXPECT_EQ(clicks, 1);
  EXPECT_TRUE(overWhileClosing);
  EXPECT_EQ(Join(trace, ", "), "button down, button up") << "a destroyed handler gets no further events";

  trace.clear();
  Touch({inside});
  EXPECT_EQ(Join(trace, ", "), "behind down, behind up, behind click");

  // A card hidden during its drag gets OnEndDrag at once, and only once.
  trace.clear();
  SceneObject& card = AddBox(canvas, "card", place);
  card.Add<Drags>({});
  Pointer::Move(inside);
  Pointer::Press();
  scene.Step();
  Pointer::Move({250, 300});
  scene.Step();
  // The pointer is still held. The drag has to end without waiting for the release, and the
  // release below must add nothing.
  card.SetActive(false);
  scene.Step();
  EXPECT_EQ(Join(trace, ", "), "card begin, card drag, card cancel");
  Pointer::Release();
  scene.Step();
  EXPECT_EQ(trace.size(), 3u);
}

TEST_F(PointerTest, ADoubleTapIsOneTap) {
  const Vec2 place{250, 250}, near{290, 290}, far{350, 250};
  Camera& camera = scene.Root().AddChild("Camera").Add<Camera>();
  // Lies in the world under the tapped place. If an ignored tap fell through the interface, "node
  // tap" would turn up in the cases that expect silence.
  ClickArea& node = scene.Root().AddChild("node").Add<ClickArea>({.size = {100, 100}});
  for (Event<>* event : {&node.OnPress, &node.OnClick}) event->Always([&] { Note(node, "tap"); });
  ASSERT_TRUE(node.ContainsWorldPoint(camera.ToWorld(place)));

  const struct {
    const char* what;
    Presses::Options first;
    bool covered;  // the first button opens a dialog over itself when tapped
    // The near point is about 57 pixels from the first tap, the far one 100.
    Vec2 secondTap;
    // A plain button answers again after 0.3 seconds. Where the first tap has renewed the content
    // or opened the dialog, 0.4 is still too soon and 0.5 is enough, unless both sides lead back.
    float pause;
    const char* heard;  // after the first click
  } cases[] = {
      {"a plain button", {}, false, near, 0, ""},
      {"far away on the same button", {}, false, far, 0, ""},
      {"two deliberate taps", {}, false, place, 0.3f, "button down, button up, button click"},
      {"a slow double tap on a list's next entry", {.renewed = true}, false, near, 0.4f, ""},
      {"the dialog that it opened", {}, true, near, 0, ""},
      {"the dialog, slowly", {}, true, near, 0.4f, ""},
      {"slowly, from one that leads back too",
       {.leadsBack = true},
       true,
       near,
       0.4f,
       "dialog down, dialog up, dialog click"},
      {"the dialog, deliberately", {}, true, near, 0.5f, "dialog down, dialog up, dialog click"},
      {"far away on the dialog", {}, true, far, 0, "dialog down, dialog up, dialog click"},
      {"a quick button", {.quick = true}, false, near, 0, "button down, button up, button second click"},
      {"a quick button under its dialog",
       {.quick = true},
       true,
       near,
       0,
       "button down, button up, button second click"},
      {"slowly, nothing", {.quick = true}, true, near, 0.4f, ""},
      {"far away on it, as on a grid's next item",
       {.quick = true},
       true,
       far,
       0,
       "button down, button up, button second click"},
  };
  for (const auto& c : cases) {
    SceneObject& button = AddBox(canvas, "button", {{100, 100}, {400, 400}});
    button.Add<Presses>(c.first);
    Touch({place});
    // Opened between the taps, as a click handler would do, and larger than the button, so that
    // both second points fall on it.
    if (c.covered) AddBox(canvas, "dialog", {{0, 0}, {600, 600}}).Add<Presses>({.leadsBack = true});
    trace.clear();
    scene.Run(c.pause);
    TouchAgain({c.secondTap});
    EXPECT_EQ(Join(trace, ", "), c.heard) << c.what;
    canvas.DestroyChildren();
  }

  // Steady taps, four or five a second, are answered now and then; later by what has come under the finger,
  // here a place in the world.
  for (const bool closed : {false, true}) {
    SceneObject& button = AddBox(canvas, "button", {{100, 100}, {400, 400}});
    button.Add<Presses>();
    Touch({place});
    button.SetActive(!closed);
    trace.clear();
    int taps = 0;
    // The limit ends the loop if no tap is ever answered. The count includes the answered tap, as
    // it goes up before the trace is checked again.
    for (; trace.empty() && taps < 20; ++taps) {
      scene.Run(0.17f);
      TouchAgain({place});
    }
    EXPECT_EQ(taps, closed ? 5 : 3);
    // One tap on the node makes two entries, since its press and its click both write "tap".
    EXPECT_EQ(Join(trace, ", "), closed ? "node tap, node tap" : "button down, button up, button click");
    canvas.DestroyChildren();
  }
  Touch({place});
  // An ignored tap may begin a drag.
  SceneObject& list = AddBox(canvas, "list", {{0, 0}, {600, 600}});
  list.Add<Drags>({});
  AddBox(list, "row", {{0, 0}, {600, 600}}).Add<Presses>();
  trace.clear();
  // Follows the tap above without a pause and is ignored. The next press is ignored as well, so
  // the row hears nothing, yet moving 100 pixels still starts the list's drag.
  TouchAgain({place});
  TouchAgain({place, far});
  EXPECT_EQ(Join(trace, ", "), "list begin, list drag, list end");
}

TEST_F(PointerTest, AQuickTapIsNeverLost) {
  AddBox(canvas, "button", {{0, 0}, {400, 400}}).Add<Presses>({.quick = true});
  Pointer::Move({50, 50});
  // Two whole taps arrive before a frame has run. Pointer has to hand them out one change per
  // frame, or a press would vanish behind its release.
  for (int i = 0; i < 2; ++i) {
    Pointer::Press();
    Pointer::Release();
  }
  const char* frames[] = {"press", "release", "press", "release"};
  for (const char* frame : frames) {
    scene.Step();
    EXPECT_EQ(Pointer::PressedThisFrame(), std::string(frame) == "press");
    EXPECT_EQ(Pointer::ReleasedThisFrame(), std::string(frame) == "release");
  }
  // Down, up and click for both taps. The button must be a quick one, or the second tap would be
  // ignored.
  EXPECT_EQ(trace.size(), 6u);
}

TEST_F(PointerTest, TheWorldIsTappedWhereTheInterfaceIsNot) {
  Camera& camera = scene.Root().AddChild("Camera").Add<Camera>();
  auto addArea = [&](const char* name, int order) {
    ClickArea& area = scene.Root().AddChild(name).Add<ClickArea>({.order = order});
    // Copies the pointer, not the text, so addArea has to be given names that outlive the area,
    // such as string literals.
    area.OnPress.Always([name] { trace.push_back(std::string(name) + " press"); });
    area.OnRelease.Always([name] { trace.push_back(std::string(name) + " release"); });
    area.OnClick.Always([name] { trace.push_back(std::string(name) + " click"); });
  };
  // Both areas lie at the origin and contain onNode. The higher order wins, so "ground" stays out
  // of the trace.
  addArea("node", 1);
  addArea("ground", 0);
  const Vec2 onNode = camera.ToScreen({0.2f, 0.2f}), beside = camera.ToScreen({2, 2});

  // Unlike a drag in the interface, leaving the area doesn't spoil the click, provided that the
  // release is over it again.
  Touch({onNode, beside, onNode});
  EXPECT_EQ(Join(trace, ", "), "node press, node release, node click");

  trace.clear();
  Touch({onNode, beside});
  EXPECT_EQ(Join(trace, ", "), "node press, node release") << "released outside it";

  // Panning cancels the tap, even if the finger returns to where it began.
  class Map : public Component {
    void OnUpdate() override {
      // Leaves out the frame of the press, so the node still hears that. From the next frame on
      // the tap is swallowed, which keeps the release but drops the click.
      if (Pointer::Held() && !Pointer::PressedThisFrame()) ClickArea::SwallowCurrentTap();
    }
  };
  Map& map = scene.Root().AddChild("Map").Add<Map>();
  trace.clear();
  Touch({onNode, beside, onNode});
  EXPECT_EQ(Join(trace, ", "), "node press, node release") << "swallowed";
  map.Object().Destroy();

  trace.clear();
  SceneObject& panel = AddBox(canvas, "panel", {onNode - Vec2{50, 50}, {100, 100}});
  // The press falls on the panel, so the world hears nothing of this touch, even after the finger
  // has moved on.
  Touch({onNode, beside});
  Touch({onNode});
  EXPECT_EQ(Join(trace, ", "), "") << "under a panel";
  panel.Destroy();

  Touch({onNode});
  EXPECT_EQ(Join(trace, ", "), "node press, node release, node click") << "the next tap is a new one";
}

TEST_F(PointerTest, LeavingTheAppEndsThePressWithoutClick) {
  SceneObject& card = AddBox(canvas, "card", {{0, 0}, {100, 100}});
  card.Add<Presses>();
  card.Add<Drags>({});
  SceneObject& slot = AddBox(canvas, "slot", {{200, 0}, {100, 100}});
  slot.Add<Presses>();
  scene.Root().AddChild("Camera").Add<Camera>();
  ClickArea& crate = scene.Root().AddChild("crate").Add<ClickArea>();
  crate.OnRelease.Always([&] { Note(crate, "up"); });
  crate.OnClick.Always([&] { Note(crate, "click"); });

  const Vec2 onCard{50, 50}, onSlot{250, 50}, onCrate{540, 960};
  struct Case {
    Vec2 from, to;
    // The trace is cleared just before leaving, so "down" and the beginning of the drag don't
    // appear. A card that is itself dragged stays pressed meanwhile, so its "up" comes now, before
    // the cancelled drag.
    const char* events;
  } cases[] = {
      {onCard, onCard, "card up"}, {onCard, onSlot, "card up, card cancel"}, {onCrate, onCrate, "crate up"}};
  for (const Case& test : cases) {
    // The plus turns the lambdas into function pointers; they need a common type to stand in one
    // list.
    for (auto leave : {+[] { App::Paused.Raise(true); }, +[] { App::FocusChanged.Raise(false); }}) {
      Pointer::Move(test.from);
      Pointer::Press();
      scene.Step();
      Pointer::Move(test.to);
      scene.Step();
      trace.clear();
      leave();
      scene.Step();
      // Nothing has called Pointer::Release: leaving the app alone must count as the release.
      EXPECT_TRUE(Pointer::ReleasedThisFrame());
      // The exchange also empties the trace, so that the following touch is read by itself.
      EXPECT_EQ(Join(std::exchange(trace, {}), ", "), test.events);
      Touch({onSlot});
      EXPECT_EQ(Join(trace, ", "), "slot down, slot up, slot click") << "the next tap is a normal one";
    }
  }
}

}  // namespace
