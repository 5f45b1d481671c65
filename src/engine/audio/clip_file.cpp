/*
 * Decodes sound files through libsndfile and remembers their lengths. Open records a length for
 * each path it tries, 0 for an unusable file, and LengthOf answers from these records or opens the
 * file to create one. The mutex guards just the records, so decoding doesn't hold it.
 */
#include "engine/audio/clip_file.h"

#include <mutex>
#include <unordered_map>

#include "engine/core/log.h"

namespace {

std::mutex lock;
std::unordered_map<std::string, float> lengths;  // of all files opened so far

}  // namespace

ClipFile::ClipFile(const std::string& path) : file_(sf_open(path.c_str(), SFM_READ, &info_), sf_close) {
  // Samples beyond the 16-bit range, which float formats can hold, are clamped instead of wrapping
  // around.
  if (file_) sf_command(file_.get(), SFC_SET_CLIPPING, nullptr, SF_TRUE);
}

std::optional<ClipFile> ClipFile::Open(const std::string& path) {
  ClipFile clip(path);
  const SF_INFO& info = clip.info_;
  // A file that is cut off says that it never ends.
  const bool usable = clip.file_ && info.frames > 0 && info.frames < SF_COUNT_MAX && info.samplerate > 0 &&
                      info.channels <= 2;
  if (!usable) Log::Warning("ClipFile", "no sound {}", path);
  const std::lock_guard guard(lock);
  lengths[path] = usable ? clip.Seconds() : 0;
  return usable ? std::optional(std::move(clip)) : std::nullopt;
}

float ClipFile::LengthOf(const std::string& path) {
  {
    // The inner block releases the mutex before Open locks it again; holding it would deadlock.
    const std::lock_guard guard(lock);
    if (const auto known = lengths.find(path); known != lengths.end()) return known->second;
  }
  const auto clip = Open(path);
  return clip ? clip->Seconds() : 0;
}

std::vector<int16_t> ClipFile::Read(float seconds, bool loop) {
  // Counts frames of one sample per channel: 0.25 s at 44100 Hz gives 11025 + 1. The added frame
  // makes up for the fraction that the cast cuts off.
  size_t channels = size_t(info_.channels), wanted = size_t(seconds * float(info_.samplerate)) + 1, got = 0;
  std::vector<int16_t> samples(wanted * channels);
  bool rewound = false;
  while (got < wanted) {
    sf_count_t part = sf_readf_short(file_.get(), &samples[got * channels], sf_count_t(wanted - got));
    if (part > 0) {
      got += size_t(part);
      rewound = false;
    } else if (!loop || rewound || sf_seek(file_.get(), 0, SEEK_SET) < 0) {
      break;  // also when a rewind yielded no samples
    } else {
      rewound = true;
    }
  }
  samples.resize(got * channels);
  return samples;
}
