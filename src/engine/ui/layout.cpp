#include "engine/ui/layout.h"

#include <algorithm>
#include <utility>

#include "engine/core/scene.h"
#include "engine/ui/graphic.h"

namespace {

// The outermost layouts in which something changed since they were settled.
std::vector<Ref<SceneObject>>& ChangedLayouts() {
  static std::vector<Ref<SceneObject>> list;
  return list;
}

// What changes below a layout while that is being rebuilt needs no second look.
const SceneObject* rebuilding = nullptr;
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
  T* found = object.Find<T>();
  return found && found->Enabled() ? found : nullptr;
}

bool LaysOut(const SceneObject& object) {
  return FindEnabled<LayoutGroup>(object) || FindEnabled<SizeFitter>(object);
}

// How far a change here can reach: up through all layouts that lie directly in one another.
SceneObject* OutermostLayout(SceneObject& object) {
  SceneObject* outermost = LaysOut(object) ? &object : nullptr;
  for (SceneObject* at = object.Parent(); at && LaysOut(*at); at = at->Parent()) outermost = at;
  return outermost;
}

Vec2 Larger(Vec2 a, Vec2 b) { return {std::max(a.x, b.x), std::max(a.y, b.y)}; }
Vec2 SaidOr(Vec2 said, Vec2 otherwise) {
  return {said.x >= 0 ? said.x : otherwise.x, said.y >= 0 ? said.y : otherwise.y};
}

Vec2 MinimumSizeOf(const SceneObject& object) {
  const auto* group = FindEnabled<LayoutGroup>(object);
  Vec2 size = group ? group->MinimumSize() : Vec2{};
  const auto* element = FindEnabled<LayoutElement>(object);
  return element ? SaidOr(element->options.minimum, size) : size;
}

// The size that a child has when its group leaves it alone.
Vec2 OwnSizeOf(const RectTransform& rect) {
  Vec2 size = rect.Size();
  const auto* fitter = FindEnabled<SizeFitter>(rect.Object());
  if (!fitter) return size;
  Vec2 preferred = PreferredSizeOf(rect.Object());
  return {fitter->options.width ? preferred.x : size.x, fitter->options.height ? preferred.y : size.y};
}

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
  Vec2 pivot = child.Place().pivot;
  child.SetPlace({.anchorMin = {0, 1},
                  .anchorMax = {0, 1},
                  .pivot = pivot,
                  .position = {corner.x + size.x * pivot.x, -(corner.y + size.y * (1 - pivot.y))},
                  .size = size});
}

// What a stack does along one of its axes; begins are measured from the left or from the top.
struct Axis {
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

  float Of(Vec2 size) const { return vertical ? size.y : size.x; }
};

struct Wish {
  float minimum = 0, preferred = 0, flexible = 0;
};

Wish WishOf(const RectTransform& child, const Axis& axis) {
  Wish wish;
  if (axis.control) {
    wish.minimum = axis.Of(MinimumSizeOf(child.Object()));
    wish.preferred = std::max(wish.minimum, axis.Of(PreferredSizeOf(child.Object())));
    if (const auto* element = FindEnabled<LayoutElement>(child.Object()))
      wish.flexible = std::max(0.0f, axis.Of(element->options.flexible));
  } else {
    wish.minimum = wish.preferred = axis.Of(OwnSizeOf(child));
  }
  if (axis.expand) wish.flexible = std::max(wish.flexible, 1.0f);
  return wish;
}

struct Span {
  float begin = 0, length = 0;
};

// Children behind one another share the room: all get their minimum, then up to what they prefer, then the
// rest goes to those who stretch.
std::vector<Span> SpansAlong(const std::vector<RectTransform*>& children, const Axis& axis, float length,
                             float spacing) {
  std::vector<Wish> wishes;
  Wish total;
  for (const RectTransform* child : children) {
    wishes.push_back(WishOf(*child, axis));
    total.minimum += wishes.back().minimum;
    total.preferred += wishes.back().preferred;
    total.flexible += wishes.back().flexible;
  }
  float room = length - axis.before - axis.after - spacing * float(children.size() - 1);
  float rest = std::max(0.0f, room - total.preferred);
  float growth = total.preferred > total.minimum
                     ? Clamp01((room - total.minimum) / (total.preferred - total.minimum))
                     : 1;
  float at = axis.before + (total.flexible > 0 ? 0 : rest * axis.align);
  std::vector<Span> spans;
  for (size_t i = 0; i < children.size(); ++i) {
    const Wish& wish = wishes[i];
    float slot = Lerp(wish.minimum, wish.preferred, growth);
    if (total.flexible > 0) slot += rest * wish.flexible / total.flexible;
    float size = axis.control ? slot : wish.preferred;
    spans.push_back({at + (slot - size) * axis.align, size});
    at += slot + spacing;
  }
  return spans;
}

