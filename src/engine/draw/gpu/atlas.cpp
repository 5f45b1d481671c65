/*
 * Hands out rectangles on shared textures, called pages, and closes whole pages when their memory
 * exceeds a budget that grows with the screen. BeginFrame comes first in a frame, since Reserve
 * and Evict go by its frame number and budget. Reserve finds a gap on an open page or opens
 * another, then FillRows uploads the pixels in one or more strips. A closed page keeps its index
 * and a reopened one gets a new age, which exposes slots that outlived their page.
 */
#include "engine/draw/gpu/atlas.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <chrono>

namespace {
// One shown picture or glyph keeps its whole page, so larger pages waste more.
constexpr Vec2Int PageSize{2048, 1024};
// Unused pages are evicted above this, on a screen up to 1080 pixels wide.
constexpr int64_t BudgetBytes = 104 << 20;
constexpr int SlotGap = 1;  // around each picture

int64_t Bytes(Vec2Int size) { return int64_t(size.x) * size.y * 4; }

// Adds its lifetime to a sum of seconds.
class DriverTimer {
 public:
  explicit DriverTimer(double& sum) : sum_(sum) {}
  ~DriverTimer() { sum_ += std::chrono::duration<double>(std::chrono::steady_clock::now() - start_).count(); }

 private:
  double& sum_;
  std::chrono::steady_clock::time_point start_ = std::chrono::steady_clock::now();
};
}  // namespace

Atlas::Atlas() = default;
Atlas::~Atlas() {
  for (Page& page : pages_) Close(page);
}

void Atlas::BeginFrame(int screenWidth) {
  ++frame_;
  driverSeconds_ = 0;
  const int64_t width = std::max(screenWidth, 1080);
  // The budget grows with the square of the width: 1440 pixels give 104 MiB * 16 / 9, about 185
  // MiB.
  budgetBytes_ = BudgetBytes * width * width / (1080 * 1080);
  // If every page stays in use, evict one periodically so that stale slots can't accumulate.
  constexpr int64_t FramesBetweenEvictions = 120;
  if (frame_ - lastForcedOut_ < FramesBetweenEvictions) return;
  int64_t total = 0;
  Page* oldest = nullptr;
  for (Page& page : pages_) {
    total += Bytes(page.size);
    if (page.texture && (!oldest || page.age < oldest->age)) oldest = &page;
  }
  // Twice the budget is above zero, so beyond this line some page is open and `oldest` isn't null.
  if (total <= 2 * budgetBytes_) return;
  Close(*oldest);
  lastForcedOut_ = frame_;
}

Atlas::Slot Atlas::Reserve(int width, int height) {
  int wide = width + 2 * SlotGap, high = height + 2 * SlotGap;
  Slot slot{0, 0, 0, 0, width, height};
  auto take = [&](int index) {
    Page& page = pages_[size_t(index)];
    if (!page.texture || !Place(page, wide, high, slot.x, slot.y)) return false;
    slot.page = index;
    slot.pageAge = page.age;
    slot.x += SlotGap;
    slot.y += SlotGap;
    page.lastUsed = frame_;
    return true;
  };
  for (int i = int(pages_.size()) - 1; i >= 0; --i)
    if (take(i)) return slot;
  // A very large picture gets a page to itself.
  bool large = wide > PageSize.x / 2 || high > PageSize.y / 2;
  // The white corner takes the first four rows of such a page, hence the extra height: a 1500 by
  // 600 picture gets 1502 by 606.
  take(Open(large ? Vec2Int{wide, high + WhiteCorner} : PageSize));
  return slot;
}

void Atlas::FillRows(const Slot& slot, const uint32_t* colors, int first, int count, bool extend) {
  const int wide = slot.width + 2 * SlotGap;
  // The first and last strips include the gap above and below. Rows 0 to 3 of a ten-row picture
  // are uploaded as five rows, from -1 to 3.
  const int top = first == 0 ? -SlotGap : first;
  const int end = first + count == slot.height ? slot.height + SlotGap : first + count;
  scratch_.assign(size_t(wide) * size_t(end - top), 0);
  for (int y = top; y < end; ++y) {
    const int row = std::clamp(y, 0, slot.height - 1);
    // Without `extend` the gap is uploaded as zeros, so filtering at the edge mixes in
    // transparency and not a neighbour.
    if (row != y && !extend) continue;
    uint32_t* to = scratch_.data() + (y - top) * wide;
    std::copy_n(colors + row * slot.width, slot.width, to + SlotGap);
    if (!extend) continue;
    to[0] = to[SlotGap];
    to[wide - 1] = to[wide - 1 - SlotGap];
  }
  const DriverTimer timer(driverSeconds_);
  glBindTexture(GL_TEXTURE_2D, Texture(slot.page));
  glTexSubImage2D(GL_TEXTURE_2D, 0, slot.x - SlotGap, slot.y + top, wide, end - top, GL_RGBA,
                  GL_UNSIGNED_BYTE, scratch_.data());
}

