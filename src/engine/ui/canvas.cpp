/*
 * Keeps each canvas as a flat list of elements, parents first, and both painting and hit testing
 * walk it by index. An entry knows the index after its last descendant, so a hidden or untouchable
 * subtree is skipped in one jump. The list is rebuilt when the tree's version has changed. Nested
 * canvases are left out of it and take their own place among the sorted overlays, which is why
 * effects of the groups around them are gathered separately by climbing the parents.
 */
#include "engine/ui/canvas.h"

#include <algorithm>

#include "engine/core/affine.h"
#include "engine/core/app.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"
#include "engine/ui/pointer.h"
#include "engine/ui/rect_transform.h"

namespace {

// The references may outlive their canvases, so readers check each one before use.
std::vector<Ref<Canvas>>& KnownCanvases() {
  static std::vector<Ref<Canvas>> list;
  return list;
}

const Canvas* CanvasAbove(const SceneObject& object) {
  return object.Parent() ? Canvas::Of(*object.Parent()) : nullptr;
}

// Combined alpha of the groups around a nested canvas.
float AlphaAbove(const SceneObject& object) {
  // Groups multiply: one of 0.5 inside another of 0.5 gives 0.25.
  float alpha = 1;
  for (const SceneObject* at = object.Parent(); at; at = at->Parent())
    if (const auto* group = at->Find<CanvasGroup>(); group && group->Working()) alpha *= group->options.alpha;
  return alpha;
}

// The groups above a nested canvas aren't in its element list, so they are checked here before its
// elements are searched.
bool HitsReach(const SceneObject* object) {
  for (; object; object = object->Parent())
    if (const auto* group = object->Find<CanvasGroup>();
        group && group->Working() && !group->options.blocksHits)
      return false;
  return true;
}

class ElementPainter {
 public:
  ElementPainter(const std::vector<Canvas::Element>& elements, Painter& painter)
      : elements_(elements), painter_(painter) {}

  void PaintAll() {
    for (int i = 0; i < int(elements_.size());) i = Paint(i, i == 0);
  }

 private:
  int Paint(int index, bool isRoot = false) {
    const Canvas::Element& element = elements_[size_t(index)];
    bool faded = element.group && element.group->Working() && element.group->options.alpha != 1;
    // Returns before anything is pushed, so there is nothing to pop, and skips the descendants
    // too.
    if (faded && element.group->options.alpha <= 0) return element.end;
    const SceneObject& object = *element.object;
    // The root's ancestors aren't in the list, so it needs its whole world transform. The others
    // are painted inside their parent's pushed place and add only their local one.
    painter_.PushPlace(isRoot
                           ? Affine::ToWorld(object)
                           : Affine::Of(object.LocalPosition(), object.LocalRotation(), object.LocalScale()));
    if (faded) painter_.PushAlpha(element.group->options.alpha);
    if (element.graphic && element.rect && element.graphic->Working())
      element.graphic->Paint(painter_, element.rect->LocalRect());
    if (element.end > index + 1) PaintBelow(element, index);
    if (faded) painter_.PopAlpha();
    painter_.PopPlace();
    return element.end;
  }

  // The clip is pushed after the element's own graphic was painted, so a mask cuts its descendants
  // but not itself.
  void PaintBelow(const Canvas::Element& element, int index) {
    bool clipped = element.mask && element.rect && element.mask->Working();
    if (clipped) painter_.PushClip(element.rect->LocalRect());
    for (int child = index + 1; child < element.end;) child = Paint(child);
    if (clipped) painter_.PopClip();
  }

  const std::vector<Canvas::Element>& elements_;
  Painter& painter_;
};

class HitFinder {
 public:
  HitFinder(const std::vector<Canvas::Element>& elements, std::vector<SceneObject*>& hits)
      : elements_(elements), hits_(hits) {}

  // `point` is local to the element's parent. Returns the next element that isn't below this one.
  int Look(int index, Vec2 point) {
    const Canvas::Element& element = elements_[size_t(index)];
    bool through = element.group && element.group->Working() && !element.group->options.blocksHits;
    Vec2 scale = element.object->LocalScale();
    // A scale of zero on either axis has no inverse, and nothing of the element would be visible
    // to hit.
    if (through || scale.x == 0 || scale.y == 0) return element.end;

    const Vec2 position = element.object->LocalPosition();
    const float rotation = element.object->LocalRotation();
    const bool onlyMoved = rotation == 0 && scale == Vec2{1, 1};  // true for nearly every element
    const Vec2 local = onlyMoved ? point - position : Affine::Of(position, rotation, scale).Inverse()(point);
    bool inside = element.rect && element.rect->LocalRect().Contains(local);
    if (inside && element.graphic && element.graphic->Working() && element.graphic->CatchesHits())
      hits_.push_back(element.object);
    // Comes after the element's own test, and keeps hits from descendants that reach outside the
    // mask.
    if (element.mask && element.mask->Working() && !inside) return element.end;
    for (int child = index + 1; child < element.end;) child = Look(child, local);
    return element.end;
  }

 private:
  const std::vector<Canvas::Element>& elements_;
  std::vector<SceneObject*>& hits_;
};

}  // namespace

Canvas* Canvas::Of(const SceneObject& object) { return object.FindInParents<Canvas>(); }

void Canvas::OnEnable() {
  auto& known = KnownCanvases();
  // Drops dead references and this canvas's earlier entry, so enabling it again doesn't list it
  // twice.
  std::erase_if(known, [this](const Ref<Canvas>& canvas) { return !canvas || canvas == this; });
  known.emplace_back(this);
}

