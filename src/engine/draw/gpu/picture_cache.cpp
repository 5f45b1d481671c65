/*
 * Supplies pictures rasterised at or near their displayed width. Find returns a drawing from the
 * atlas, or has Request queue a job and lists it as missing; FetchMissing waits for those jobs and
 * uploads them so that painting can be repeated. StepPreloads starts the preloads and carries on
 * with unfinished uploads. All uploads share the pixel budget set by BeginFrame, and a job stays
 * in `pending_` until its last row is in the atlas.
 */
#include "engine/draw/gpu/picture_cache.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <limits>
#include <utility>

#include "engine/draw/preload_picture.h"

namespace {

constexpr int LargestSide = 4000;
constexpr float UploadedPixelsPerFrame = 600'000;  // on a screen 1080 wide; larger ones get more
constexpr int PreloadsPerFrame = 24;               // each may open a file
constexpr std::chrono::microseconds LiveWait{2000}, BlockingWait = std::chrono::seconds(60);

struct PreloadRequest {
  Picture picture;
  float width;
  bool operator==(const PreloadRequest&) const = default;
};
std::deque<PreloadRequest> preloadQueue;
std::vector<const PictureFile*> picturesLoadingLive;

int WidthFor(const PictureFile& picture, float pixelWidth) {
  // Limits the longer side: a picture of 1000 × 2000 gets at most 2000 in width, and so 4000 in
  // height.
  float limit = float(LargestSide) * std::min(1.0f, picture.size.x / picture.size.y);
  return int(std::lround(std::clamp(pixelWidth, 1.0f, limit)));
}

}  // namespace

// Duplicates are removed, because without a screen the queue is never drained.
void PreloadPicture(const Picture& picture, float width) {
  // Asking again also moves the request to the back, where it counts as the newest.
  std::erase(preloadQueue, PreloadRequest{picture, width});
  preloadQueue.push_back({picture, width});
}

// Reflects the latest StepPreloads, which fills the list in live frames only.
bool IsPictureLoading(const Picture& picture) {
  return std::ranges::count(picturesLoadingLive, picture.path, &PictureFile::path) > 0;
}

PictureCache::~PictureCache() { picturesLoadingLive.clear(); }

void PictureCache::BeginFrame(FrameFlow flow, float unit) {
  flow_ = flow;
  unit_ = unit;
  // The budget grows with the screen's area: a unit of 1.5 gives 600,000 * 2.25 = 1,350,000
  // pixels.
  uploadBudget_ = flow.live ? int64_t(UploadedPixelsPerFrame * std::max(unit * unit, 1.0f))
                            : std::numeric_limits<int64_t>::max();
}

PictureCache::Entry& PictureCache::EntryOf(const PictureFile& picture) {
  // Growing can move the entries, so don't keep a reference across a call for another picture.
  if (size_t(picture.index) >= entries_.size()) entries_.resize(size_t(picture.index) + 32);
  return entries_[size_t(picture.index)];
}

// Among the rasterisations that may be stretched to this width. It is kept from eviction.
const PictureCache::Drawing* PictureCache::Nearest(const PictureFile& picture, int width) {
  const Drawing* nearest = nullptr;
  for (const Drawing& drawing : EntryOf(picture).drawings) {
    if (!RestingSizes::Similar(float(drawing.width), float(width)) || !atlas_.Holds(drawing.slot)) continue;
    if (!nearest || std::abs(drawing.width - width) < std::abs(nearest->width - width)) nearest = &drawing;
  }
  if (nearest) atlas_.Touch(nearest->slot);
  return nearest;
}

const PictureCache::Drawing* PictureCache::Find(const PictureFile& picture, float pixelWidth) {
  const int width = WidthFor(picture, pixelWidth);
  const Drawing* nearest = Nearest(picture, width);
  if (nearest && nearest->width == width) return nearest;
  // A similar drawing is stretched for now. The exact width is requested only once the size rests,
  // so that an animation doesn't rasterise every width it passes.
  if (nearest && flow_.smooth) {
    if (EntryOf(picture).sizes.Rests(width, flow_.frame)) Request(picture, width);
    return nearest;
  }
  // A picture that grows while it loads waits for its first size instead of requesting one a frame.
  const auto similar = std::ranges::find_if(pending_, [&](const Pending& each) {
    return flow_.smooth && &each.job->picture == &picture &&
           RestingSizes::Similar(float(each.job->drawing.Width()), float(width));
  });
  const RasterJobPtr job = similar != pending_.end() ? similar->job : Request(picture, width);
  if (std::ranges::count(missing_, job) == 0) missing_.push_back(job);
  return nullptr;
}

