/*
 * Stores the player's sound settings as JSON and turns them into the volume a source plays at.
 * Load clamps the three stored volumes, which is why GetFinalVolume clamps only the base volume it
 * is given.
 */
#include "kit/sound/audio_settings.h"

#include "engine/core/log.h"
#include "engine/data/files.h"
#include "engine/data/records.h"

namespace {
constexpr const char* AudioSettingsPath = "settings/audio_settings.json";
}

bool AudioSettingsSaveData::IsOn(AudioCategory category) const {
  return category == AudioCategory::Bgm ? bgmEnabled : sfxEnabled;
}

float AudioSettingsSaveData::GetFinalVolume(float baseVolume, AudioCategory category) const {
  if (muted || !IsOn(category)) return 0;
  // With sfxVolume 0.5, masterVolume 0.8 and a base of 1.5, the base counts as 1 and the result is
  // 0.4.
  return (category == AudioCategory::Bgm ? bgmVolume : sfxVolume) * Clamp01(baseVolume) * masterVolume;
}

void AudioSettingsSaveData::Load() {
  std::string failure;
  if (!Records::ReadFile(AudioSettingsPath, *this, failure))
    Log::Warning("AudioManager", "Failed to load audio settings: {}", failure);
  for (float* volume : {&masterVolume, &bgmVolume, &sfxVolume}) *volume = Clamp01(*volume);
}

void AudioSettingsSaveData::Save() const {
  std::string failure;
  if (!Files::Write(AudioSettingsPath, Records::ToJson(*this), failure))
    Log::Warning("AudioManager", "Failed to save audio settings: {}", failure);
}
