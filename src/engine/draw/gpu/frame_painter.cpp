/*
 * Turns the calls made by a paint callback into a list of textured quads, grouped into runs. Each
 * shape goes through the current transform, clip and alpha, the last entries of three stacks that
 * PaintFrame resets, then through Add, which lets RunFor extend the last run or begin another.
 * Pictures that aren't loaded are left out and noted as missing; PaintFrame fetches them and calls
 * the callback again. Upright picture pieces are also recorded with their coverage in `sheets_`,
 * which the trimmer gets together with the list.
 */
#include "engine/draw/gpu/frame_painter.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

// Premultiplies, with red in the lowest byte. White at alpha 0.5 becomes 0x80808080. Zero alpha
// packs to 0, which callers take as a sign to draw nothing.
uint32_t Pack(const Color& color, float alpha) {
  float a = Clamp01(color.a * alpha);
  auto byte = [](float value) { return uint32_t(Clamp01(value) * 255 + 0.5f); };
  return byte(color.r * a) | byte(color.g * a) << 8 | byte(color.b * a) << 16 | byte(a) << 24;
}

bool Upright(const Affine& place) { return place.b == 0 && place.c == 0; }
// The length of a unit step along x after the transform. A step that becomes (3, 4) gives 5.
float WidthScale(const Affine& place) {
  return Upright(place) ? std::abs(place.a) : std::hypot(place.a, place.b);
}
float HeightScale(const Affine& place) {
  return Upright(place) ? std::abs(place.d) : std::hypot(place.c, place.d);
}
// Halves go up for negative values too, so -2.5 becomes -2 and rounding acts alike on both sides
// of zero.
float Whole(float value) { return std::floor(value + 0.5f); }

}  // namespace

bool FramePainter::PaintFrame(Vec2Int screen, FrameFlow flow, const std::function<void()>& paint) {
  // The previous frame moves to `last_` for the comparison below, and the older list is cleared
  // and refilled, which reuses its memory.
  std::swap(list_, last_);
  const bool resized = std::exchange(screen_, screen) != screen;
  atlas_.BeginFrame(screen.x);
  pictures_.BeginFrame(flow, float(screen.x) / 1080);
  glyphs_.BeginFrame(flow);
  // `paint` can run several times in a frame, so each pass starts with an empty list and fresh
  // stacks. The callback must be repeatable.
  const auto paintOnce = [&] {
    ClearList();
    pictures_.ForgetMissing();
    places_.assign(1, {});
    clips_.assign(1, {0, 0, screen.x, screen.y});
    alphas_.assign(1, 1);
    paint();
  };
  paintOnce();
  picturesWaitedFor_ = pictures_.MissingCount();
  // Fetched pictures can reveal others that are missing, so passes repeat until none is left or
  // nothing more can be fetched. A live flow settles for one more pass.
  while (pictures_.MissingCount() > 0 && pictures_.FetchMissing()) {
    paintOnce();
    if (flow.live) break;
  }
  // TakeChanged stands first so that short-circuiting never skips it.
  const bool changed = glyphs_.TakeChanged() || resized || picturesWaitedFor_ > 0 || !list_.SameAs(last_);
  if (changed) trimmer_.Trim(list_, sheets_, screen, visible_);
  pictures_.StepPreloads();
  return changed;
}

// Also called in the middle of a pass, when an opaque picture hides all that came before.
// `sheets_` holds indices into the quads, so both are cleared together, and crisp pictures missing
// below no longer matter.
void FramePainter::ClearList() {
  crispIncomplete_ = false;
  list_.Clear();
  sheets_.clear();
}

void FramePainter::PushClip(const Rect& area) {
  Rect pixels = BoundsOf(places_.back(), area);
  const PixelRect& outer = clips_.back();
  PixelRect clip{
      std::max(outer.left, int(Whole(pixels.min.x))), std::max(outer.bottom, int(Whole(pixels.min.y))),
      std::min(outer.right, int(Whole(pixels.Max().x))), std::min(outer.top, int(Whole(pixels.Max().y)))};
  // An area outside the outer clip would end up with its edges reversed. With an outer clip of 0
  // to 100, an area from 120 to 150 gives left 120 and right 100, and right is raised to 120: an
  // empty clip.
  clip.right = std::max(clip.right, clip.left);
  clip.top = std::max(clip.top, clip.bottom);
  clips_.push_back(clip);
}