std::vector<Span> SpansAcross(const std::vector<RectTransform*>& children, const Axis& axis, float length) {
  float room = length - axis.before - axis.after;
  std::vector<Span> spans;
  for (const RectTransform* child : children) {
    Wish wish = WishOf(*child, axis);
    float size = wish.preferred;
    if (axis.control)
      size = std::max(wish.minimum, wish.flexible > 0 ? room : std::min(room, wish.preferred));
    spans.push_back({axis.before + (room - size) * axis.align, size});
  }
  return spans;
}

Vec2 StackSize(const StackLayout& stack, float Wish::*part) {
  Axis horizontal(stack.options, false), vertical(stack.options, true);
  std::vector<RectTransform*> children = PlacedChildren(stack.Object());
  float along = stack.options.spacing * float(std::max<size_t>(children.size(), 1) - 1), across = 0;
  const Axis& alongAxis = stack.options.vertical ? vertical : horizontal;
  const Axis& acrossAxis = stack.options.vertical ? horizontal : vertical;
  for (const RectTransform* child : children) {
    along += WishOf(*child, alongAxis).*part;
    across = std::max(across, WishOf(*child, acrossAxis).*part);
  }
  Vec2 inner = stack.options.vertical ? Vec2{across, along} : Vec2{along, across};
  return inner + Vec2{horizontal.before + horizontal.after, vertical.before + vertical.after};
}

void ArrangeTree(SceneObject& object) {
  if (FindEnabled<SizeFitter>(object))
    if (auto* rect = object.Find<RectTransform>()) rect->SetSize(OwnSizeOf(*rect));
  if (auto* group = FindEnabled<LayoutGroup>(object)) group->Arrange();
  for (SceneObject* child : object.Children())
    if (child->ActiveSelf()) ArrangeTree(*child);
}

}  // namespace

Vec2 PreferredSizeOf(const SceneObject& object) {
  Vec2 size;
  if (const auto* group = FindEnabled<LayoutGroup>(object)) {
    size = group->PreferredSize();
  } else if (const auto* graphic = FindEnabled<Graphic>(object)) {
    size = graphic->PreferredSize();
  }
  if (const auto* element = FindEnabled<LayoutElement>(object))
    size = SaidOr(element->options.preferred, size);
  return Larger(size, MinimumSizeOf(object));
}

Vec2 StackLayout::MinimumSize() const { return StackSize(*this, &Wish::minimum); }
Vec2 StackLayout::PreferredSize() const { return StackSize(*this, &Wish::preferred); }

void StackLayout::Arrange() {
  std::vector<RectTransform*> children = PlacedChildren(Object());
  if (children.empty()) return;
  if (options.reversed) std::reverse(children.begin(), children.end());
  Vec2 size = Get<RectTransform>().Size();
  Axis alongAxis(options, options.vertical), acrossAxis(options, !options.vertical);
  std::vector<Span> along = SpansAlong(children, alongAxis, alongAxis.Of(size), options.spacing);
  std::vector<Span> across = SpansAcross(children, acrossAxis, acrossAxis.Of(size));
  const std::vector<Span>& x = options.vertical ? across : along;
  const std::vector<Span>& y = options.vertical ? along : across;
  for (size_t i = 0; i < children.size(); ++i)
    PlaceChild(*children[i], {x[i].begin, y[i].begin}, {x[i].length, y[i].length});
}

Vec2 GridLayout::PreferredSize() const {
  int columns = std::max(1, options.columns), count = int(PlacedChildren(Object()).size());
  int rows = (count + columns - 1) / columns;
  Vec2 cells{float(columns), float(rows)}, gaps{float(columns - 1), float(std::max(0, rows - 1))};
  const Padding& padding = options.padding;
  return options.cell * cells + options.spacing * gaps +
         Vec2{padding.left + padding.right, padding.top + padding.bottom};
}

void GridLayout::Arrange() {
  std::vector<RectTransform*> children = PlacedChildren(Object());
  int columns = std::max(1, options.columns);
  Vec2 rest = Get<RectTransform>().Size() - PreferredSize();
  Vec2 corner{options.padding.left + rest.x * options.align.x,
              options.padding.top + rest.y * (1 - options.align.y)};
  Vec2 step = options.cell + options.spacing;
  for (int i = 0; i < int(children.size()); ++i)
    PlaceChild(*children[size_t(i)], corner + step * Vec2{float(i % columns), float(i / columns)},
               options.cell);
}

void LayoutChanged(SceneObject& object) {
  if (object.Destroyed() || (rebuilding && object.IsChildOf(*rebuilding))) return;
  SceneObject* layout = OutermostLayout(object);
  auto& changed = ChangedLayouts();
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
  // Who hears of a new size may change another layout; what never comes to rest goes on in the next frame.
  for (int round = 0; round < 4 && !ChangedLayouts().empty(); ++round) {
    auto changed = std::move(ChangedLayouts());
    ChangedLayouts().clear();
    for (const Ref<SceneObject>& layout : changed)
      if (layout && layout->ActiveInTree()) RebuildLayout(*layout);
  }
}
