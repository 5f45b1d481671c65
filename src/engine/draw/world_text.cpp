#include "engine/draw/world_text.h"

#include "engine/draw/painter.h"

WorldText::WorldText(Options look) : text_(std::move(look.text)), style_(look.style) {
  order_ = look.order;
  layer_ = look.layer;
  style_.wrap = false;
}

void WorldText::SetText(std::string text) {
  if (text == text_) return;
  text_ = std::move(text);
  stale_ = true;
}

void WorldText::SetStyle(const TextStyle& style) {
  TextStyle unwrapped = style;
  unwrapped.wrap = false;
  if (unwrapped == style_) return;
  style_ = unwrapped;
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
  painter.Text(Layout(), {}, alpha_);
  painter.PopPlace();
}

std::unique_ptr<Component> WorldText::Copy() const {
  auto copy = std::make_unique<WorldText>(Options{text_, style_});
  copy->alpha_ = alpha_;
  copy->CopyDrawSettings(*this);
  return copy;
}