// Hidden pictures are not loaded. That includes those without a finite size, which can't be rasterised.
bool FramePainter::Hidden(const Rect& area) const {
  Rect pixels = BoundsOf(places_.back(), area);
  // The sum is infinite or NaN if either size is, so one test does for both.
  if (!std::isfinite(pixels.size.x + pixels.size.y)) return true;
  const PixelRect& clip = clips_.back();
  return pixels.min.x >= float(clip.right) || pixels.Max().x <= float(clip.left) ||
         pixels.min.y >= float(clip.top) || pixels.Max().y <= float(clip.bottom);
}

FramePainter::Look FramePainter::LookOf(const Style& style) {
  Look look{Pack(style.tint, alphas_.back()), -1};
  if (!style.effects || style.effects->Plain() || look.color == 0) return look;
  // Only the latest entry is compared. Consecutive pieces with equal effects thus share an index,
  // which RunFor needs to put them in one run.
  if (list_.effects.empty() || list_.effects.back() != *style.effects)
    list_.effects.push_back(*style.effects);
  look.effects = int(list_.effects.size()) - 1;
  return look;
}

bool FramePainter::CoversScreen(const Rect& area, const Look& look) const {
  constexpr float Tolerance = 0.5f;  // pixels
  // Effects must fail here: when the picture is opaque, Filled clears the list with its effects,
  // and the index in `look` would point at nothing.
  if (look.color >> 24 != 255 || look.effects >= 0 || !Upright(places_.back())) return false;
  const Rect pixels = BoundsOf(places_.back(), area);
  return clips_.back() == clips_.front() && pixels.min.x < Tolerance && pixels.min.y < Tolerance &&
         pixels.Max().x > float(screen_.x) - Tolerance && pixels.Max().y > float(screen_.y) - Tolerance;
}

// Finds the picture's place in its texture as fractions of the page. An empty picture gives
// default Texels, drawn as plain colour, whereas nullopt means that the picture isn't available in
// this pass.
std::optional<FramePainter::Texels> FramePainter::Load(const Picture& picture, float pixelWidth) {
  if (!picture) return Texels{};
  const PictureCache::Drawing* found = pictures_.Find(FindPicture(picture), pixelWidth);
  if (!found) {
    crispIncomplete_ |= crisp_;
    return std::nullopt;
  }
  const PictureCache::Drawing& drawing = *found;
  Vec2 texel = atlas_.Texel(drawing.slot.page), from{float(drawing.slot.x), float(drawing.slot.y)};
  return Texels{drawing.slot.page, from * texel, (from + drawing.size) * texel, found};
}

void FramePainter::Image(const Picture& picture, const Rect& area, const Style& style) {
  Filled(picture, area, 1, style);
}

// `amount` crops from the right instead of squeezing: 0.25 shows the first quarter of the picture
// on the first quarter of the area. With flipX both are mirrored, so it fills from the right.
void FramePainter::Filled(const Picture& picture, const Rect& area, float amount, const Style& style) {
  Look look = LookOf(style);
  if (look.color == 0 || amount <= 0 || Hidden(area)) return;
  if (picture && !FindPicture(picture).exists) return Placeholder(FindPicture(picture), area);
  const float pixelWidth = std::abs(area.size.x) * WidthScale(places_.back());
  std::optional<Texels> texels = Load(picture, pixelWidth);
  const bool opaque = texels && (!texels->drawing || texels->drawing->coverage.Opaque());
  const bool covers = amount >= 1 && CoversScreen(area, look);
  if (covers && (opaque || !texels)) {
    // What lies below is neither drawn nor waited for. A missing picture may turn out opaque, so it is
    // fetched alone first.
    pictures_.ForgetMissing();
    if (opaque) ClearList();
    // Looked up again because forgetting the missing pictures also dropped this one's own request.
    texels = Load(picture, pixelWidth);
  }
  if (!texels) return;
  const Rect part{{0, 0}, {Clamp01(amount), 1}};
  Piece(*texels, area, part, part, style.flipX, look);
  // The list was cleared just before, so the piece is the first quad of the first run, as
  // NoteGround expects.
  if (covers && opaque && texels->drawing) NoteGround(texels->drawing->size);
}

void FramePainter::NoteGround(Vec2 drawn) {
  const DrawList::Quad& quad = list_.quads.front();
  const Vec2 corner = quad[0].place;
  DrawList::Run& run = list_.runs.front();
  run.ground = true;
  // Exact means that the upper left corner lies on a whole pixel and the quad has the size of the
  // drawn picture. 1080 by 1920 pixels from (0, 1920) must end at (1080, 0). A mirrored picture
  // fails, since its first corner is on the right.
  run.exact =
      corner == Vec2{Whole(corner.x), Whole(corner.y)} && quad[2].place == corner + Vec2{drawn.x, -drawn.y};
}

