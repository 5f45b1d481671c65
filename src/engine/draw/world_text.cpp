/*
 * Draws a text in the world from a cached layout, which changes of text or colour mark stale and
 * the next call for bounds or painting rebuilds.
 */
#include "engine/draw/world_text.h"

#include "engine/draw/painter.h"

void WorldText::SetText(std::string text) {
  if (text == text_) return;
  text_ = std::move(text);
  stale_ = true;
}

void WorldText::SetColor(Color color) {
  if (color == style_.color) return;
  style_.color = color;
  stale_ = true;
}

const TextLayout& WorldText::Layout() const {
  if (stale_) layout_ = TextLayout::Make(text_, style_, {});
  stale_ = false;
  return layout_;
}

Rect WorldText::WorldBounds() const {
  Vec2 size = Layout().size;
  return BoundsOf(ToWorld(), {-(size / 2), size});
}

void WorldText::Paint(Painter& painter) const {
  if (text_.empty() || alpha_ <= 0) return;
  painter.PushPlace(ToWorld());
  // Alpha is applied here and not in the layout, so fading doesn't rebuild it.
  painter.Text(Layout(), {}, alpha_);
  painter.PopPlace();
}
