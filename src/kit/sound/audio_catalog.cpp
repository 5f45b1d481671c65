/*
 * Looks up sounds by id and works out the pitch and volume of a single play.
 */
#include "kit/sound/audio_catalog.h"

#include <algorithm>
#include <random>

#include "engine/core/text.h"

namespace {

// Uses its own generator instead of Random, so that a battle runs the same with and without its sounds.
float Within(Vec2 range) {
  static std::minstd_rand source(std::random_device{}());
  // The range may be given in either order; the distribution needs the lower bound first.
  auto [low, high] = std::minmax(range.x, range.y);
  return std::clamp(std::uniform_real_distribution<float>(low, high)(source), low, high);
}

}  // namespace

float AudioEntry::GetPitch() const { return randomizePitch ? Within(pitchRange) : 1; }

// The random part is a factor on the limited volume: 0.8 with a draw of 0.95 gives 0.76.
float AudioEntry::GetVolume() const { return Clamp01(volume) * (randomizeVolume ? Within(volumeRange) : 1); }

// Searches from the end, so the last of several entries with the same id is used.
const AudioEntry* AudioCatalogSO::TryGetEntry(std::string_view id) const {
  if (IsBlank(id)) return nullptr;
  auto found =
      std::find_if(entries.rbegin(), entries.rend(), [&](const auto& entry) { return entry.id == id; });
  return found == entries.rend() ? nullptr : &*found;
}

// Of two entries with one id the earlier is reported, since the lookup finds the later one.
void AudioCatalogSO::OnLoaded(const std::function<void(std::string complaint)>& complain) {
  for (const AudioEntry& entry : entries) {
    if (IsBlank(entry.id))
      complain("a sound without an id");
    else if (TryGetEntry(entry.id) != &entry)
      complain("there is another sound \"" + entry.id + "\"");
  }
}
