#pragma once
#include <cstdint>

#include "engine/draw/gpu/atlas.h"
#include "engine/draw/gpu/draw_list.h"

// Hands a draw list to OpenGL ES 3.0. One shader draws texture × tint; a slower one adds flash and dissolve.
class GlRenderer {
 public:
  GlRenderer();  // needs a current context
  ~GlRenderer();
  GlRenderer(const GlRenderer&) = delete;
  GlRenderer& operator=(const GlRenderer&) = delete;

  bool Ready() const { return plain_ != 0 && withEffects_ != 0; }
  // Onto `size` pixels of the surface, `left` pixels from its edge.
  void Draw(const DrawList& list, const Atlas& atlas, Vec2Int size, int left);

 private:
  void GrowIndices(int quads);
  void UseEffects(const Effects* effects);

  uint32_t plain_ = 0, withEffects_ = 0, array_ = 0, corners_ = 0, indices_ = 0, unsmoothed_ = 0;
  int indexedQuads_ = 0;
  int flash_ = -1, dissolve_ = -1, edgeColor_ = -1;
};