void FramePainter::Sliced(const Picture& picture, const Rect& area, const Border& border, float scale,
                          const Style& style) {
  if (!picture || border == Border{}) return Image(picture, area, style);
  Look look = LookOf(style);
  if (look.color == 0 || area.size.x <= 0 || area.size.y <= 0 || Hidden(area)) return;
  const PictureFile& file = FindPicture(picture);
  if (!file.exists) return Placeholder(file, area);

  // Borders that don't fit shrink together.
  float wide = (border.left + border.right) * scale, high = (border.top + border.bottom) * scale;
  // Both axes share the smaller factor, so corners keep their proportions. Borders of 60 and 60 in
  // an area 90 wide shrink to 0.75. The 0.001 avoids a division by zero when an axis has no
  // borders.
  float shrink = std::min({1.0f, area.size.x / std::max(wide, 0.001f), area.size.y / std::max(high, 0.001f)});
  Vec2 unit = Vec2{scale * shrink / area.size.x, scale * shrink / area.size.y};
  // The cuts are fractions of the area and of the file. Borders of 20 at scale 1 cut an area 100
  // wide at 0.2 and 0.8, and a file 60 wide at 1/3 and 2/3, so the middle is stretched.
  const float toX[] = {0, border.left * unit.x, 1 - border.right * unit.x, 1};
  const float toY[] = {0, border.top * unit.y, 1 - border.bottom * unit.y, 1};
  const float fromX[] = {0, border.left / file.size.x, 1 - border.right / file.size.x, 1};
  const float fromY[] = {0, border.top / file.size.y, 1 - border.bottom / file.size.y, 1};

  // Loaded at the scale of the borders, not of the whole area, because the corners are what is
  // shown unstretched.
  const std::optional<Texels> texels =
      Load(picture, file.size.x * scale * shrink * WidthScale(places_.back()));
  if (!texels) return;
  // A missing border leaves its column or row without extent, and the test below drops those
  // pieces.
  for (int y = 0; y < 3; ++y)
    for (int x = 0; x < 3; ++x)
      if (toX[x + 1] > toX[x] && toY[y + 1] > toY[y])
        Piece(*texels, area, {{toX[x], toY[y]}, {toX[x + 1] - toX[x], toY[y + 1] - toY[y]}},
              {{fromX[x], fromY[y]}, {fromX[x + 1] - fromX[x], fromY[y + 1] - fromY[y]}}, style.flipX, look);
}

void FramePainter::Tiled(const Picture& picture, const Rect& area, Vec2 tile, const Style& style) {
  Look look = LookOf(style);
  if (look.color == 0 || tile.x <= 0 || tile.y <= 0 || area.size.x <= 0 || area.size.y <= 0 || Hidden(area))
    return;
  if (picture && !FindPicture(picture).exists) return Placeholder(FindPicture(picture), area);
  const std::optional<Texels> texels = Load(picture, tile.x * WidthScale(places_.back()));
  if (!texels) return;
  Vec2 step{tile.x / area.size.x, tile.y / area.size.y};
  // Rounding can leave the last tile's end just short of 1, which would add an invisible row or
  // column.
  constexpr float Sliver = 0.001f;
  for (int row = 0; float(row) * step.y < 1 - Sliver; ++row)
    for (int column = 0; float(column) * step.x < 1 - Sliver; ++column) {
      // The last tile is cropped, not squeezed. Tiles of 40 in an area of 100 begin at 0, 0.4 and
      // 0.8, and the third shows half its picture.
      Vec2 at{float(column) * step.x, float(row) * step.y};
      Vec2 size{std::min(step.x, 1 - at.x), std::min(step.y, 1 - at.y)};
      Piece(*texels, area, {at, size}, {{0, 0}, {size.x / step.x, size.y / step.y}}, style.flipX, look);
    }
}

// A conspicuous placeholder that names the missing picture.
void FramePainter::Placeholder(const PictureFile& picture, const Rect& area) {
  // An empty picture skips the check for existence in Filled, so this can't call itself without
  // end.
  Image({}, area, {.tint = Color::Hex(0xff00ff)});
  float size = std::min(area.size.y, area.size.x) / 5;
  if (size * HeightScale(places_.back()) < 4) return;
  TextStyle style{.size = size, .color = Color::Black, .rich = false, .minSize = size / 4};
  Text(TextLayout::Make(picture.path, style, area.size), area.Center(), 1);
}