void Canvas::Fit() {
  Vec2Int screen = App::ScreenSize();
  // An empty screen isn't remembered, so fitting is tried again on a later call.
  if (screen == fittedTo_ || screen.x <= 0 || screen.y <= 0) return;
  fittedTo_ = screen;
  if (CanvasAbove(Object())) return;
  Vec2 pixels{float(screen.x), float(screen.y)};
  // On a screen of 540 by 960 pixels with a reference width of 1080, the scale is 0.5 and the
  // rectangle becomes 1080 by 1920 units.
  float scale = pixels.x / options_.referenceWidth;
  const SceneObject* parent = Object().Parent();
  Vec2 outer = parent ? parent->WorldScale() : Vec2{1, 1};
  // The parent's world scale is divided out, so that one unit spans the same number of pixels
  // wherever the canvas hangs.
  Object().SetLocalScale({scale / outer.x, scale / outer.y});
  Vec2 center = parent ? parent->ToLocal(pixels / 2) : pixels / 2;
  Object().FindOrAdd<RectTransform>().SetPlace({.position = center, .size = pixels / scale});
}

const std::vector<Canvas::Element>& Canvas::Elements() const {
  if (listedVersion_ != Object().TreeVersion()) {
    listedVersion_ = Object().TreeVersion();
    elements_.clear();
    List(Object());
  }
  return elements_;
}

void Canvas::List(SceneObject& object) const {
  // Kept as an index because the recursion grows the vector, which can move its elements. For a
  // root with two children, the first having one child itself, the ends are 4, 3, 3 and 4 in list
  // order.
  size_t index = elements_.size();
  elements_.push_back({&object, object.Find<RectTransform>(), object.Find<Graphic>(),
                       object.Find<CanvasGroup>(), object.Find<RectMask>(), 0});
  for (int i = 0; i < object.ChildCount(); ++i) {
    SceneObject& child = object.Child(i);
    // A child that is inactive or has its own canvas is left out with everything below it.
    if (child.ActiveSelf() && !child.Find<Canvas>()) List(child);
  }
  elements_[index].end = int(elements_.size());
}

std::vector<SceneObject*> Canvas::HitsAt(Vec2 screen) const {
  std::vector<SceneObject*> hits;
  if (!HitsReach(Object().Parent())) return hits;
  const SceneObject* parent = Object().Parent();
  HitFinder(Elements(), hits).Look(0, parent ? parent->ToLocal(screen) : screen);
  // Hits were collected in drawing order, so the last one is on top.
  std::reverse(hits.begin(), hits.end());
  return hits;
}

void Canvas::Paint(Painter& painter) const {
  float alpha = AlphaAbove(Object());
  if (alpha <= 0) return;
  if (alpha != 1) painter.PushAlpha(alpha);
  ElementPainter(Elements(), painter).PaintAll();
  if (alpha != 1) painter.PopAlpha();
}

SceneObject& AddOverlayCanvas(SceneObject& parent, std::string name, int order) {
  SceneObject& object = AddRect(parent, std::move(name), RectTransform::Fill());
  object.Add<Canvas>({.order = order}).Fit();
  return object;
}

std::vector<Canvas*> OverlayCanvases() {
  std::vector<Canvas*> overlays;
  for (const Ref<Canvas>& canvas : KnownCanvases())
    if (canvas && canvas->Working()) overlays.push_back(canvas.Get());
  // Between equal orders the tree decides, which keeps the result independent of when each canvas
  // was enabled.
  std::sort(overlays.begin(), overlays.end(), [](const Canvas* a, const Canvas* b) {
    return a->Order() != b->Order() ? a->Order() < b->Order()
                                    : a->Object().TreeOrder() < b->Object().TreeOrder();
  });
  return overlays;
}

// Starts at the object itself; one enabled group that isn't interactable is enough to refuse,
// whatever the others say.
bool InteractableInTree(const SceneObject& object) {
  for (const SceneObject* at = &object; at; at = at->Parent())
    if (const auto* group = at->Find<CanvasGroup>();
        group && group->Enabled() && !group->options.interactable)
      return false;
  return true;
}

void InstallInterface(Scene& scene) {
  Pointer::Reset();
  // Added ahead of the pointer's step of the same phase, which relies on canvases that match the
  // screen.
  scene.AddStep(FramePhase::Input, [] {
    for (Canvas* canvas : OverlayCanvases()) canvas->Fit();
  });
  // The step owns the subscriptions, so they end with the scene.
  auto subscriptions = std::make_shared<std::vector<Subscription>>();
  // The release may not arrive once the application is left, so the press is dropped here and on
  // loss of focus.
  subscriptions->push_back(App::Paused.Subscribe([](bool paused) {
    if (paused) Pointer::CancelPress();
  }));
  subscriptions->push_back(App::FocusChanged.Subscribe([](bool focused) {
    if (!focused) Pointer::CancelPress();
  }));
  scene.AddStep(FramePhase::Input, [&scene, subscriptions] { StepPointer(scene); });
  scene.AddStep(FramePhase::WorldTaps, [&scene] { StepWorldTaps(scene); });
  scene.AddStep(FramePhase::Layout, [&scene] { SettleLayouts(scene); });
}

void PaintInterface([[maybe_unused]] Scene& scene, Painter& painter) {
  for (const Canvas* canvas : OverlayCanvases()) canvas->Paint(painter);
}
