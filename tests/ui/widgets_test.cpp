/*
 * Drives buttons, scroll lists, scroll bars, text fields and dropdowns through simulated pointer
 * and key input, and checks the state they end up in. The fixture owns a scene with one overlay
 * canvas, and the tests build their widgets under it. Input goes into the global Pointer and Keys
 * state and takes effect when the scene steps, so the tests alternate input with Step or Run
 * before they check. Positions have y growing upward from the canvas's low corner.
 */
#include "engine/ui/widgets.h"

#include <gtest/gtest.h>

#include "engine/core/app.h"
#include "engine/core/scene.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll.h"

namespace {

class WidgetsTest : public testing::Test {
 protected:
  // Members are initialised before this body runs, so the scene and its canvas already exist when
  // these two calls are made.
  WidgetsTest() {
    App::Reset();
    InstallInterface(scene);
  }

  static RectTransform::Options At(Vec2 low, Vec2 size) {
    return RectTransform::Anchored({0, 0}, {0, 0}, low, size);
  }
  // The handler keeps a reference to the caller's counter, so the counter must outlive every click
  // the scene can still deliver.
  Button& AddButton(SceneObject& parent, Vec2 low, Vec2 size, int& clicks) {
    SceneObject& object = AddRect(parent, "Button", At(low, size));
    object.Add<Image>();
    Button& button = object.Add<Button>();
    button.OnClick.Always([&clicks] { ++clicks; });
    return button;
  }
  void Press(Vec2 place) {
    Pointer::Move(place);
    Pointer::Press();
    scene.Step();
  }
  void MoveTo(Vec2 place) {
    Pointer::Move(place);
    scene.Step();
  }
  void Release() {
    Pointer::Release();
    scene.Step();
  }
  // Steps until a press here would no longer count as a second tap, so repeated taps at one place
  // stay separate clicks. Call Press and Release directly when a double tap is wanted.
  void Tap(Vec2 place) {
    while (Pointer::IsSecondTap(place)) scene.Step();
    Press(place);
    Release();
  }

