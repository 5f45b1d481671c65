#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "engine/draw/gpu/atlas.h"
#include "engine/draw/gpu/draw_list.h"
#include "engine/draw/gpu/glyph_cache.h"
#include "engine/draw/gpu/overdraw_trimmer.h"
#include "engine/draw/gpu/picture_cache.h"
#include "engine/draw/painter.h"

// Turns paint calls into a draw list. The outermost space is the screen in pixels, y upward.
class FramePainter : public Painter {
 public:
  FramePainter() : pictures_(atlas_), glyphs_(atlas_) {}

  // Builds the draw list. When `paint` needs pictures that aren't in the atlas yet, it runs again once they
  // are. Returns whether the frame looks different from the previous one.
  bool PaintFrame(Vec2Int screen, FrameFlow flow, const std::function<void()>& paint);
  // Snaps edges to whole pixels: sharp for the interface, but jittery for moving world objects.
  void SetCrisp(bool crisp) { crisp_ = crisp; }
  int PicturesWaitedFor() const { return picturesWaitedFor_; }  // in the last frame
  bool Incomplete() const { return pictures_.MissingCount() > 0 || glyphs_.SkippedAny(); }
  // Whether crisp parts, that is the interface, lack something in the last frame.
  bool CrispIncomplete() const { return crispIncomplete_; }
  bool Loading() const { return pictures_.Busy() || glyphs_.SkippedAny(); }

  const DrawList& List() const { return visible_; }
  const Atlas& Textures() const { return atlas_; }

  void PushPlace(const Affine& toOuter) override { places_.push_back(places_.back() * toOuter); }
  void PopPlace() override { places_.pop_back(); }
  void PushClip(const Rect& area) override;
  void PopClip() override { clips_.pop_back(); }
  void PushAlpha(float alpha) override { alphas_.push_back(alphas_.back() * Clamp01(alpha)); }
  void PopAlpha() override { alphas_.pop_back(); }

  void Image(const Picture& picture, const Rect& area, const Style& style) override;
  void Filled(const Picture& picture, const Rect& area, float amount, const Style& style) override;
  void Sliced(const Picture& picture, const Rect& area, const Border& border, float scale,
              const Style& style) override;
  void Tiled(const Picture& picture, const Rect& area, Vec2 tile, const Style& style) override;
  void Text(const TextLayout& layout, Vec2 center, float alpha) override;
  void Quads(std::span<const Vertex> corners) override;

 private:
  struct Texels {   // part of a page, from the picture's upper left to its lower right
    int page = -1;  // any that is in use: plain white
    Vec2 from, to;
    const PictureCache::Drawing* drawing = nullptr;  // until the next upload
  };
  struct Look {
    uint32_t color;
    int effects;
  };

  void ClearList();
  bool Hidden(const Rect& area) const;
  void NoteGround(Vec2 drawn);  // after the first quad; the size of its picture in the atlas
  bool CoversScreen(const Rect& area, const Look& look) const;
  std::optional<Texels> Load(const Picture& picture, float pixelWidth);  // empty while it is missing
  Look LookOf(const Style& style);
  void Placeholder(const PictureFile& picture, const Rect& area);
  // Maps the part `what` of the picture onto the part `where` of `area`; both are fractions from the upper
  // left.
  void Piece(const Texels& texels, const Rect& area, const Rect& where, const Rect& what, bool flipX,
             const Look& look);
  // A negative page means plain white. False if the quad is clipped away.
  bool Add(const DrawList::Quad& quad, int page, int effects);
  void GlyphPass(const TextLayout& layout, Vec2 offset, float outline, const Color* color, float alpha);
  // The run that a shape with these bounds can join; null if the shape is clipped away.
  DrawList::Run* RunFor(int page, int effects, const PixelBounds& bounds);

  Atlas atlas_;
  PictureCache pictures_;
  GlyphCache glyphs_;
  DrawList list_, last_;                        // as painted, in this frame and the previous one
  std::vector<OverdrawTrimmer::Sheet> sheets_;  // of `list_`; valid until the next upload
  OverdrawTrimmer trimmer_;
  DrawList visible_;
  std::vector<Affine> places_;
  std::vector<PixelRect> clips_;
  std::vector<float> alphas_;
  Vec2Int screen_;
  bool crisp_ = false, crispIncomplete_ = false;
  int picturesWaitedFor_ = 0;
  float textSize_ = 0, textScale_ = 1;
};
