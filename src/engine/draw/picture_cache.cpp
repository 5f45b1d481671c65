#include "engine/draw/picture_cache.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <thread>

namespace {

constexpr int largestSide = 4000;
constexpr int sharpenedPerFrame = 3;
constexpr int pixelsAtOnce = 600 * 600;

// Work on all cores until nothing is left.
template <class Work>
void ForEachIndex(size_t count, const Work& work) {
  std::atomic<size_t> next = 0;
  auto help = [&] {
    for (size_t i = next++; i < count; i = next++) work(i);
  };
  std::vector<std::jthread> helpers;
  size_t cores = std::max(1u, std::thread::hardware_concurrency());
  for (size_t i = 1; i < std::min(cores, count); ++i) helpers.emplace_back(help);
  help();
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
    if (!RestingSizes::Similar(float(drawing.width), float(width)) || !atlas_.Holds(drawing.slot)) continue;
    if (drawing.width == width) return Use(drawing);
    if (!similar || std::abs(drawing.width - width) < std::abs(similar->width - width)) similar = &drawing;
  }
  if (similar && flow_.smooth) {
    if (!entry.sizes.Rests(width, flow_.frame) || sharpened_ >= sharpenedPerFrame) return Use(*similar);
    ++sharpened_;
  }
  return Add(entry, picture, width);
}

const PictureCache::Drawing& PictureCache::Add(Entry& entry, const PictureFile& picture, int width) {
  std::erase_if(entry.drawings, [&](const Drawing& drawing) { return !atlas_.Holds(drawing.slot); });
  float scale = float(width) / picture.size.x;
  Vec2 size = picture.size * scale;
  PictureDrawing work(picture, width);
  Drawing drawing{atlas_.Reserve(work.Width(), work.Height()), width, size};
  jobs_.push_back({std::move(work), drawing.slot, {}});
  return entry.drawings.emplace_back(drawing);
}

bool PictureCache::DrawMissing() {
  if (jobs_.empty()) return false;
  struct Piece {
    Job* job;
    int first, count;
  };
  std::vector<Piece> pieces;
  for (Job& job : jobs_) {
    int width = job.drawing.Width(), height = job.drawing.Height();
    job.colors.resize(size_t(width) * size_t(height));
    int rows = std::max(1, pixelsAtOnce / width);
    for (int first = 0; first < height; first += rows)
      pieces.push_back({&job, first, std::min(rows, height - first)});
  }
  ForEachIndex(pieces.size(), [&](size_t i) {
    const Piece& piece = pieces[i];
    const PictureDrawing& drawing = piece.job->drawing;
    drawing.DrawRows(piece.first, piece.count, piece.job->colors.data() + piece.first * drawing.Width());
  });
  for (const Job& job : jobs_) atlas_.Fill(job.slot, job.colors.data(), job.drawing.Width(), true);
  jobs_.clear();
  return true;
}
