#pragma once
#include "kit/sound/audio_catalog.h"

// How loud the player wants it, kept in a small file of its own.
struct AudioSettingsSaveData {
  float masterVolume = 1, bgmVolume = 1, sfxVolume = 1;
  bool muted = false, bgmEnabled = true, sfxEnabled = true;
  FIELDS(masterVolume, bgmVolume, sfxVolume, muted, bgmEnabled, sfxEnabled)

  bool IsOn(AudioCategory category) const;
  float GetFinalVolume(float baseVolume, AudioCategory category) const;

  void Load();  // leaves what the file doesn't say, or everything when it can't be read
  void Save() const;
};
