#pragma once
#include "engine/core/affine.h"
#include "engine/core/color.h"
#include "engine/core/object.h"
#include "engine/draw/effects.h"

class Painter;

// Something seen in the world. Drawn by order, then the order of the tree.
class Renderable : public Component {
 public:
  explicit Renderable(int order = 0);
  ~Renderable() override;

  int Order() const { return order_; }
  void SetOrder(int order);
  bool Visible() const { return visible_; }
  void SetVisible(bool visible) { visible_ = visible; }

  virtual void Paint(Painter& painter) const = 0;  // paints in world space

 protected:
  // Local-to-world transform, cached until the object moves.
  const Affine& ToWorld() const;

 private:
  friend class WorldOrder;
  int order_;
  bool visible_ = true;
  size_t listedAt_ = 0;
  uint32_t number_ = 0;
  mutable uint32_t placeVersion_ = 0;
  mutable Affine toWorld_;
};

// Draws all working renderables of the scene in their order.
void PaintWorld(Scene& scene, Painter& painter);
