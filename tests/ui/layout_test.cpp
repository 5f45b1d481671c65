/*
 * Checks how the interface places, measures, paints and hits its elements. The fixture builds a
 * scene with one overlay canvas; the tests add elements to it, bring the layout up to date with a
 * frame or RebuildLayout where that is needed, and compare the result with numbers worked out by
 * hand. Heights are counted in two ways: ScreenRect and hit points count upwards from the bottom
 * of the screen, InParent downwards from the parent's top. Small graphic classes with simple sizes
 * and recorded paint calls make the results predictable.
 */
#include "engine/ui/layout.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/core/app.h"
#include "engine/core/scene.h"
#include "engine/draw/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "support/no_painter.h"

namespace {

using Place = RectTransform::Options;

// A mismatch doesn't end the test, so callers in loops pass the name of the case to tell which one
// failed.
void ExpectRect(const Rect& rect, const Rect& expected, const std::string& what) {
  EXPECT_NEAR(rect.min.x, expected.min.x, 0.01f) << what;
  EXPECT_NEAR(rect.min.y, expected.min.y, 0.01f) << what;
  EXPECT_NEAR(rect.size.x, expected.size.x, 0.01f) << what;
  EXPECT_NEAR(rect.size.y, expected.size.y, 0.01f) << what;
}

// From the upper left corner of the parent, as the drawings measure.
Rect InParent(const SceneObject& object) {
  // The object must have a parent, since the pointer is dereferenced here.
  const RectTransform &rect = RectOf(object), &parent = RectOf(*object.Parent());
  Vec2 low = object.LocalPosition() + rect.LocalRect().min, size = rect.Size();
  // Both edges count upwards, so with a parent reaching from -150 to 150 and a child 40 high whose
  // lower edge is at 90, the distance from the top is 150 - 90 - 40 = 20.
  return {{low.x - parent.LocalRect().min.x, parent.LocalRect().Max().y - low.y - size.y}, size};
}

class Interface : public testing::Test {
 protected:
  Interface() { InstallInterface(scene); }
  // The screen size is set through App, not through the fixture. The other tests' numbers assume
  // 1080 × 1920 and must not meet the size that one test sets.
  ~Interface() override { App::Reset(); }
  Scene scene;
  // Uses scene, so it must stay declared after it: members are initialised in the order of
  // declaration.
  SceneObject& canvas = AddOverlayCanvas(scene.Root(), "Canvas", 0);
};

TEST_F(Interface, AnchorsHoldOnEveryScreen) {
  struct Case {
    const char* what;
    Place place;
    // The canvas stays 1080 units wide, so on the narrow screen a unit is half a pixel and the
    // height is 2400 units. From the upper left that gives 2400 - 200 - 80 = 2120 units, or 1060
    // pixels. AtBottom takes a height measured on a drawing 1920 high and holds the distance to
    // the bottom: 1920 - 1700 - 80 = 140 units, or 70 pixels.
    Rect normal, tall;  // in pixels, on 1080 × 1920 and on 540 × 1200
  } cases[] = {
      {"from the upper left",
       RectTransform::At(100, 200, 300, 80),
       {{100, 1640}, {300, 80}},
       {{50, 1060}, {150, 40}}},
      {"from below",
       RectTransform::AtBottom(100, 1700, 300, 80),
       {{100, 140}, {300, 80}},
       {{50, 70}, {150, 40}}},
      {"filling", RectTransform::Fill(10, 20, 30, 40), {{10, 40}, {1040, 1860}}, {{5, 20}, {520, 1170}}},
      {"in the middle",
       RectTransform::Centered(200, 100, {0, 50}),
       {{440, 960}, {200, 100}},
       {{220, 600}, {100, 50}}},
      {"hung from a corner",
       RectTransform::Anchored({1, 1}, {1, 1}, {-8, -8}, {88, 88}),
       {{984, 1824}, {88, 88}},
       {{492, 1152}, {44, 44}}},
  };
  std::vector<RectTransform*> direct, below;
  for (const Case& entry : cases) {
    direct.push_back(&RectOf(AddRect(canvas, entry.what, entry.place)));
    // The same under a panel that is built while inactive.
    SceneObject& panel = AddRect(canvas, "Panel", RectTransform::Fill());
    // The panel fills the canvas, so what lies below it must get the same rectangles as what lies
    // on the canvas directly.
    panel.SetActive(false);
    below.push_back(&RectOf(AddRect(panel, entry.what, entry.place)));
  }
  // The pointer to member selects the column of expected values, so one loop serves both screens.
  auto expectAll = [&](Rect Case::*expected) {
    for (size_t i = 0; i < direct.size(); ++i) {
      ExpectRect(direct[i]->ScreenRect(), cases[i].*expected, cases[i].what);
      ExpectRect(below[i]->ScreenRect(), cases[i].*expected, std::string("hidden, ") + cases[i].what);
    }
  };
  // No frame has run yet: the rectangles must be right as soon as the elements are built. The new
  // screen size below gets one frame first.
  expectAll(&Case::normal);
  App::SetScreenSize({540, 1200});
  scene.Step();
  expectAll(&Case::tall);
}

TEST_F(Interface, ElementsFollowANewParent) {
  SceneObject& slot = AddRect(canvas, "Slot", RectTransform::At(100, 100, 200, 200));
  SceneObject& other = AddRect(canvas, "Other", RectTransform::At(600, 900, 400, 300));
  SceneObject& item = AddRect(slot, "Item", RectTransform::Fill(10, 10, 10, 10));
  RectTransform& rect = RectOf(item);

  // Keeps the margins, not the place. The lower left corner of "Other" is at (600, 1920 - 900 -
  // 300 = 720), and margins of 10 lead to (610, 730).
  item.SetParent(other);
  ExpectRect(rect.ScreenRect(), {{610, 730}, {380, 280}}, "fills its new parent");
  item.SetParent(canvas, SceneObject::Keep::World);
  ExpectRect(rect.ScreenRect(), {{610, 730}, {380, 280}}, "taken along by a finger");

  // An element moved by world position stays there when its surroundings change.
  item.SetWorldPosition({500, 500});
  // Resizing leaves the pivot where it is, here the middle: 500 - 100 / 2 = 450 and 500 - 60 / 2 =
  // 470.
  rect.SetSize({100, 60});
  ExpectRect(rect.ScreenRect(), {{450, 470}, {100, 60}}, "moved in the world");
  // Counted from the middle of the canvas at (540, 960).
  EXPECT_EQ(rect.Position(), Vec2(-40, -460));
}

struct Kid {
  // The stack uses "own" on an axis whose size it doesn't control. The others go to LayoutElement,
  // where -1 means that nothing is asked for: a missing minimum counts as 0.
  Vec2 own, minimum{-1, -1}, preferred{-1, -1}, flexible{-1, -1};
  bool ignore = false;
};

TEST_F(Interface, StacksDistributeTheirSpace) {
  struct Case {
    const char* what;
    // Padding runs left, top, right, bottom. In align, y is 0 at the bottom and 1 at the top, so
    // {1, 0} packs a row into the lower right corner, starting at 400 - 100 - 60 = 240.
    StackLayout::Options options;
    std::vector<Kid> children;
    // When squeezed, the children want 600, need 100 and have 400, so they get (400 - 100) / (600
    // - 100) = 0.6 of the way from minimum to preferred: 100 + 0.6 * 200 = 220 and 0.6 * 300 =
    // 180. The flexible child adds the spare 300 - 100 = 200 to its 50. Where slots grow, both are
    // 200 wide with a child of 100 centred in each.
    std::vector<Rect> expected;  // in a parent of 400 × 300
  } cases[] = {
      {"own sizes, from the top",
       {.padding = {10, 20, 0, 0}, .spacing = 5},
       {{{100, 40}}, {{50, 60}}},
       {{{10, 20}, {100, 40}}, {{10, 65}, {50, 60}}}},
      {"own sizes, in the middle of a row",
       {.vertical = false, .spacing = 20, .align = {0.5f, 0.5f}},
       {{{100, 40}}, {{80, 60}}},
       {{{100, 130}, {100, 40}}, {{220, 120}, {80, 60}}}},
      {"preferred sizes when there is room",
       {.vertical = false, .align = {1, 0}, .controlWidth = true, .controlHeight = true},
       {{.preferred = {100, 50}}, {.preferred = {60, 20}}},
       {{{240, 250}, {100, 50}}, {{340, 280}, {60, 20}}}},
      {"squeezed towards the minimum",
       {.vertical = false, .controlWidth = true},
       {{.own = {0, 10}, .minimum = {100, 0}, .preferred = {300, 0}},
        {.own = {0, 10}, .preferred = {300, 0}}},
       {{{0, 0}, {220, 10}}, {{220, 0}, {180, 10}}}},
      {"the flexible one takes the rest",
       {.controlWidth = true, .controlHeight = true, .expandWidth = true},
       {{.preferred = {10, 50}}, {.preferred = {10, 50}, .flexible = {0, 1}}},
       {{{0, 0}, {400, 50}}, {{0, 50}, {400, 250}}}},
      {"slots grow, children don't",
       {.vertical = false, .align = {0.5f, 1}, .expandWidth = true},
       {{{100, 10}}, {{100, 10}}},
       {{{50, 0}, {100, 10}}, {{250, 0}, {100, 10}}}},
      {"without the ignored one",
       {},
       {{{10, 10}}, {.own = {77, 77}, .ignore = true}, {{20, 20}}},
       {{{0, 0}, {10, 10}}, {{161.5f, 111.5f}, {77, 77}}, {{0, 10}, {20, 20}}}},
  };
  for (const Case& entry : cases) {
    SceneObject& parent = AddRect(canvas, entry.what, RectTransform::Centered(400, 300));
    for (const Kid& kid : entry.children) {
      SceneObject& child = AddRect(parent, "Child", RectTransform::Centered(kid.own.x, kid.own.y));
      child.Add<LayoutElement>({.minimum = kid.minimum,
                                .preferred = kid.preferred,
                                .flexible = kid.flexible,
                                .ignore = kid.ignore});
    }
    parent.Add<StackLayout>(entry.options);
    scene.Step();
    // An ignored child keeps its index but takes no space: it stays centred at (400 - 77) / 2 =
    // 161.5, and the third child follows the first directly.
    for (size_t i = 0; i < entry.expected.size(); ++i)
      ExpectRect(InParent(parent.Child(int(i))), entry.expected[i],
                 entry.what + fmt::format(", child {}", i));
  }
}

// As high as a text of that length would be in its present width.
class Paragraph : public Graphic {
 public:
  float area = 0;
  void Paint(Painter&, const Rect&) const override {}
  // The height is right only once the width is set, so a layout has to settle widths before it
  // measures heights.
  Vec2 PreferredSize() const override { return {area / 10, area / Get<RectTransform>().Size().x}; }
  bool CatchesHits() const override { return true; }
};

TEST_F(Interface, ListsGrowWithTheirContentInTheSameFrame) {
  // Starts without height; the fitter sets that and leaves the width at 500. The entries' padding
  // of 50 on both sides leaves 400 for the text.
  SceneObject& list = AddRect(canvas, "List", RectTransform::Anchored({0, 1}, {0, 1}, {}, {500, 0}));
  list.Add<StackLayout>({.spacing = 10, .controlWidth = true, .controlHeight = true, .expandWidth = true});
  list.Add<SizeFitter>();
  auto addEntry = [&list](float area) -> SceneObject& {
    SceneObject& entry = AddRect(list, "Entry");
    entry.Add<StackLayout>(
        {.padding = {50, 5, 50, 5}, .controlWidth = true, .controlHeight = true, .expandWidth = true});
    AddRect(entry, "Text").Add<Paragraph>().area = area;
    return entry;
  };
  addEntry(4000);
  addEntry(8000);
  scene.Step();
  // The texts are 4000 / 400 = 10 and 8000 / 400 = 20 high, and each entry adds 10 of padding.
  EXPECT_FLOAT_EQ(RectOf(list).Size().y, 20 + 10 + 30);

  list.DestroyChildren();
  SceneObject& entry = addEntry(40000);
  // Updates the list without a frame. The destroyed entries must already be out of the count.
  RebuildLayout(list);
  EXPECT_FLOAT_EQ(RectOf(list).Size().y, 110);
  ExpectRect(InParent(entry.Child(0)), {{50, 5}, {400, 100}}, "wrapped text");

  SceneObject& second = addEntry(4000);
  scene.Step();
  EXPECT_FLOAT_EQ(RectOf(list).Size().y, 110 + 10 + 20);
  // A hidden entry gives up its spacing as well as its height.
  second.SetActive(false);
  scene.Step();
  EXPECT_FLOAT_EQ(RectOf(list).Size().y, 110);
}

TEST_F(Interface, GridsKeepTheirColumns) {
  SceneObject& grid = AddRect(canvas, "Grid", RectTransform::Centered(500, 500));
  // A row is 3 * 100 + 2 * 5 = 310 wide, centred in the 480 between the paddings, and so begins at
  // 10 + 85 = 95. The second row begins at 20 + 50 + 8 = 78.
  grid.Add<GridLayout>(
      {.padding = {10, 20, 10, 0}, .cell = {100, 50}, .spacing = {5, 8}, .columns = 3, .align = {0.5f, 1}});
  grid.Add<SizeFitter>();
  for (int i = 0; i < 5; ++i) AddRect(grid, "Cell");
  scene.Step();
  EXPECT_EQ(RectOf(grid).Size(), Vec2(500, 20 + 50 + 8 + 50));
  ExpectRect(InParent(grid.Child(4)), {{95 + 105, 78}, {100, 50}}, "second row, second column");
}

TEST_F(Interface, LabelsReportTheirVisibleText) {
  auto& label = AddRect(canvas, "Label", RectTransform::Centered(600, 100))
                    .Add<Label>({.text = "击败 <color=#FF0000>3 只</color> 老鼠", .style = {.size = 40}});
  auto& rect = label.Get<RectTransform>();
  EXPECT_EQ(label.VisibleText(), "击败 3 只 老鼠");
  EXPECT_FALSE(label.Cut());

  TextStyle style = label.Style();
  // Blanks don't count towards the limit: 击, 败 and 3 use it up, and the blank after them is still
  // shown.
  style.maxCharacters = 3;
  label.SetStyle(style);
  EXPECT_EQ(label.VisibleText(), "击败 3 ");

  // Lifts the limit, so that the cut below comes from the width alone.
  style.maxCharacters = -1;
  style.wrap = false;
  style.ellipsis = true;
  label.SetStyle(style);
  rect.SetSize({170, 60});
  EXPECT_TRUE(label.Cut());
  EXPECT_EQ(label.VisibleText(), "击败 3 …");

  // A wrapped text pushes what is below it down, whatever its width was before.
  style = {.size = 40, .align = TextAlign::Left};
  label.SetStyle(style);
  canvas.Add<StackLayout>({.controlWidth = true, .controlHeight = true});
  SceneObject& below = AddRect(canvas, "Below");
  label.SetText("一二三四五六七八九十");
  scene.Step();
  float line = InParent(below).min.y;
  EXPECT_NEAR(rect.Size().x, 400, 1);
  // Thirty characters need 1200 units and take two lines on a canvas 1080 wide. Measured at the
  // former width of 400 they would take three, and "Below" would end up too low.
  label.SetText("一二三四五六七八九十一二三四五六七八九十一二三四五六七八九十");
  scene.Step();
  EXPECT_NEAR(InParent(below).min.y, 2 * line, 1);
}

// Records paint calls with their alpha and clip.
class Listener : public NoPainter {
 public:
  std::vector<std::string> painted;
  float alpha = 1;
  int clips = 0;