// Draws the part `what` of the picture onto the part `where` of the area. Both are fractions from
// the top, while places count upwards, hence the 1 - y below.
void FramePainter::Piece(const Texels& texels, const Rect& area, const Rect& where, const Rect& what,
                         bool flipX, const Look& look) {
  const Affine& place = places_.back();
  float left = area.min.x + where.min.x * area.size.x, right = area.min.x + where.Max().x * area.size.x;
  float top = area.min.y + area.size.y * (1 - where.min.y),
        bottom = area.min.y + area.size.y * (1 - where.Max().y);
  // Mirrors about the area's middle. In an area from 0 to 100, a piece from 0 to 20 runs from 100
  // to 80, which moves it to the other side and reverses its pixels.
  if (flipX) {
    left = 2 * area.min.x + area.size.x - left;
    right = 2 * area.min.x + area.size.x - right;
  }
  Vec2 corners[4] = {place({left, top}), place({right, top}), place({right, bottom}), place({left, bottom})};
  if (crisp_ && Upright(place))
    for (Vec2& corner : corners) corner = {Whole(corner.x), Whole(corner.y)};
  Vec2 size = texels.to - texels.from;
  Vec2 from = texels.from + what.min * size, to = texels.from + what.Max() * size;
  const auto share = [](float value) { return uint16_t(Clamp01(value) * 65535); };
  // Effects get the position within the area, not within the picture, so they run once across all
  // slices or tiles.
  const uint16_t x[2] = {share(where.min.x), share(where.Max().x)},
                 y[2] = {share(where.min.y), share(where.Max().y)};
  const DrawList::Quad quad{{{corners[0], from, look.color, x[0], y[0]},
                             {corners[1], {to.x, from.y}, look.color, x[1], y[0]},
                             {corners[2], to, look.color, x[1], y[1]},
                             {corners[3], {from.x, to.y}, look.color, x[0], y[1]}}};
  // The index is that of the quad just added, so nothing may be recorded when Add clipped it away.
  // The coverage is kept by pointer and has to outlive the trimming.
  if (Add(quad, texels.page, look.effects) && Upright(place) && what.size.x > 0)
    sheets_.push_back(
        {int(list_.quads.size()) - 1, texels.drawing ? &texels.drawing->coverage : &Coverage::Solid(), what});
}

bool FramePainter::Add(const DrawList::Quad& quad, int page, int effects) {
  // RunFor comes before the quad is stored, as a new run takes the current number of quads as its
  // first index.
  DrawList::Run* run = RunFor(page, effects, DrawList::BoundsOf(quad));
  if (!run) return false;
  ++run->quads;
  DrawList::Quad& added = list_.quads.emplace_back(quad);
  if (page < 0) {
    // Plain colour samples the middle of the white corner, two texels from its edges, so filtering
    // reads nothing but white.
    const Vec2 middle = atlas_.Texel(run->page) * (Atlas::WhiteCorner / 2.0f);
    for (DrawList::Corner& corner : added) corner.texel = middle;
  }
  return true;
}

void FramePainter::Quads(std::span<const Vertex> corners) {
  // A remainder of fewer than four corners is ignored.
  for (; corners.size() >= 4; corners = corners.subspan(4)) {
    DrawList::Quad quad{};
    for (size_t i = 0; i < 4; ++i) {
      quad[i].place = places_.back()(corners[i].place);
      quad[i].color = Pack(corners[i].color, alphas_.back());
    }
    Add(quad, -1, -1);
  }
}

void FramePainter::Text(const TextLayout& layout, Vec2 center, float alpha) {
  float pixelSize = layout.style.size * HeightScale(places_.back());
  if (layout.glyphs.empty() || alpha <= 0 || pixelSize < 1) return;
  // The size and scale are kept in members that GlyphPass reads, so they must be set before the
  // passes.
  textSize_ = glyphs_.ChooseSize(pixelSize, layout.style.bold);
  textScale_ = pixelSize / textSize_;
  // Sizes are rounded to a quarter pixel; smaller differences are invisible.
  if (std::abs(textSize_ - pixelSize) <= 0.13f) textScale_ = 1;
  // The shadow is grown like the outline and drawn first, then the outline and the letters on top.
  float outline = layout.style.outline / 2 * textSize_;
  if (layout.style.shadow != Vec2{})
    GlyphPass(layout, center + layout.style.shadow, outline, &layout.style.shadowColor, alpha);
  if (outline > 0) GlyphPass(layout, center, outline, &layout.style.outlineColor, alpha);
  GlyphPass(layout, center, 0, nullptr, alpha);
}