  Scene scene;
  // Must stay declared after scene, since its initialiser uses the scene's root.
  SceneObject& canvas = AddOverlayCanvas(scene.Root(), "Canvas", 0);
};

TEST_F(WidgetsTest, ButtonsReactOnPressAndSpringBack) {
  int clicks = 0;
  SceneObject& panel = AddRect(canvas, "Panel", RectTransform::Fill());
  Button& button = AddButton(panel, {100, 100}, {200, 100}, clicks);
  Press({150, 150});
  EXPECT_LT(button.Object().LocalScale().x, 1);
  MoveTo({600, 600});
  // Gives the scale time to return to 1 while the finger is still down but outside the button.
  scene.Run(0.3f);
  EXPECT_EQ(button.Object().LocalScale(), Vec2(1, 1)) << "the finger slid off it";
  Release();
  EXPECT_EQ(clicks, 0);

  Tap({150, 150});
  EXPECT_EQ(clicks, 1);
  int refusals = 0;
  button.OnRefusedClick.Always([&refusals] { ++refusals; });
  button.SetInteractable(false);
  Tap({150, 150});
  button.SetInteractable(true);
  // Skips Tap on purpose: its wait would let the double-tap window pass, and this touch has to
  // fall inside it.
  Press({150, 150});
  Release();
  EXPECT_EQ(clicks, 1) << "the second half of a double tap, after the first one was told why";
  CanvasGroup& group = panel.Add<CanvasGroup>({.interactable = false});
  Tap({150, 150});
  EXPECT_EQ(clicks, 1) << "not interactable, itself or through a group";
  EXPECT_EQ(refusals, 1) << "only a button that is itself off says why";
  group.options.interactable = true;
  Tap({150, 150});
  EXPECT_EQ(clicks, 2);
}

TEST_F(WidgetsTest, ListsFollowTheFingerCoastAndStop) {
  int clicks = 0;
  ScrollView& list = AddScrollView(canvas, "List", At({100, 100}, {400, 500}));
  list.Content().Add<StackLayout>();
  for (int row = 0; row < 40; ++row) AddButton(list.Content(), {}, {400, 100}, clicks);
  RebuildLayout(list.Object());
  // 40 rows of 100 make 4000, less the 500 that the view shows.
  ASSERT_FLOAT_EQ(list.MaxOffset(), 3500);

  Press({300, 200});
  // The finger starts at 200, so the offsets are 20, 100, 180 and 260: even the first short move
  // counts in full.
  for (float y : {220.0f, 300.0f, 380.0f, 460.0f}) {
    MoveTo({300, y});
    EXPECT_NEAR(list.Offset(), y - 200, 0.01f);
  }
  Release();
  float released = list.Offset();
  scene.Run(0.1f);
  EXPECT_GT(list.Offset(), released + 100) << "it coasts";
  Press({300, 300});
  float caught = list.Offset();
  scene.Run(0.3f);
  Release();
  scene.Run(0.3f);
  EXPECT_EQ(list.Offset(), caught) << "a finger stops it";
  EXPECT_EQ(clicks, 0) << "neither drags nor the stopping touch press a row";

  // The coasting list is past 360, so dragging back by 100 can't reach the top and hide leftover
  // speed.
  Press({300, 300});
  MoveTo({300, 200});
  scene.Run(0.3f);
  Release();
  float rested = list.Offset();
  scene.Run(0.5f);
  EXPECT_NEAR(list.Offset(), rested, 5) << "a resting finger leaves no speed";
  Tap({300, 300});
  EXPECT_EQ(clicks, 1);

  list.SetOffset(99999);
  EXPECT_FLOAT_EQ(list.Offset(), 3500);
  // Coming from the far end, the list stops once row 3 is at the top edge, with three rows of 100
  // above it.
  list.Reveal(RectOf(list.Content().Child(3)));
  EXPECT_FLOAT_EQ(list.Offset(), 300);
  // Index 0 is destroyed each time because the remaining rows move down one index. Three rows are
  // left, 300 high in a view of 500, so nothing can scroll.
  for (int row = 0; row < 37; ++row) list.Content().Child(0).Destroy();
  scene.Run(0.1f);
  EXPECT_FLOAT_EQ(list.Offset(), 0) << "a list that became short shows all it has";
}

TEST_F(WidgetsTest, ListAndBarMoveTogether) {
  ScrollView& list = AddScrollView(canvas, "List", At({100, 100}, {400, 500}));
  AddRect(list.Content(), "Long", At({}, {400, 1000}));
  list.Content().Add<StackLayout>();
  SceneObject& barObject = AddRect(canvas, "Bar", At({520, 100}, {40, 500}));
  barObject.Add<Image>();
  ScrollBar& bar = barObject.Add<ScrollBar>();
  SceneObject& handle = AddRect(barObject, "Handle");
  handle.Add<Image>();
  bar.SetHandle(handle);
  list.SetBar(bar);
  scene.Run(0.1f);
  EXPECT_FLOAT_EQ(bar.Value(), 1);
  // The view shows 500 of 1000, so the handle takes half of the 500 bar.
  EXPECT_FLOAT_EQ(RectOf(handle).Size().y, 250);

  // Grabbing the handle off-centre doesn't make it jump.
  Press({540, 580});
  EXPECT_FLOAT_EQ(list.Offset(), 0);
  // The handle can travel 500 - 250 = 250, so moving 125 down is half way, or 250 of the list's
  // 500. Had it centred itself on the finger, it would have moved only 20.
  MoveTo({540, 455});
  EXPECT_NEAR(list.Offset(), 250, 0.1f);
  Release();
  list.JumpToTop();
  scene.Step();
  EXPECT_FLOAT_EQ(bar.Value(), 1);
}

TEST_F(WidgetsTest, FieldsTakeWhatIsTypedInItsOrder) {
  SceneObject& object = AddRect(canvas, "Field", At({100, 100}, {400, 100}));
  object.Add<Image>();
  Label& label = AddRect(object, "Text", RectTransform::Fill()).Add<Label>();
  SceneObject& placeholder = AddRect(object, "Placeholder", RectTransform::Fill());
  InputField& field = object.Add<InputField>({.maxCharacters = 6});
  std::vector<std::string> ended;
  field.EndedEdit.Always([&](const std::string& text) { ended.push_back(text); });

  // No field is being edited yet, so this text must not turn up later.
  Keys::Type("ignored");
  scene.Step();
  Tap({200, 150});
  EXPECT_TRUE(field.Editing());
  // Text and keys must be handled in the order they came: the backspaces remove "b" and "<", not
  // the characters typed after them. The line break is dropped.
  Keys::Type("老王<b");
  Keys::Press(Key::Backspace);
  Keys::Press(Key::Backspace);
  Keys::Type("五\n六");
  scene.Run(0.2f);
  EXPECT_EQ(field.Text(), "老王五六");
  // Four characters are in already, so only two more fit under the limit of 6, which counts
  // characters and not bytes.
  Keys::Type("七八九十");
  Keys::Press(Key::Enter);
  scene.Run(0.1f);
  EXPECT_EQ(ended, std::vector<std::string>{"老王五六七八"});
  EXPECT_EQ(label.Text(), "老王五六七八");
  EXPECT_FALSE(placeholder.ActiveSelf());

  Tap({200, 150});
  // Tapping elsewhere ends the edit as Enter does, and reports it even though the text is
  // unchanged.
  Tap({900, 900});
  EXPECT_FALSE(field.Editing());
  EXPECT_EQ(ended.size(), 2u);
}

TEST_F(WidgetsTest, DropdownsOpenOverEverything) {
  SceneObject& object = AddRect(canvas, "Dropdown", At({100, 100}, {400, 88}));
  object.Add<Image>();
  Label& label = AddRect(object, "Text", RectTransform::Fill()).Add<Label>();
  Dropdown& dropdown = object.Add<Dropdown>();
  for (int i = 0; i < 30; ++i) dropdown.entries.push_back("第" + std::to_string(i) + "层");
  dropdown.SetValueWithoutNotify(0);
  int changes = 0;
  dropdown.Changed.Always([&](int) { ++changes; });

  Tap({200, 150});
  // Near the bottom of the screen the list opens above, with its first entry on top.
  SceneObject* first = scene.FindObject("第0层");
  ASSERT_TRUE(first);
  EXPECT_NEAR(RectOf(*first).ScreenRect().Max().y, 1900, 1);
  // Entries are 88 high and run downward, so two heights below the first one is entry 2.
  Tap(RectOf(*first).ScreenRect().Center() - Vec2{0, 88 * 2});
  EXPECT_EQ(dropdown.Value(), 2);
  EXPECT_EQ(label.Text(), "第2层");
  EXPECT_EQ(changes, 1);
  EXPECT_FALSE(scene.FindObject("DropdownList"));

  Tap({200, 150});
  Tap({900, 900});
  EXPECT_FALSE(scene.FindObject("DropdownList")) << "a tap beside it closes it";
  Tap({200, 150});
  // No step follows, so the list has to go during SetActive itself. Closing without a choice
  // leaves the change count at 1.
  canvas.SetActive(false);
  EXPECT_FALSE(scene.FindObject("DropdownList")) << "it closes with its screen";
  EXPECT_EQ(changes, 1);
}

}  // namespace
