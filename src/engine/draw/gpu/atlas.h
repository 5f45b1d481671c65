#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/core/vec.h"

// Packs pictures and glyphs into shared textures, so that a frame needs few draw calls. Pages unused for a
// while are evicted; their slots become invalid and are rasterised again on demand.
class Atlas {
 public:
  struct Slot {
    int page = -1;
    uint32_t pageAge = 0;
    int x = 0, y = 0, width = 0, height = 0;
  };

  Atlas();
  ~Atlas();
  Atlas(const Atlas&) = delete;
  Atlas& operator=(const Atlas&) = delete;

  void BeginFrame(int screenWidth);
  Slot Reserve(int width, int height);
  // `colors` is the whole picture: premultiplied, rows from the top. With `extend` the outermost pixels are
  // repeated once around the picture, so that its edge stays solid when it is stretched.
  void FillRows(const Slot& slot, const uint32_t* colors, int first, int count, bool extend);

  // Whether the slot still has its picture.
  bool Holds(const Slot& slot) const {
    return slot.page >= 0 && pages_[size_t(slot.page)].age == slot.pageAge;
  }
  // Like Holds, and protects the page from eviction in this frame.
  bool Touch(const Slot& slot) {
    if (!Holds(slot)) return false;
    pages_[size_t(slot.page)].lastUsed = frame_;
    return true;
  }

  uint32_t Texture(int page) const { return pages_[size_t(page)].texture; }
  // The size of a texel, as a share of the page's.
  Vec2 Texel(int page) const {
    const Vec2Int size = pages_[size_t(page)].size;
    return {1 / float(size.x), 1 / float(size.y)};
  }
  int PageCount() const;
  int64_t TextureBytes() const;
  // Spent on creating and filling textures in this frame.
  double DriverSeconds() const { return driverSeconds_; }
  int AnyPage();
  static constexpr int WhiteCorner = 4;  // pixels; each page has one

 private:
  struct Step {  // a segment of the skyline, below which the page is full
    int x, y, width;
  };
  struct Page {
    uint32_t texture = 0, age = 0;
    Vec2Int size;
    int64_t lastUsed = 0;
    std::vector<Step> skyline;
  };
  int Open(Vec2Int size);
  void Close(Page& page);
  void Evict(int64_t bytes);
  static bool Place(Page& page, int width, int height, int& x, int& y);

  std::vector<Page> pages_;
  std::vector<uint32_t> scratch_;
  int64_t budgetBytes_ = 0, frame_ = 1, lastForcedOut_ = 0;
  uint32_t ages_ = 0;
  double driverSeconds_ = 0;
};
