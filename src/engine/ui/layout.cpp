/*
 * Sizes and places children for stacks, grids and size fitters. A change queues the outermost
 * layout it can affect, and SettleLayouts rebuilds the queued ones; RebuildLayout does the same at
 * once for a given root. A rebuild walks from parent to child: sizes are measured up from the
 * descendants, then each group places its children within its own rectangle. Stacks turn requests
 * into spans, computed separately along and across their direction. Positions inside groups run
 * from the upper left corner with y down, and PlaceChild converts them.
 */
#include "engine/ui/layout.h"

#include <algorithm>
#include <utility>

#include "engine/core/scene.h"
#include "engine/ui/graphic.h"

namespace {

// The outermost layouts in which something changed since they were settled.
std::vector<Ref<SceneObject>>& ChangedLayouts() {
  // References rather than pointers, because a queued layout may be destroyed before its turn;
  // SettleLayouts skips those.
  static std::vector<Ref<SceneObject>> list;
  return list;
}

// Changes below the layout being rebuilt are ignored: the rebuild covers them.
const SceneObject* rebuilding = nullptr;
// Marks the root for the duration of a scope and puts the former one back, so a rebuild started
// within another doesn't end the outer one's marking.
class Rebuilding {
 public:
  explicit Rebuilding(const SceneObject& root) : outer_(std::exchange(rebuilding, &root)) {}
  ~Rebuilding() { rebuilding = outer_; }
  Rebuilding(const Rebuilding&) = delete;
  Rebuilding& operator=(const Rebuilding&) = delete;

 private:
  const SceneObject* outer_;
};

template <class T>
T* FindEnabled(const SceneObject& object) {
  // A disabled part counts as missing, so switching it off takes it out of measuring and
  // arranging.
  T* found = object.Find<T>();
  return found && found->Enabled() ? found : nullptr;
}

bool LaysOut(const SceneObject& object) {
  return FindEnabled<LayoutGroup>(object) || FindEnabled<SizeFitter>(object);
}

// The outermost layout that a change can affect, through directly nested layouts.
SceneObject* OutermostLayout(SceneObject& object) {
  SceneObject* outermost = LaysOut(object) ? &object : nullptr;
  // Stops at the first parent that lays nothing out. For a label in a stack, in a fitter, in a
  // plain panel, in another stack, this gives the fitter. The object itself needn't lay anything
  // out: a label starts with none and gets its parent.
  for (SceneObject* at = object.Parent(); at && LaysOut(*at); at = at->Parent()) outermost = at;
  return outermost;
}

float Along(Vec2 size, bool vertical) { return vertical ? size.y : size.x; }

LayoutGroup::Extent MeasureObject(const SceneObject& object, bool vertical) {
  LayoutGroup::Extent extent;
  // A group takes precedence over a graphic on the same object, so a panel with a background is as
  // large as its contents and not as its picture.
  if (const auto* group = FindEnabled<LayoutGroup>(object)) {
    extent = group->Measure(vertical);
  } else if (const auto* graphic = FindEnabled<Graphic>(object)) {
    extent.preferred = Along(graphic->PreferredSize(), vertical);
  }
  if (const auto* element = FindEnabled<LayoutElement>(object)) {
    // An element replaces only the values it sets; negative ones leave the measured size alone.
    if (float set = Along(element->options.minimum, vertical); set >= 0) extent.minimum = set;
    if (float set = Along(element->options.preferred, vertical); set >= 0) extent.preferred = set;
  }
  // A minimum of 50 with a preferred size of 30 yields 50 for both, so later steps can rely on
  // preferred >= minimum.
  extent.preferred = std::max(extent.preferred, extent.minimum);
  return extent;
}

// The length of a child whose group doesn't control this axis.
float OwnLengthOf(const RectTransform& rect, bool vertical) {
  // Parents are arranged before their children, so a fitted child's rectangle may still have its
  // old size here. Its length is measured instead, as the fitter will set it later.
  const auto* fitter = FindEnabled<SizeFitter>(rect.Object());
  const bool fitted = fitter && (vertical ? fitter->options.height : fitter->options.width);
  return fitted ? MeasureObject(rect.Object(), vertical).preferred : Along(rect.Size(), vertical);
}

// Measuring and arranging both take their children from here, so they agree on which ones count;
// inactive and ignored ones leave no gap.
std::vector<RectTransform*> PlacedChildren(const SceneObject& object) {
  std::vector<RectTransform*> children;
  children.reserve(size_t(object.ChildCount()));
  for (int i = 0; i < object.ChildCount(); ++i) {
    const SceneObject& child = object.Child(i);
    if (!child.ActiveSelf()) continue;
    const auto* element = FindEnabled<LayoutElement>(child);
    if (element && element->options.ignore) continue;
    if (auto* rect = child.Find<RectTransform>()) children.push_back(rect);
  }
  return children;
}

// `corner` is measured from the upper left corner of the parent, y down.
void PlaceChild(RectTransform& child, Vec2 corner, Vec2 size) {
  // The anchor is the parent's upper left corner, where y points up, hence the minus. Corner (10,
  // 20), size (100, 40) and pivot (0.5, 0.5) give the position (60, -40).
  Vec2 pivot = child.Place().pivot;
  child.SetPlace({.anchorMin = {0, 1},
                  .anchorMax = {0, 1},
                  .pivot = pivot,
                  .position = {corner.x + size.x * pivot.x, -(corner.y + size.y * (1 - pivot.y))},
                  .size = size});
}

// A stack's options along one axis; positions are measured from the left or from the top.
struct Axis {
  // The vertical alignment is turned round, since options count it from the bottom: 1, the top,
  // becomes 0, the beginning of the axis.
  bool vertical;
  float before, after, align;
  bool control, expand;