// Returns the pending job if this picture and width already have one, so the work isn't done
// twice.
RasterJobPtr PictureCache::Request(const PictureFile& picture, int width) {
  for (const Pending& each : pending_)
    if (&each.job->picture == &picture && each.job->drawing.Width() == width) return each.job;
  const auto job = std::make_shared<RasterJob>(picture, width);
  pending_.push_back({job});
  pool_.Add(job);
  return job;
}

bool PictureCache::FetchMissing() {
  // Small pictures go first: many of them fit into the time of one large one.
  std::ranges::stable_sort(missing_, {}, [](const RasterJobPtr& job) { return job->drawing.Width(); });
  // Each job moves ahead of the one before, so going backwards leaves the smallest in front.
  for (auto job = missing_.rbegin(); job != missing_.rend(); ++job) pool_.MoveToFront(*job);
  pool_.Wait(missing_, flow_.live ? LiveWait : BlockingWait);
  bool arrived = false;
  // `|=` calls Upload for every job; `||` would stop uploading after the first arrival.
  for (const RasterJobPtr& job : missing_) arrived |= Upload(job);
  return arrived;
}

// Copies as many rows as the budget allows and returns true only when the picture is complete. The
// job must still be in `pending_`.
bool PictureCache::Upload(const RasterJobPtr& job) {
  if (!job->Done() || uploadBudget_ <= 0) return false;
  const auto pending = std::ranges::find(pending_, job, &Pending::job);
  const int width = job->drawing.Width(), height = job->drawing.Height();
  // Without a slot, or after losing it to eviction, the upload starts over from the first row.
  if (!atlas_.Touch(pending->slot)) *pending = {job, atlas_.Reserve(width, height)};
  // At least one row goes up while any budget is left, so even wide pictures advance. With 600,000
  // pixels, a width of 2000 gets 300 rows, and 1000 rows need four frames.
  const int rows = int(std::clamp<int64_t>(uploadBudget_ / width, 1, height - pending->uploadedRows));
  atlas_.FillRows(pending->slot, job->colors.get(), pending->uploadedRows, rows, true);
  uploadBudget_ -= int64_t(rows) * width;
  pending->uploadedRows += rows;
  if (pending->uploadedRows < height) return false;

  std::vector<Drawing>& drawings = EntryOf(job->picture).drawings;
  // This and the push_back move drawings around, so pointers from Find end here.
  std::erase_if(drawings, [&](const Drawing& drawing) { return !atlas_.Holds(drawing.slot); });
  const Vec2 size = job->picture.size * (float(width) / job->picture.size.x);
  drawings.push_back({pending->slot, width, size, job->coverage});
  pending_.erase(pending);
  return true;
}

void PictureCache::StepPreloads() {
  // The newest request ends up first: the player is about to see it.
  for (int started = 0; !preloadQueue.empty() && (!flow_.live || started < PreloadsPerFrame); ++started) {
    const PreloadRequest request = std::move(preloadQueue.front());
    preloadQueue.pop_front();
    const PictureFile& picture = FindPicture(request.picture);
    if (!picture.exists) continue;
    // A width of 0 or less stands for the picture's own: 200 at a unit of 1.5 becomes 300.
    const int width = WidthFor(picture, (request.width > 0 ? request.width : picture.size.x) * unit_);
    const Drawing* nearest = Nearest(picture, width);
    if (!nearest || nearest->width != width) pool_.MoveToFront(Request(picture, width));
  }
  // Upload removes finished entries from `pending_`, so the loop needs a copy, which also keeps
  // the jobs alive.
  for (const Pending& each : std::vector(pending_)) Upload(each.job);
  pool_.Submit();

  // Rebuilt after the uploads, so pictures that have just been completed no longer count as
  // loading.
  picturesLoadingLive.clear();
  if (flow_.live)
    for (const Pending& each : pending_) picturesLoadingLive.push_back(&each.job->picture);
}
