#pragma once
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <span>
#include <thread>
#include <vector>

#include "engine/draw/gpu/coverage.h"
#include "engine/draw/picture_files.h"

// One picture at one size, rasterised in strips by several threads.
struct RasterJob {
  RasterJob(const PictureFile& picture, int pixelWidth) : picture(picture), drawing(picture, pixelWidth) {}
  bool Done() const { return stripsLeft == 0; }

  const PictureFile& picture;
  const PictureDrawing drawing;
  int64_t urgency = 0;  // the highest goes first
  std::atomic<int> stripsLeft = 0;
  std::once_flag allocated;  // by a worker: new memory takes up to half a millisecond a picture
  // Valid once the job is done.
  std::unique_ptr<uint32_t[]> colors;
  Coverage coverage;
};
using RasterJobPtr = std::shared_ptr<RasterJob>;

// The threads that rasterise pictures. They leave one core to the game.
class RasterPool {
 public:
  RasterPool();
  ~RasterPool();

  // For measurements: every strip and glyph takes this many times as long, as on a slow phone.
  static inline std::atomic<int> slowdown = 1;

  // These two take effect at the next Submit, so that a frame meets the threads' lock only once.
  void Add(const RasterJobPtr& job);
  void MoveToFront(const RasterJobPtr& job);
  void Submit();
  // Submits, then waits until these jobs are done, or at most this long.
  void Wait(std::span<const RasterJobPtr> jobs, std::chrono::microseconds limit);

 private:
  struct Strip {
    RasterJobPtr job;
    int firstRow, rows;
  };
  void Work();

  // Of the main thread.
  std::vector<Strip> added_;
  int64_t highestUrgency_ = 0, submittedUrgency_ = 0;

  std::mutex mutex_;
  std::condition_variable stripAdded_, jobDone_;
  std::deque<Strip> strips_;
  bool stopping_ = false;
  std::vector<std::thread> threads_;
};
