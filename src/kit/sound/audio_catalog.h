#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/definitions.h"

enum class AudioCategory { Bgm, Sfx, Ui };
ENUM_NAMES(AudioCategory, Bgm, Sfx, Ui)
enum class AudioPlaybackPriority { Low, Medium, High };
ENUM_NAMES(AudioPlaybackPriority, Low, Medium, High)

// One sound of the catalogue and how it is played.
struct AudioEntry {
  std::string id;
  Sound clip;
  AudioCategory category = AudioCategory::Sfx;
  bool loop = false;  // music loops without it
  float volume = 1;
  AudioPlaybackPriority priority = AudioPlaybackPriority::Medium;
  float cooldown = 0.05f;  // least real time between two starts
  int maxConcurrent = 2;   // less than 1: no limit
  bool randomizePitch = false;
  Vec2 pitchRange{0.97f, 1.03f};
  bool randomizeVolume = false;
  Vec2 volumeRange{0.95f, 1};
  FIELDS(id, clip, category, loop, volume, priority, cooldown, maxConcurrent, randomizePitch, pitchRange,
         randomizeVolume, volumeRange)

  float GetPitch() const;   // a new one for each play
  float GetVolume() const;  // likewise
};

// All sounds by their id.
class AudioCatalogSO : public Definition {
 public:
  std::vector<AudioEntry> entries;
  FIELDS(entries)

  const AudioEntry* TryGetEntry(std::string_view id) const;
  void OnLoaded(const std::function<void(std::string complaint)>& complain) override;
};
