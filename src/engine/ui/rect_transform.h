#pragma once
#include <array>
#include <string>

#include "engine/core/affine.h"
#include "engine/core/object.h"

// Called on components of an object whose rectangle changed its size; may come before their creation.
class IRectListener {
 public:
  virtual ~IRectListener() = default;
  virtual void OnRectChanged() = 0;
};

// Where an element of the interface lies: held by anchors (fractions of the parent's rectangle, y grows
// upward), its pivot at `position` from them. `size` is added to what the anchors span. Every setter takes
// effect at once, down the tree; the object's local position follows from it.
class RectTransform : public Component {
 public:
  struct Options {
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
    Vec2 position, size{100, 100};
  };
  RectTransform() = default;
  explicit RectTransform(Options place) : place_(place) {}

  // As the drawings measure: from the upper left corner of the parent, y down.
  static Options At(float x, float y, float width, float height);
  // The same numbers, but kept at that distance from the lower edge of a parent that is `designHeight` high
  // in the drawing: for taller screens.
  static Options AtBottom(float x, float y, float width, float height, float designHeight = 1920);
  static Options Fill(float left = 0, float top = 0, float right = 0, float bottom = 0);
  static Options Centered(float width, float height, Vec2 offset = {});
  static Options Anchored(Vec2 anchor, Vec2 pivot, Vec2 position, Vec2 size);

  Options Place() const;
  void SetPlace(const Options& place);
  void SetPosition(Vec2 anchored);
  void SetSizeDelta(Vec2 size);
  void SetSize(Vec2 size);  // whatever the anchors span
  Vec2 Position() const;    // also right when the object was moved by its world or local place

  Vec2 Size() const { return local_.size; }
  const Rect& LocalRect() const { return local_; }  // around the pivot
  std::array<Vec2, 4> WorldCorners() const;         // lower left, upper left, upper right, lower right
  // Pixels from the lower left of the screen, which are the world units of the interface.
  Rect ScreenRect() const;
  bool ContainsScreenPoint(Vec2 screen) const;
  Vec2 ScreenToLocal(Vec2 screen) const;

  // Recomputes size and position. Needed only after adding the component to an inactive object.
  void Refresh();

 private:
  void OnCreate() override { Refresh(); }
  void OnParentChanged(bool stayedInWorld) override;
  Rect ParentRect() const;
  Vec2 AnchorPoint(const Rect& parent) const;
  void Settle();
  Options place_;
  Rect local_{{-50, -50}, {100, 100}};
  Vec2 settledAt_;  // the local position last derived from the anchors; detects direct moves
};

// Adds a child with a RectTransform.
SceneObject& AddRect(SceneObject& parent, std::string name, const RectTransform::Options& place = {});
RectTransform& RectOf(const SceneObject& object);
