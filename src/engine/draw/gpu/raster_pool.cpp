/*
 * Rasterises pictures on worker threads, cut into strips of rows. Add and MoveToFront only note
 * their work; Submit carries it under the lock into the shared queue, sorted by urgency, and the
 * Work loops take strips from its front. Each finished strip merges its coverage into the job and
 * counts stripsLeft down, and the last one wakes Wait.
 */
#include "engine/draw/gpu/raster_pool.h"

#include <SDL_thread.h>

#ifdef __linux__
#include <sched.h>
#endif

#include <algorithm>
#include <functional>

namespace {

constexpr int PixelsPerStrip = 600 * 600;  // each strip parses the whole file again

void YieldToFrames() {
  SDL_SetThreadPriority(SDL_THREAD_PRIORITY_LOW);
#ifdef __linux__
  // A waking thread of low priority may still interrupt the frame that woke it; a batch thread doesn't.
  const sched_param unused{};
  sched_setscheduler(0, SCHED_BATCH, &unused);
#endif
}

}  // namespace

RasterPool::RasterPool() {
  // At least one worker, even where the number of cores is 1 or reported as 0.
  const unsigned count = std::max(2u, std::thread::hardware_concurrency()) - 1;
  for (unsigned i = 0; i < count; ++i) threads_.emplace_back([this] { Work(); });
}

RasterPool::~RasterPool() {
  {
    std::lock_guard lock(mutex_);
    // Set under the lock, so that a worker between its check and its sleep can't miss it. Strips
    // still queued are dropped.
    stopping_ = true;
  }
  stripAdded_.notify_all();
  for (std::thread& thread : threads_) thread.join();
}

void RasterPool::Add(const RasterJobPtr& job) {
  const int width = job->drawing.Width(), height = job->drawing.Height();
  // A large picture takes whole rounds of all threads: one strip more would take as long as a round.
  const int strips = (width * height - 1) / PixelsPerStrip + 1, threads = int(threads_.size());
  // Rounds to the nearest round. With 7 threads, 1200 x 1200 pixels need 4 strips, which become
  // one round of 7, with 172 rows each; 3 strips stay 3.
  const int rounds = (strips + threads / 2) / threads;
  const int rows = (height - 1) / (rounds > 0 ? rounds * threads : strips) + 1;
  // Counted again, since rounding the rows up can leave fewer strips than planned: 10 rows for 7
  // strips make 5 strips of 2.
  job->stripsLeft = (height + rows - 1) / rows;
  for (int first = 0; first < height; first += rows)
    added_.push_back({job, first, std::min(rows, height - first)});
}

void RasterPool::MoveToFront(const RasterJobPtr& job) { job->urgency = ++highestUrgency_; }

void RasterPool::Submit() {
  if (added_.empty() && submittedUrgency_ == highestUrgency_) return;
  submittedUrgency_ = highestUrgency_;
  {
    std::lock_guard lock(mutex_);
    strips_.insert(strips_.end(), added_.begin(), added_.end());
    // Stable, so that the strips of one job, and jobs of equal urgency, stay in the order they
    // were added.
    std::ranges::stable_sort(strips_, std::greater(), [](const Strip& strip) { return strip.job->urgency; });
  }
  if (!added_.empty()) stripAdded_.notify_all();
  added_.clear();
}

void RasterPool::Wait(std::span<const RasterJobPtr> jobs, std::chrono::microseconds limit) {
  Submit();
  std::unique_lock lock(mutex_);
  jobDone_.wait_for(lock, limit, [&] { return std::ranges::all_of(jobs, &RasterJob::Done); });
}

void RasterPool::Work() {
  YieldToFrames();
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
    // The first strip's thread allocates, and the job's other threads wait here for it. The memory
    // is uninitialised, so each strip clears its own rows below; rows that can't be drawn then
    // stay transparent.
    std::call_once(job.allocated, [&job, size] {
      job.colors = std::make_unique_for_overwrite<uint32_t[]>(size_t(size.x) * size_t(size.y));
    });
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
