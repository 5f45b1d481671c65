/*
 * Paints pictures and texts into their rectangles and tells the layouts how large they would like
 * to be. An image reads its options anew at each painting, so only a new picture has to report a
 * layout change. A label caches two results, the glyph layout for a rectangle size and the
 * preferred size for a width. Its setters drop what they make stale, and the next reader computes
 * it again.
 */
#include "engine/ui/graphic.h"

#include <algorithm>

#include "engine/core/text.h"
#include "engine/draw/picture_info.h"
#include "engine/ui/layout.h"

namespace {

// The largest area of the picture's shape that fits.
Rect KeepShape(const Rect& area, Vec2 shape) {
  // A shape without width or height can't be scaled and would divide by zero below.
  if (shape.x <= 0 || shape.y <= 0) return area;
  // The smaller ratio makes both sides fit: a 50 x 50 shape in a 200 x 100 area gets min(4, 2) = 2
  // and becomes 100 x 100, centred.
  Vec2 size = shape * std::min(area.size.x / shape.x, area.size.y / shape.y);
  return {area.Center() - size / 2, size};
}

}  // namespace

void Image::SetPicture(Picture picture) {
  if (look.picture == picture) return;
  look.picture = std::move(picture);
  LayoutChanged(Object());
}

void Image::Paint(Painter& painter, const Rect& area) const {
  if (look.color.a <= 0 || area.size.x <= 0 || area.size.y <= 0) return;
  const Rect place = look.keepAspect && look.picture ? KeepShape(area, PictureSize(look.picture)) : area;
  if (look.outline > 0) {
    // The outline is the picture in one colour, offset in eight directions.
    const Effects rim{.flashStrength = 1, .flashColor = look.outlineColor};
    // Normalizing keeps diagonal copies as far away as straight ones: an outline of 4 moves them
    // by about 2.8 on each axis. The copies are painted first, so that the picture itself covers
    // their middle.
    for (int x = -1; x <= 1; ++x)
      for (int y = -1; y <= 1; ++y)
        if (x != 0 || y != 0)
          PaintAt(painter, {place.min + Vec2{float(x), float(y)}.Normalized() * look.outline, place.size},
                  {.tint = Color::White.WithAlpha(look.color.a), .effects = &rim});
  }
  PaintAt(painter, place, {.tint = look.color, .effects = effects.Plain() ? nullptr : &effects});
}

void Image::PaintAt(Painter& painter, const Rect& place, const Painter::Style& style) const {
  switch (look.mode) {
    case Mode::Simple:
      return painter.Image(look.picture, place, style);
    case Mode::Sliced:
      return painter.Sliced(look.picture, place, look.border, look.borderScale, style);
    case Mode::Tiled:
      return painter.Tiled(look.picture, place, look.tile, style);
    case Mode::Filled:
      // An amount of zero or less paints nothing, and one above 1 counts as full.
      if (look.amount > 0) painter.Filled(look.picture, place, std::min(look.amount, 1.0f), style);
  }
}

Vec2 Image::PreferredSize() const { return look.picture ? PictureSize(look.picture) : Vec2{}; }

void Label::SetText(std::string text) {
  if (look_.text == text) return;
  look_.text = std::move(text);
  InvalidateLayout();
}

void Label::SetStyle(const TextStyle& style) {
  if (look_.style == style) return;
  look_.style = style;
  InvalidateLayout();
}

void Label::SetColor(Color color) {
  // Alpha is applied when painting: a fading text isn't laid out anew each frame.
  if (look_.style.color.WithAlpha(1) != color.WithAlpha(1)) laidOutFor_ = {-1, -1};
  look_.style.color = color;
}

void Label::InvalidateLayout() {
  // Negative sizes stand for "nothing cached", so the next comparison with the real rectangle
  // fails and computes anew.
  laidOutFor_ = {-1, -1};
  measuredFor_ = -1;
  LayoutChanged(Object());
}

const TextLayout& Label::Layout() const {
  Vec2 area = Get<RectTransform>().Size();
  if (area != laidOutFor_) {
    laidOutFor_ = area;
    TextStyle style = look_.style;
    // The cached layout is opaque; Paint passes the present alpha separately.
    style.color.a = 1;
    layout_ = TextLayout::Make(look_.text, style, area);
  }
  return layout_;
}

void Label::Paint(Painter& painter, const Rect& area) const {
  if (look_.text.empty() || look_.style.color.a <= 0) return;
  painter.Text(Layout(), area.Center(), look_.style.color.a);
}

Vec2 Label::PreferredSize() const {
  float width = Get<RectTransform>().Size().x;
  // Only the width is the key, because the result doesn't depend on the present height.
  if (width != measuredFor_) {
    measuredFor_ = width;
    preferred_ = TextLayout::Measure(look_.text, look_.style);
    // For a text 300 wide in a rectangle 200 wide, the result keeps x = 300 but takes the height
    // of the text wrapped at 200. A width of zero can't be wrapped in, so the unwrapped height
    // stays.
    if (look_.style.wrap && width > 0 && width < preferred_.x)
      preferred_.y = TextLayout::Measure(look_.text, look_.style, width).y;
  }
  return preferred_;
}

std::string Label::VisibleText() const {
  const TextLayout& layout = Layout();
  std::u32string text = ToCodePoints(TextLayout::Plain(look_.text, look_.style));
  // White space has no glyphs, so count only the other characters.
  size_t shown = layout.glyphs.size() - (layout.cut && !layout.glyphs.empty() ? 1 : 0), end = 0;
  for (size_t seen = 0; end < text.size(); ++end) {
    if (IsBlank(FromCodePoints(text.substr(end, 1)))) continue;
    if (seen++ == shown) break;
  }
  return FromCodePoints(text.substr(0, end)) + (layout.cut ? "…" : "");
}
