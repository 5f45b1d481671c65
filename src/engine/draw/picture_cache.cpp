#include "engine/draw/picture_cache.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <thread>

namespace {

constexpr int largestSide = 4000;
constexpr int sharpenedPerFrame = 3;

uint32_t Premultiply(uint32_t color) {
  uint32_t alpha = color >> 24;
  if (alpha == 255) return color;
  auto channel = [&](int shift) { return (((color >> shift & 255) * alpha + 127) / 255) << shift; };
  return alpha << 24 | channel(16) | channel(8) | channel(0);
}

}  // namespace

void PictureCache::BeginFrame(FrameFlow flow) {
  flow_ = flow;
  sharpened_ = 0;
}

const PictureCache::Drawing& PictureCache::Find(const PictureFile& picture, float pixelWidth) {
  if (size_t(picture.index) >= entries_.size()) entries_.resize(size_t(picture.index) + 32);
  Entry& entry = entries_[size_t(picture.index)];
  float limit = float(largestSide) * std::min(1.0f, picture.size.x / picture.size.y);
  int width = int(std::lround(std::clamp(pixelWidth, 1.0f, limit)));

  const Drawing* similar = nullptr;
  for (const Drawing& drawing : entry.drawings) {
    if (!RestingSizes::Similar(float(drawing.width), float(width)) || !atlas_.Touch(drawing.slot)) continue;
    if (drawing.width == width) return drawing;
    if (!similar || std::abs(drawing.width - width) < std::abs(similar->width - width)) similar = &drawing;
  }
  if (similar && flow_.smooth) {
    if (!entry.sizes.Rests(width, flow_.frame) || sharpened_ >= sharpenedPerFrame) return *similar;
    ++sharpened_;
  }
  return Add(entry, picture, width);
}

const PictureCache::Drawing& PictureCache::Add(Entry& entry, const PictureFile& picture, int width) {
  std::erase_if(entry.drawings, [&](const Drawing& drawing) { return !atlas_.Holds(drawing.slot); });
  float scale = float(width) / picture.size.x;
  Vec2 size = picture.size * scale;
  int height = std::max(1, int(std::ceil(size.y - 0.01f)));
  Drawing drawing{atlas_.Reserve(width, height), width, size};
  jobs_.push_back({&picture, drawing.slot, width});
  return entry.drawings.emplace_back(drawing);
}

bool PictureCache::DrawMissing() {
  if (jobs_.empty()) return false;
  // The largest first, so that none is left over at the end.
  std::sort(jobs_.begin(), jobs_.end(), [](const Job& a, const Job& b) {
    return a.slot.width * a.slot.height > b.slot.width * b.slot.height;
  });
  std::vector<Pixels> drawn(jobs_.size());
  std::atomic<size_t> next = 0;
  auto work = [&] {
    for (size_t i = next++; i < jobs_.size(); i = next++) {
      drawn[i] = Rasterise(*jobs_[i].picture, jobs_[i].width);
      for (uint32_t& color : drawn[i].colors) color = Premultiply(color);
    }
  };
  std::vector<std::jthread> helpers;
  size_t cores = std::max(1u, std::thread::hardware_concurrency());
  for (size_t i = 1; i < std::min(cores, jobs_.size()); ++i) helpers.emplace_back(work);
  work();
  helpers.clear();

  for (size_t i = 0; i < jobs_.size(); ++i) {
    const Atlas::Slot& slot = jobs_[i].slot;
    Pixels& pixels = drawn[i];
    if (pixels.width < slot.width) continue;  // couldn't be drawn; the log has it
    pixels.colors.resize(size_t(pixels.width) * size_t(std::max(pixels.height, slot.height)));
    atlas_.Fill(slot, pixels.colors.data(), pixels.width, true);
  }
  jobs_.clear();
  return true;
}
