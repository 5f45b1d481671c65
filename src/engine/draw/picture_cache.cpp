/*
 * Keeps pictures in atlas slots, rasterised at the widths they are shown at. After BeginFrame,
 * Find answers at once with an exact drawing, a similar one to stretch, or a newly reserved slot;
 * RasteriseMissing must then fill the new slots before the atlas is drawn from. Preloads wait in a
 * queue shared by all caches, and StepPreloads rasterises them one at a time in the background.
 */
#include "engine/draw/picture_cache.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <deque>
#include <thread>

#include "engine/draw/preload_picture.h"

namespace {

constexpr int LargestSide = 4000;
constexpr int SharpenedPerFrame = 3;
constexpr int PixelsPerJob = 600 * 600;

// Calls work(i) for each index, on all cores.
template <class Work>
void ForEachIndex(size_t count, const Work& work) {
  // Threads take the next index when they are free, so one slow piece doesn't hold up the rest.
  std::atomic<size_t> next = 0;
  auto help = [&] {
    for (size_t i = next++; i < count; i = next++) work(i);
  };
  std::vector<std::future<void>> helpers;  // their destructors wait
  size_t cores = std::max(1u, std::thread::hardware_concurrency());
  // Starts at 1 because the calling thread helps too; a single index starts no thread.
  for (size_t i = 1; i < std::min(cores, count); ++i) helpers.push_back(std::async(std::launch::async, help));
  help();
  for (std::future<void>& helper : helpers) helper.get();
}

struct PreloadRequest {
  Picture picture;
  float width;
  bool operator==(const PreloadRequest&) const = default;
};
std::deque<PreloadRequest>& PreloadQueue() {
  static std::deque<PreloadRequest> queue;
  return queue;
}

int WidthFor(const PictureFile& picture, float pixelWidth) {
  // Keeps the longer side within LargestSide: a picture of 100 x 200 may be 2000 wide at most,
  // which makes it 4000 high.
  float limit = float(LargestSide) * std::min(1.0f, picture.size.x / picture.size.y);
  return int(std::lround(std::clamp(pixelWidth, 1.0f, limit)));
}

}  // namespace

// The newest request goes first: the player is about to see it. Duplicates are removed, because without a
// screen the queue is never drained.
void PreloadPicture(const Picture& picture, float width) {
  std::erase(PreloadQueue(), PreloadRequest{picture, width});
  PreloadQueue().push_front({picture, width});
}

void PictureCache::BeginFrame(FrameFlow flow) {
  flow_ = flow;
  sharpened_ = 0;
}

// The reference lasts only until the next Add for the same picture, which may move the drawings.
const PictureCache::Drawing& PictureCache::Find(const PictureFile& picture, float pixelWidth) {
  Entry& entry = EntryOf(picture);
  const int width = WidthFor(picture, pixelWidth);

  const Drawing* similar = nullptr;
  for (const Drawing& drawing : entry.drawings) {
    // For a width of 100, drawings between 60 and 250 wide are similar. Those whose slot the atlas
    // no longer holds are passed over here and erased by Add.
    if (!RestingSizes::Similar(float(drawing.width), float(width)) || !atlas_.Holds(drawing.slot)) continue;
    if (drawing.width == width) return Use(drawing);
    if (!similar || std::abs(drawing.width - width) < std::abs(similar->width - width)) similar = &drawing;
  }
  if (similar && flow_.smooth) {
    // Rests must be asked first, even when this frame's share is used up: it counts consecutive
    // frames, and a skipped call would start the count again.
    if (!entry.sizes.Rests(width, flow_.frame) || sharpened_ >= SharpenedPerFrame) return Use(*similar);
    ++sharpened_;
  }
  PictureDrawing work(picture, width);
  // The drawing is entered before it has pixels, so another Find for this width in the same frame
  // returns it and adds no second job. Add also reads the work before it is moved into the job.
  const Drawing& drawing = Add(entry, picture, work);
  jobs_.push_back({std::move(work), drawing.slot, {}});
  return drawing;
}

