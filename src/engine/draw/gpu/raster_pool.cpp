#include "engine/draw/gpu/raster_pool.h"

#include <SDL_thread.h>

#include <algorithm>

namespace {
constexpr int PixelsPerStrip = 600 * 600;  // each strip parses the whole file again
}

RasterPool::RasterPool() {
  const unsigned count = std::max(2u, std::thread::hardware_concurrency()) - 1;
  for (unsigned i = 0; i < count; ++i) threads_.emplace_back([this] { Work(); });
}

RasterPool::~RasterPool() {
  {
    std::lock_guard lock(mutex_);
    stopping_ = true;
  }
  stripAdded_.notify_all();
  for (std::thread& thread : threads_) thread.join();
}

void RasterPool::Add(const RasterJobPtr& job) {
  const int width = job->drawing.Width(), height = job->drawing.Height();
  const int rows = std::max(1, PixelsPerStrip / width);
  // Left uninitialised: the workers touch the pages first, outside the frame.
  job->colors = std::make_unique_for_overwrite<uint32_t[]>(size_t(width) * size_t(height));
  job->stripsLeft = (height + rows - 1) / rows;
  {
    std::lock_guard lock(mutex_);
    for (int first = 0; first < height; first += rows)
      strips_.push_back({job, first, std::min(rows, height - first)});
  }
  stripAdded_.notify_all();
}

void RasterPool::MoveToFront(const RasterJobPtr& job) {
  std::lock_guard lock(mutex_);
  std::ranges::stable_partition(strips_, [&](const Strip& strip) { return strip.job == job; });
}

void RasterPool::Wait(std::span<const RasterJobPtr> jobs, std::chrono::microseconds limit) {
  std::unique_lock lock(mutex_);
  jobDone_.wait_for(lock, limit, [&] { return std::ranges::all_of(jobs, &RasterJob::Done); });
}

void RasterPool::Work() {
  SDL_SetThreadPriority(SDL_THREAD_PRIORITY_LOW);
  std::unique_lock lock(mutex_);
  for (;;) {
    stripAdded_.wait(lock, [this] { return stopping_ || !strips_.empty(); });
    if (stopping_) return;
    const Strip strip = std::move(strips_.front());
    strips_.pop_front();
    lock.unlock();

    const auto start = std::chrono::steady_clock::now();
    RasterJob& job = *strip.job;
    const Vec2Int size{job.drawing.Width(), job.drawing.Height()};
    uint32_t* rows = job.colors.get() + size_t(strip.firstRow) * size_t(size.x);
    std::fill_n(rows, size_t(strip.rows) * size_t(size.x), 0);
    job.drawing.RasteriseRows(strip.firstRow, strip.rows, rows);
    const Coverage coverage = Coverage::OfRows(rows, size, strip.firstRow, strip.rows);
    std::this_thread::sleep_for((std::chrono::steady_clock::now() - start) * (slowdown - 1));

    lock.lock();
    job.coverage.Merge(coverage);
    if (--job.stripsLeft == 0) jobDone_.notify_all();
  }
}