  Axis(const StackLayout::Options& options, bool vertical)
      : vertical(vertical),
        before(vertical ? options.padding.top : options.padding.left),
        after(vertical ? options.padding.bottom : options.padding.right),
        align(vertical ? 1 - options.align.y : options.align.x),
        control(vertical ? options.controlHeight : options.controlWidth),
        expand(vertical ? options.expandHeight : options.expandWidth) {}

  float Of(Vec2 size) const { return Along(size, vertical); }
};

struct SizeRequest {
  float minimum = 0, preferred = 0, flexible = 0;
};

SizeRequest RequestOf(const RectTransform& child, const Axis& axis) {
  SizeRequest request;
  if (axis.control) {
    const LayoutGroup::Extent extent = MeasureObject(child.Object(), axis.vertical);
    request = {extent.minimum, extent.preferred};
    if (const auto* element = FindEnabled<LayoutElement>(child.Object()))
      request.flexible = std::max(0.0f, axis.Of(element->options.flexible));
  } else {
    // Equal minimum and preferred sizes keep the child from being shrunk when space is short.
    request.minimum = request.preferred = OwnLengthOf(child, axis.vertical);
  }
  // Expanding gives each child a share of at least 1, but a larger one set by its element stays.
  if (axis.expand) request.flexible = std::max(request.flexible, 1.0f);
  return request;
}

struct Span {
  float begin = 0, length = 0;
};

// Distributes the length: each child gets its minimum, then up to its preferred size; flexible children share
// the rest.
std::vector<Span> SpansAlong(const std::vector<RectTransform*>& children, const Axis& axis, float length,
                             float spacing) {
  std::vector<SizeRequest> requests;
  SizeRequest total;
  for (const RectTransform* child : children) {
    requests.push_back(RequestOf(*child, axis));
    total.minimum += requests.back().minimum;
    total.preferred += requests.back().preferred;
    total.flexible += requests.back().flexible;
  }
  // There must be at least one child: size() - 1 is unsigned and would wrap at zero.
  // StackLayout::Arrange returns earlier in that case.
  float space = length - axis.before - axis.after - spacing * float(children.size() - 1);
  float rest = std::max(0.0f, space - total.preferred);
  // Two children with minimum 50 and preferred size 100 in a space of 150 give (150 - 100) / (200
  // - 100) = 0.5, so each gets 75. With less space than the minimums need, growth is 0 and the
  // children run over the end. Equal sums would divide by zero and count as fully grown.
  float growth = total.preferred > total.minimum
                     ? Clamp01((space - total.minimum) / (total.preferred - total.minimum))
                     : 1;
  // Flexible children use up the rest, so alignment moves the whole row only if there are none.
  float at = axis.before + (total.flexible > 0 ? 0 : rest * axis.align);
  std::vector<Span> spans;
  for (size_t i = 0; i < children.size(); ++i) {
    const SizeRequest& request = requests[i];
    float slot = Lerp(request.minimum, request.preferred, growth);
    if (total.flexible > 0) slot += rest * request.flexible / total.flexible;
    // A child that isn't controlled keeps its size and is aligned within its slot: for two of
    // length 40 with a rest of 60 shared equally, each slot is 70, and alignment 0.5 puts the
    // first at 15.
    float size = axis.control ? slot : request.preferred;
    spans.push_back({at + (slot - size) * axis.align, size});
    at += slot + spacing;
  }
  return spans;
}

std::vector<Span> SpansAcross(const std::vector<RectTransform*>& children, const Axis& axis, float length) {
  float space = length - axis.before - axis.after;
  std::vector<Span> spans;
  for (const RectTransform* child : children) {
    SizeRequest request = RequestOf(*child, axis);
    float size = request.preferred;
    // Each child has the whole breadth to itself. A flexible one fills it and others shrink to it,
    // but none goes below its minimum: with space 80, preferred 120 and minimum 100 the size is
    // 100, and at alignment 0.5 it sticks out by 10 on both sides.
    if (axis.control)
      size = std::max(request.minimum, request.flexible > 0 ? space : std::min(space, request.preferred));
    spans.push_back({axis.before + (space - size) * axis.align, size});
  }
  return spans;
}

Vec2 GridSize(const GridLayout& grid) {
  const GridLayout::Options& options = grid.options;
  int columns = std::max(1, options.columns), count = int(PlacedChildren(grid.Object()).size());
  // Rounds up, so 7 children in 3 columns take (7 + 2) / 3 = 3 rows. Without children there are no
  // rows, and the max below prevents a negative gap.
  int rows = (count + columns - 1) / columns;
  Vec2 cells{float(columns), float(rows)}, gaps{float(columns - 1), float(std::max(0, rows - 1))};
  const Padding& padding = options.padding;
  return options.cell * cells + options.spacing * gaps +
         Vec2{padding.left + padding.right, padding.top + padding.bottom};
}

// The fitter goes first because the group reads the rectangle's size when arranging, and children
// follow because their own groups need the sizes set here. An axis that isn't fitted gets its
// present length again.
void ArrangeTree(SceneObject& object) {
  if (FindEnabled<SizeFitter>(object))
    if (auto* rect = object.Find<RectTransform>())
      rect->SetSize({OwnLengthOf(*rect, false), OwnLengthOf(*rect, true)});
  if (auto* group = FindEnabled<LayoutGroup>(object)) group->Arrange();
  for (SceneObject* child : object.Children())
    if (child->ActiveSelf()) ArrangeTree(*child);
}

}  // namespace

