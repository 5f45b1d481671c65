#pragma once
#include "engine/core/color.h"
#include "engine/core/object.h"
#include "engine/draw/effects.h"

class Painter;

// Something seen in the world. Drawn by layer, then order, then the order of the tree.
class Renderable : public Component {
 public:
  int Layer() const { return layer_; }
  int Order() const { return order_; }
  void SetLayer(int layer) { layer_ = layer; }
  void SetOrder(int order) { order_ = order; }
  bool Visible() const { return visible_; }
  void SetVisible(bool visible) { visible_ = visible; }

  virtual Rect WorldBounds() const = 0;
  virtual void Paint(Painter& painter) const = 0;  // the painter's place is the world's

 protected:
  int layer_ = 0, order_ = 0;
  bool visible_ = true;
};

// Draws all working renderables of the scene in their order.
void PaintWorld(Scene& scene, Painter& painter);