int64_t Atlas::TextureBytes() const {
  int64_t total = 0;
  for (const Page& page : pages_) total += Bytes(page.size);
  return total;
}

int Atlas::PageCount() const {
  return int(std::count_if(pages_.begin(), pages_.end(), [](const Page& page) { return page.texture != 0; }));
}

int Atlas::AnyPage() {
  for (size_t i = 0; i < pages_.size(); ++i)
    if (pages_[i].texture) {
      pages_[i].lastUsed = frame_;
      return int(i);
    }
  return Open(PageSize);
}

// Evicts before creating, so that the new page counts towards the budget. The insertion may move
// all pages, so references to them don't outlive this call; indices do.
int Atlas::Open(Vec2Int size) {
  Evict(Bytes(size));
  auto free = std::find_if(pages_.begin(), pages_.end(), [](const Page& page) { return !page.texture; });
  if (free == pages_.end()) free = pages_.insert(free, Page{});
  Page& page = *free;
  // Ages start at 1 and a closed page has 0, so slots of an earlier page at this index no longer
  // match.
  page = {0, ++ages_, size, frame_, {{0, 0, size.x}}};
  const DriverTimer timer(driverSeconds_);
  glGenTextures(1, &page.texture);
  glBindTexture(GL_TEXTURE_2D, page.texture);
  glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, size.x, size.y);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);

  int x = 0, y = 0;
  Place(page, WhiteCorner, WhiteCorner, x, y);
  uint32_t white[WhiteCorner * WhiteCorner];
  std::fill(std::begin(white), std::end(white), 0xffffffffu);
  glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, WhiteCorner, WhiteCorner, GL_RGBA, GL_UNSIGNED_BYTE, white);
  return int(free - pages_.begin());
}

void Atlas::Close(Page& page) {
  const DriverTimer timer(driverSeconds_);
  if (page.texture) glDeleteTextures(1, &page.texture);
  page = {};
}

// Closes the least recently used page until `bytes` more fit. Pages used in this frame or the
// previous one stay, so the total can remain above the budget.
void Atlas::Evict(int64_t bytes) {
  for (;;) {
    int64_t total = bytes;
    Page* stalest = nullptr;
    for (Page& page : pages_) {
      total += Bytes(page.size);
      bool unused = page.texture && page.lastUsed < frame_ - 1;
      if (unused && (!stalest || page.lastUsed < stalest->lastUsed)) stalest = &page;
    }
    if (total <= budgetBytes_ || !stalest) return;
    Close(*stalest);
  }
}

// Lowest place along the skyline that is wide enough.
bool Atlas::Place(Page& page, int width, int height, int& x, int& y) {
  std::vector<Step>& steps = page.skyline;
  size_t best = steps.size();
  int bestTop = page.size.y + 1;
  for (size_t i = 0; i < steps.size(); ++i) {
    if (steps[i].x + width > page.size.x) break;
    int top = 0;
    for (size_t j = i; j < steps.size() && steps[j].x < steps[i].x + width; ++j)
      top = std::max(top, steps[j].y);
    if (top + height > page.size.y || top >= bestTop) continue;
    best = i;
    bestTop = top;
  }
  if (best == steps.size()) return false;
  x = steps[best].x;
  y = bestTop;

  // The new step replaces those it covers and shortens one it partly covers. After the white
  // corner, a 102 by 52 picture turns {0, 4, 4}, {4, 0, 2044} into {0, 4, 4}, {4, 52, 102}, {106,
  // 0, 1942}.
  int right = x + width;
  size_t end = best;
  while (end < steps.size() && steps[end].x + steps[end].width <= right) ++end;
  if (end < steps.size() && steps[end].x < right) {
    steps[end].width -= right - steps[end].x;
    steps[end].x = right;
  }
  steps.erase(steps.begin() + long(best), steps.begin() + long(end));
  steps.insert(steps.begin() + long(best), {x, y + height, width});
  return true;
}