LayoutGroup::Extent StackLayout::Measure(bool vertical) const {
  const Axis axis(options, vertical);
  const bool stacked = vertical == options.vertical;
  const std::vector<RectTransform*> children = PlacedChildren(Object());
  const float gaps = stacked && !children.empty() ? options.spacing * float(children.size() - 1) : 0;
  // Lengths add up in the stacking direction, and the largest one counts across it. Heights of 30
  // and 50 with spacing 10 and padding of 5 at both ends make a column 100 high.
  auto combine = [&](float total, float length) {
    return stacked ? total + length : std::max(total, length);
  };
  Extent inner{gaps, gaps};
  for (const RectTransform* child : children) {
    const SizeRequest request = RequestOf(*child, axis);
    inner = {combine(inner.minimum, request.minimum), combine(inner.preferred, request.preferred)};
  }
  const float padding = axis.before + axis.after;
  return {inner.minimum + padding, inner.preferred + padding};
}

void StackLayout::Arrange() {
  std::vector<RectTransform*> children = PlacedChildren(Object());
  if (children.empty()) return;
  Vec2 size = Get<RectTransform>().Size();
  Axis alongAxis(options, options.vertical), acrossAxis(options, !options.vertical);
  std::vector<Span> along = SpansAlong(children, alongAxis, alongAxis.Of(size), options.spacing);
  std::vector<Span> across = SpansAcross(children, acrossAxis, acrossAxis.Of(size));
  const std::vector<Span>& x = options.vertical ? across : along;
  const std::vector<Span>& y = options.vertical ? along : across;
  for (size_t i = 0; i < children.size(); ++i)
    PlaceChild(*children[i], {x[i].begin, y[i].begin}, {x[i].length, y[i].length});
}

LayoutGroup::Extent GridLayout::Measure(bool vertical) const {
  // Cells have a fixed size, so the minimum equals the preferred size and a grid is never asked to
  // shrink.
  const float length = Along(GridSize(*this), vertical);
  return {length, length};
}

void GridLayout::Arrange() {
  std::vector<RectTransform*> children = PlacedChildren(Object());
  int columns = std::max(1, options.columns);
  // Negative if the grid is larger than its rectangle. With the default alignment both factors are
  // zero, so the first cell stays at the padding and the surplus runs out to the right and below.
  Vec2 rest = Get<RectTransform>().Size() - GridSize(*this);
  Vec2 corner{options.padding.left + rest.x * options.align.x,
              options.padding.top + rest.y * (1 - options.align.y)};
  Vec2 step = options.cell + options.spacing;
  // Fills row by row: with 3 columns, child 4 lands in column 1 of row 1, both counted from zero.
  for (int i = 0; i < int(children.size()); ++i)
    PlaceChild(*children[size_t(i)], corner + step * Vec2{float(i % columns), float(i / columns)},
               options.cell);
}

void LayoutChanged(SceneObject& object) {
  if (object.Destroyed() || (rebuilding && object.IsChildOf(*rebuilding))) return;
  SceneObject* layout = OutermostLayout(object);
  auto& changed = ChangedLayouts();
  // Many changes in one frame may lead to the same layout, which is queued once.
  if (layout && std::find(changed.begin(), changed.end(), layout) == changed.end())
    changed.emplace_back(layout);
}

void RebuildLayout(SceneObject& root) {
  Rebuilding scope(root);
  // The height of a wrapped text follows from its width: the first round settles widths, the second heights.
  ArrangeTree(root);
  ArrangeTree(root);
}

void SettleLayouts(Scene&) {
  // A rect listener may change another layout; what is still unsettled continues in the next frame.
  for (int round = 0; round < 4 && !ChangedLayouts().empty(); ++round) {
    // The list is taken out before the rebuilds, because they may queue further layouts while this
    // loop runs; those belong to the next round. Clearing gives the moved-from vector a definite
    // state.
    auto changed = std::move(ChangedLayouts());
    ChangedLayouts().clear();
    for (const Ref<SceneObject>& layout : changed)
      if (layout && layout->ActiveInTree()) RebuildLayout(*layout);
  }
}
