/*
 * Turns anchors, pivot, position and size into an element's local rectangle and its object's local
 * position. The setters edit the stored place and call Settle, which does the arithmetic, writes
 * the object's position and, if the rectangle around the pivot changed, refreshes the child
 * rectangles, so that a change runs down the tree. Other code may move the object directly;
 * Position finds such a move as the difference from the local position Settle wrote last, and
 * Refresh takes it into the stored place.
 */
#include "engine/ui/rect_transform.h"

#include "engine/core/guarded.h"
#include "engine/ui/layout.h"

// The pivot stays in the centre, so half the size is added and y negated: At(10, 20, 100, 50)
// gives position (60, -45).
RectTransform::Options RectTransform::At(float x, float y, float width, float height) {
  return {.anchorMin = {0, 1},
          .anchorMax = {0, 1},
          .position = {x + width / 2, -(y + height / 2)},
          .size = {width, height}};
}

RectTransform::Options RectTransform::AtBottom(float x, float y, float width, float height,
                                               float designHeight) {
  return {.anchorMin = {0, 0},
          .anchorMax = {0, 0},
          .position = {x + width / 2, designHeight - y - height / 2},
          .size = {width, height}};
}

// Size is added to the parent's, so margins count negative, and unequal ones shift the centre:
// left 20 and the rest 0 gives width -20 and x 10.
RectTransform::Options RectTransform::Fill(float left, float top, float right, float bottom) {
  return {.anchorMin = {0, 0},
          .anchorMax = {1, 1},
          .position = {(left - right) / 2, (bottom - top) / 2},
          .size = {-(left + right), -(top + bottom)}};
}

RectTransform::Options RectTransform::Centered(float width, float height, Vec2 offset) {
  return {.position = offset, .size = {width, height}};
}

RectTransform::Options RectTransform::Anchored(Vec2 anchor, Vec2 pivot, Vec2 position, Vec2 size) {
  return {.anchorMin = anchor, .anchorMax = anchor, .pivot = pivot, .position = position, .size = size};
}

Vec2 RectTransform::Position() const { return place_.position + (Object().LocalPosition() - settledAt_); }

RectTransform::Options RectTransform::Place() const {
  Options place = place_;
  place.position = Position();
  return place;
}

void RectTransform::SetPlace(const Options& place) {
  place_ = place;
  Settle();
}

void RectTransform::SetPosition(Vec2 anchored) {
  place_.position = anchored;
  Settle();
}

void RectTransform::SetSizeDelta(Vec2 size) {
  // Takes in a direct move first; Settle would otherwise put the object back at the stored
  // position.
  place_ = Place();
  place_.size = size;
  Settle();
}

void RectTransform::SetSize(Vec2 size) {
  // Settle adds the anchors' span again: 300 in a parent 400 wide with anchors 0 and 1 is stored
  // as -100.
  SetSizeDelta(size - ParentRect().size * (place_.anchorMax - place_.anchorMin));
}

void RectTransform::Refresh() {
  place_ = Place();
  Settle();
}

void RectTransform::OnParentChanged(bool stayedInWorld) {
  if (stayedInWorld) {
    // The rectangle stays in place; only its anchoring changes.
    Rect parent = ParentRect();
    place_.size = local_.size - parent.size * (place_.anchorMax - place_.anchorMin);
    place_.position = Object().LocalPosition() - AnchorPoint(parent);
  }
  // If the object did not stay in the world, its stored place is applied to the new parent
  // unchanged.
  Settle();
}

Rect RectTransform::ParentRect() const {
  const SceneObject* parent = Object().Parent();
  const RectTransform* rect = parent ? parent->Find<RectTransform>() : nullptr;
  return rect ? rect->LocalRect() : Rect{};
}

Vec2 RectTransform::AnchorPoint(const Rect& parent) const {
  Vec2 share = place_.anchorMin + (place_.anchorMax - place_.anchorMin) * place_.pivot;
  return parent.min + parent.size * share;
}

void RectTransform::Settle() {
  Rect parent = ParentRect(), before = local_;
  local_.size = parent.size * (place_.anchorMax - place_.anchorMin) + place_.size;
  local_.min = -(local_.size * place_.pivot);
  settledAt_ = AnchorPoint(parent) + place_.position;
  Object().SetLocalPosition(settledAt_);
  // A mere move ends here: local_ is relative to the pivot, and the children are placed relative
  // to this object.
  if (local_ == before) return;
  for (int i = 0; i < Object().ChildCount(); ++i)
    if (auto* child = Object().Child(i).Find<RectTransform>()) child->Refresh();
  if (local_.size == before.size) return;
  LayoutChanged(Object());
  for (IRectListener* listener : Object().FindAll<IRectListener>())
    Guarded(Object().Name(), [listener] { listener->OnRectChanged(); });
}

std::array<Vec2, 4> RectTransform::WorldCorners() const {
  Affine toWorld = Affine::ToWorld(Object());
  Vec2 low = local_.min, high = local_.Max();
  return {toWorld(low), toWorld({low.x, high.y}), toWorld(high), toWorld({high.x, low.y})};
}

Rect RectTransform::ScreenRect() const { return BoundsOf(Affine::ToWorld(Object()), local_); }

Vec2 RectTransform::ScreenToLocal(Vec2 screen) const { return Affine::ToWorld(Object()).Inverse()(screen); }

bool RectTransform::ContainsScreenPoint(Vec2 screen) const {
  Affine toScreen = Affine::ToWorld(Object());
  bool flat = toScreen.a * toScreen.d == toScreen.b * toScreen.c;  // zero scale can't be hit
  return !flat && local_.Contains(toScreen.Inverse()(screen));
}

SceneObject& AddRect(SceneObject& parent, std::string name, const RectTransform::Options& place) {
  SceneObject& object = parent.AddInactiveChild(std::move(name));
  // The object is still inactive, so this is called by hand; the rectangle is settled before
  // activation.
  object.Add<RectTransform>(place).Refresh();
  object.SetActive(true);
  return object;
}

RectTransform& RectOf(const SceneObject& object) { return object.Get<RectTransform>(); }