PictureCache::Entry& PictureCache::EntryOf(const PictureFile& picture) {
  // The spare entries save a resize for each new picture, as indices are handed out consecutively.
  if (size_t(picture.index) >= entries_.size()) entries_.resize(size_t(picture.index) + 32);
  return entries_[size_t(picture.index)];
}

const PictureCache::Drawing& PictureCache::Add(Entry& entry, const PictureFile& picture,
                                               const PictureDrawing& work) {
  std::erase_if(entry.drawings, [&](const Drawing& drawing) { return !atlas_.Holds(drawing.slot); });
  // The exact size, while the slot has whole pixels: 100 x 33 drawn 50 wide takes 50 x 16.5 of a
  // slot of 50 x 17.
  const float scale = float(work.Width()) / picture.size.x;
  return entry.drawings.emplace_back(
      Drawing{atlas_.Reserve(work.Width(), work.Height()), work.Width(), picture.size * scale});
}

bool PictureCache::Has(const PictureFile& picture, int width) {
  return std::ranges::any_of(EntryOf(picture).drawings, [&](const Drawing& drawing) {
    return drawing.width == width && atlas_.Holds(drawing.slot);
  });
}

void PictureCache::StepPreloads(float unit) {
  if (preload_) {
    // Only a poll, so that the frame doesn't wait for the preload.
    if (preload_->colors.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    const PictureDrawing& work = *preload_->drawing;
    const Colors colors = preload_->colors.get();
    // Find may have added the same width in the meantime; the preloaded colours are then dropped.
    if (!Has(*preload_->picture, work.Width()))
      atlas_.Fill(Add(EntryOf(*preload_->picture), *preload_->picture, work).slot, colors.data(),
                  work.Width(), true);
    preload_.reset();
  }
  // The request is popped after each pass, whether it was skipped or started, and the loop ends
  // once one has started.
  for (std::deque<PreloadRequest>& queue = PreloadQueue(); !queue.empty() && !preload_; queue.pop_front()) {
    const PictureFile& picture = FindPicture(queue.front().picture);
    const float width = queue.front().width > 0 ? queue.front().width : picture.size.x;
    const int pixels = WidthFor(picture, width * unit);
    if (!picture.exists || Has(picture, pixels)) continue;
    auto work = std::make_shared<const PictureDrawing>(picture, pixels);
    preload_ = {&picture, work, std::async(std::launch::async, [work] {
                  Colors colors(size_t(work->Width()) * size_t(work->Height()));
                  work->RasteriseRows(0, work->Height(), colors.data());
                  return colors;
                })};
  }
}

int PictureCache::RasteriseMissing() {
  struct Piece {
    Job* job;
    int first, count;
  };
  std::vector<Piece> pieces;
  for (Job& job : jobs_) {
    int width = job.drawing.Width(), height = job.drawing.Height();
    // Resizing clears the colours, so rows that can't be drawn stay transparent. The pieces keep
    // pointers to the jobs, so jobs_ must not change until they are finished.
    job.colors.resize(size_t(width) * size_t(height));
    int rows = std::max(1, PixelsPerJob / width);
    for (int first = 0; first < height; first += rows)
      pieces.push_back({&job, first, std::min(rows, height - first)});
  }
  // No lock is needed, as the pieces write separate rows.
  ForEachIndex(pieces.size(), [&](size_t i) {
    const Piece& piece = pieces[i];
    const PictureDrawing& drawing = piece.job->drawing;
    drawing.RasteriseRows(piece.first, piece.count, piece.job->colors.data() + piece.first * drawing.Width());
  });
  for (const Job& job : jobs_) atlas_.Fill(job.slot, job.colors.data(), job.drawing.Width(), true);
  const int drawn = int(jobs_.size());
  jobs_.clear();
  return drawn;
}
