#pragma once
#include "engine/core/affine.h"
#include "engine/core/color.h"
#include "engine/core/object.h"
#include "engine/draw/effects.h"

class Painter;

// Something seen in the world. Drawn by layer, then order, then the order of the tree.
class Renderable : public Component {
 public:
  Renderable();
  ~Renderable() override;

  int Layer() const { return layer_; }
  int Order() const { return order_; }
  void SetLayer(int layer);
  void SetOrder(int order);
  bool Visible() const { return visible_; }
  void SetVisible(bool visible) { visible_ = visible; }

  virtual Rect WorldBounds() const = 0;
  virtual void Paint(Painter& painter) const = 0;  // paints in world space

 protected:
  // Local-to-world transform, cached until the object moves.
  const Affine& ToWorld() const;
  // For Copy(): takes over layer, order and visibility.
  void CopyDrawSettings(const Renderable& original);

  int layer_ = 0, order_ = 0;
  bool visible_ = true;

 private:
  friend class WorldOrder;
  size_t listedAt_ = 0;
  uint32_t number_ = 0;
  mutable uint32_t placeVersion_ = 0;
  mutable Affine toWorld_;
};

// Draws all working renderables of the scene in their order.
void PaintWorld(Scene& scene, Painter& painter);

// The axis-aligned bounds of a transformed area.
Rect BoundsOf(const Affine& toWorld, const Rect& area);