void FramePainter::GlyphPass(const TextLayout& layout, Vec2 offset, float outline, const Color* color,
                             float alpha) {
  const Affine& place = places_.back();
  bool upright = Upright(place) && place.a > 0 && place.d > 0, sharp = upright && textScale_ == 1;
  alpha *= alphas_.back();
  // Small text needs subpixel positions, or its spacing looks uneven.
  constexpr float SmallText = 24, Shifts = 4;
  bool shifted = sharp && textSize_ < SmallText;
  float unit = 1 / HeightScale(place) * textScale_;  // of a drawn glyph's pixels, in the text's own units

  for (const TextLayout::Glyph& glyph : layout.glyphs) {
    // A pass colour replaces the glyph's own but keeps its alpha, so faded letters have faded
    // shadows and outlines.
    Color paint = color ? color->WithAlpha(color->a * glyph.color.a) : glyph.color;
    uint32_t packed = Pack(paint, alpha);
    if (packed == 0) continue;
    Vec2 origin = place(offset + glyph.place);
    float shift = 0;
    if (shifted) {
      // Splits x into a whole pixel and a quarter drawn into the glyph: 10.3 becomes 10 and 0.25,
      // and 10.9 becomes 11 and 0. Four shifts limit the variants of a glyph.
      float quarters = std::floor(origin.x * Shifts + 0.5f) / Shifts;
      shift = quarters - std::floor(quarters);
      origin.x = quarters - shift;
    }
    const GlyphCache::Glyph& drawn = glyphs_.Find(glyph.character, glyph.bold, textSize_, outline, shift);
    if (drawn.empty) {
      crispIncomplete_ |= crisp_ && drawn.skipped;
      continue;
    }
    Vec2 size{float(drawn.slot.width), float(drawn.slot.height)};
    Vec2 corners[4];
    if (upright) {
      // At scale 1 a whole origin puts each texel on one pixel, so filtering doesn't blur the
      // letters.
      if (sharp) origin = {Whole(origin.x), Whole(origin.y)};
      float left = origin.x + drawn.left * textScale_, top = origin.y + drawn.top * textScale_;
      float right = left + size.x * textScale_, bottom = top - size.y * textScale_;
      corners[0] = {left, top}, corners[1] = {right, top}, corners[2] = {right, bottom},
      corners[3] = {left, bottom};
    } else {
      // Turned text is laid out in its own units first, so that the transform turns the glyph's
      // box too.
      Vec2 at = offset + glyph.place + Vec2{drawn.left, drawn.top} * unit,
           far = at + Vec2{size.x, -size.y} * unit;
      corners[0] = place(at), corners[1] = place({far.x, at.y});
      corners[2] = place(far), corners[3] = place({at.x, far.y});
    }
    Vec2 texel = atlas_.Texel(drawn.slot.page);
    Vec2 from = Vec2{float(drawn.slot.x), float(drawn.slot.y)} * texel, to = from + size * texel;
    Add({{{corners[0], from, packed},
          {corners[1], {to.x, from.y}, packed},
          {corners[2], to, packed},
          {corners[3], {from.x, to.y}, packed}}},
        drawn.slot.page, -1);
  }
}

DrawList::Run* FramePainter::RunFor(int page, int effects, const PixelBounds& bounds) {
  const PixelRect& clip = clips_.back();
  if (bounds.Within(clip).Area() == 0) return nullptr;
  // A shape wholly inside its clip needs no clipping, so it can join its neighbours' run.
  bool free = bounds.Inside(clip);
  if (!list_.runs.empty()) {
    // Only the last run can grow, since joining an earlier one would change what covers what. A
    // ground run stays alone, as its flags describe a single picture.
    DrawList::Run& last = list_.runs.back();
    bool fits = !last.ground && (last.clip == clip || (free && bounds.Inside(last.clip)));
    if (fits && last.effects == effects && (page < 0 || last.page == page)) return &last;
  }
  // Plain colour fits any page, so it stays on the last run's and avoids a change of texture.
  if (page < 0) page = list_.runs.empty() ? atlas_.AnyPage() : list_.runs.back().page;
  PixelRect whole{0, 0, screen_.x, screen_.y};
  // An unclipped shape gets the whole screen as its clip, so later ones that need no clipping can
  // join whatever clip is current.
  return &list_.runs.emplace_back(
      DrawList::Run{page, effects, free ? whole : clip, int(list_.quads.size()), 0});
}
