#pragma once
#include "kit/sound/audio_catalog.h"

// The player's volumes and switches, saved in a file of their own.
struct AudioSettingsSaveData {
  float masterVolume = 1, bgmVolume = 1, sfxVolume = 1;
  bool muted = false, bgmEnabled = true, sfxEnabled = true;
  FIELDS(masterVolume, bgmVolume, sfxVolume, muted, bgmEnabled, sfxEnabled)

  bool IsOn(AudioCategory category) const;
  float GetFinalVolume(float baseVolume, AudioCategory category) const;

  void Load();  // absent keys keep their values; an unreadable file changes nothing
  void Save() const;
};