  void PushPlace(const Affine&) override { ++places; }
  void PopPlace() override { --places; }
  void PushClip(const Rect&) override { ++clips; }
  void PopClip() override { --clips; }
  // Nested alphas multiply. The former value is stored and later put back, because dividing it out
  // again would fail for an alpha of 0.
  void PushAlpha(float more) override { alphas.push_back(std::exchange(alpha, alpha * more)); }
  void PopAlpha() override {
    alpha = alphas.back();
    alphas.pop_back();
  }
  bool Balanced() const { return places == 0 && clips == 0 && alphas.empty(); }

 private:
  int places = 0;
  std::vector<float> alphas;
};

class Named : public Paragraph {
 public:
  void Paint(Painter& painter, const Rect&) const override {
    // With a painter other than Listener this cast throws std::bad_cast.
    auto& listener = dynamic_cast<Listener&>(painter);
    listener.painted.push_back(Object().Name() + (listener.clips ? " clipped" : "") +
                               (listener.alpha != 1 ? fmt::format(" {}", listener.alpha) : ""));
  }
};

TEST_F(Interface, DrawsAndHitsInOneOrder) {
  auto add = [](SceneObject& parent, const char* name, const Place& place) -> SceneObject& {
    SceneObject& object = AddRect(parent, name, place);
    object.Add<Named>();
    return object;
  };
  auto painted = [this] {
    Listener listener;
    PaintInterface(scene, listener);
    EXPECT_TRUE(listener.Balanced());
    return listener.painted;
  };
  auto hits = [](Vec2 point) {
    std::vector<std::string> names;
    std::vector<Canvas*> overlays = OverlayCanvases();
    // Walks from the highest order down, so the names come out nearest first.
    for (auto overlay = overlays.rbegin(); overlay != overlays.rend(); ++overlay)
      for (SceneObject* hit : (*overlay)->HitsAt(point)) names.push_back(hit->Name());
    return names;
  };
  using Names = std::vector<std::string>;

  SceneObject& dialog = AddOverlayCanvas(scene.Root(), "Dialogs", 200);
  add(dialog, "Dialog", RectTransform::At(0, 0, 500, 500));
  // Counted from the bottom, View covers 1520 to 1920, Long 1020 to 1920, Menu 1320 to 1620 and
  // Dialog 1420 to 1920. A point at 1500 is thus below the edge of View's mask, and one at 1350 is
  // below Dialog too.
  SceneObject& view = add(canvas, "View", RectTransform::At(0, 0, 400, 400));
  view.Add<RectMask>();
  add(view, "Long", RectTransform::At(0, 0, 400, 900));
  SceneObject& menu = add(view, "Menu", RectTransform::At(0, 300, 400, 300));
  // A canvas of its own lifts Menu out of View's mask and out of the tree's order: it is painted
  // after Ghost, a later sibling of View.
  menu.Add<Canvas>({.order = 100});
  SceneObject& ghost = add(canvas, "Ghost", RectTransform::Fill());
  auto& group = ghost.Add<CanvasGroup>({.alpha = 0.5f, .blocksHits = false});

  EXPECT_EQ(painted(), (Names{"View", "Long clipped", "Ghost 0.5", "Menu", "Dialog"}));
  EXPECT_EQ(hits({50, 1900}), (Names{"Dialog", "Long", "View"}));
  EXPECT_EQ(hits({50, 1500}), (Names{"Dialog", "Menu"})) << "the menu isn't cut, the long one is";
  EXPECT_EQ(hits({50, 1350}), (Names{"Menu"}));

  // Replaces the options as a whole, so blocksHits returns to its default: Ghost is no longer
  // painted but is hit. The changes here must show without a frame in between.
  group.options = {.alpha = 0};
  menu.Destroy();
  dialog.SetActive(false);
  view.SetAsLastSibling();
  EXPECT_EQ(painted(), (Names{"View", "Long clipped"}));
  EXPECT_EQ(hits({50, 1900}), (Names{"Long", "View", "Ghost"}));
}

class MeasureCounter : public Image {
 public:
  Vec2 PreferredSize() const override {
    ++calls;
    return {30, 20};
  }
  mutable int calls = 0;
};

TEST_F(Interface, MeasuringGrowsLinearlyWithNesting) {
  constexpr int Depth = 8;
  SceneObject* inner = &canvas;
  for (int level = 0; level < Depth; ++level) {
    inner = &AddRect(*inner, "Stack");
    inner->Add<StackLayout>(
        {.vertical = level % 2 == 0, .padding = {1, 1, 1, 1}, .controlWidth = true, .controlHeight = true});
  }
  MeasureCounter& leaf = AddRect(*inner, "Leaf").Add<MeasureCounter>();
  RebuildLayout(canvas);
  // The limit is 32 calls. If each level measured its child twice anew, the calls would double per
  // level and reach 2^8 = 256.
  EXPECT_LE(leaf.calls, 4 * Depth) << "two axes and two passes per level";
  EXPECT_EQ(RectOf(leaf.Object()).Size(), (Vec2{30, 20}));
}

}  // namespace
