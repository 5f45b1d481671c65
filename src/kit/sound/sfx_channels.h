#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/audio/sound_source.h"
#include "kit/sound/audio_settings.h"

// The few channels on which all short sounds play. A sound that finds none is dropped, never queued.
class SfxChannels {
 public:
  explicit SfxChannels(int count) : channels_(size_t(count)) {}

  // False during the sound's cooldown, at its `maxConcurrent`, or when no channel is free or of lower
  // priority.
  bool Play(const AudioEntry& entry, AudioCategory category, const AudioSettingsSaveData& settings);
  void StopAll();
  void ApplySettings(const AudioSettingsSaveData& settings);

 private:
  struct SfxChannelState {
    SoundSource source;
    std::string audioId;
    AudioPlaybackPriority priority = AudioPlaybackPriority::Low;
    AudioCategory category = AudioCategory::Sfx;
    float baseVolume = 1;
    double endTime = 0;  // expected, in real time
    bool IsBusy() const { return source.IsPlaying(); }
  };
  SfxChannelState* ChooseFor(AudioPlaybackPriority priority);

  std::vector<SfxChannelState> channels_;
  std::map<std::string, double> lastPlayTimes_;
};
