/*
 * Plays sounds by catalogue id: short ones go to the channels, while music runs through one source
 * and one routine. PlayBgm and StopBgm stop the running routine before they start another, so two
 * fades never compete for the volume. The fade is kept apart from the player's settings and
 * multiplied with them, which lets a changed setting take effect at any point of a switch.
 */
#include "kit/sound/audio_manager.h"

#include "engine/core/clock.h"
#include "engine/core/log.h"

namespace {
constexpr float BgmSwitchPauseDuration = 0.2f;
}

void AudioManager::OnCreated() {
  settings_.Load();
  // A catalogue given through SetCatalog before this point is kept.
  if (!catalog_) catalog_ = Definitions::Find<AudioCatalogSO>("AudioCatalog");
  if (!catalog_) return;
  for (const AudioEntry& entry : catalog_->entries)
    if (entry.category != AudioCategory::Bgm) SoundSource::Preload(entry.clip);
}

const AudioEntry* AudioManager::TryGetEntry(std::string_view id) const {
  const AudioEntry* entry = catalog_ ? catalog_->TryGetEntry(id) : nullptr;
  if (!entry) Log::Warning("AudioManager", "Audio id not found: {}", id);
  return entry;
}

// The caller's category, not the entry's, decides which setting applies, so an Ui entry played
// through PlaySfx counts as Sfx.
bool AudioManager::PlayNamed(std::string_view id, AudioCategory category) {
  const AudioEntry* entry = TryGetEntry(id);
  if (!entry || !settings_.IsOn(category)) return false;
  if (!entry->clip) {
    Log::Warning("AudioManager", "SFX clip is missing for id: {}", id);
    return false;
  }
  if (entry->category == AudioCategory::Bgm) {
    Log::Warning("AudioManager", "PlaySfx received BGM id: {}", id);
    return false;
  }
  return channels_.Play(*entry, category, settings_);
}

// Unlike PlayNamed it logs nothing here when the id, the clip or the right category is lacking.
bool AudioManager::PlayOptionalSfx(std::string_view id) {
  const AudioEntry* entry = catalog_ ? catalog_->TryGetEntry(id) : nullptr;
  if (!entry || !entry->clip || entry->category == AudioCategory::Bgm) return false;
  return channels_.Play(*entry, AudioCategory::Sfx, settings_);
}

void AudioManager::SetSfxEnabled(bool enabled) {
  if (!enabled) StopAllSfx();
  Change(settings_.sfxEnabled, enabled);
}

void AudioManager::ApplySettings() {
  // Setting the same fade again recalculates the music volume from the new settings.
  SetBgmFade(bgmFade_);
  channels_.ApplySettings(settings_);
}

bool AudioManager::PlayBgm(std::string_view id, float fadeDuration) {
  const AudioEntry* entry = TryGetEntry(id);
  if (!entry) return false;
  // Only a warning: the entry is still played, but it loops only if its own loop flag is set.
  if (entry->category != AudioCategory::Bgm)
    Log::Warning("AudioManager", "PlayBgm received non-BGM id: {}", id);
  if (!entry->clip) {
    Log::Warning("AudioManager", "BGM clip is missing for id: {}", id);
    return false;
  }
  // Compares with the wanted track, not the current one, so repeated requests during a switch
  // don't restart it.
  if (wantedBgmId_ == id && (bgmRoutine_.Running() || bgm_.IsPlaying())) return true;
  bgmRoutine_.Stop();
  wantedBgmId_ = id;
  bgmRoutine_ = StartRoutine(SwitchBgm(*entry, fadeDuration));
  return true;
}

void AudioManager::StopBgm(float fadeDuration) {
  bgmRoutine_.Stop();
  // Cleared so that asking for the same track during the fade-out starts a new routine instead of
  // counting as already playing.
  wantedBgmId_.clear();
  bgmRoutine_ = StartRoutine(FadeOutBgm(fadeDuration));
}

// Takes the entry by value, as the routine runs on over many frames and keeps its own copy.
Routine AudioManager::SwitchBgm(AudioEntry entry, float fadeDuration) {
  // A switch back to the track that is fading out only fades it in again.
  if (!bgm_.IsPlaying() || currentBgmId_ != entry.id) {
    if (bgm_.IsPlaying()) {
      co_await FadeOutBgm(fadeDuration);
      co_await WaitReal(BgmSwitchPauseDuration);
    }
    currentBgmId_ = entry.id;
    bgmBaseVolume_ = entry.volume;
    bgm_.Play(entry.clip, 0, 1, entry.loop || entry.category == AudioCategory::Bgm);
    // Follows the new base volume, which it uses, and sets the point from which the fade-in below
    // starts.
    SetBgmFade(0);
  }
  co_await FadeBgm(1, fadeDuration);
}

Routine AudioManager::FadeOutBgm(float duration) {
  if (bgm_.IsPlaying()) co_await FadeBgm(0, duration);
  bgm_.Stop();
  currentBgmId_.clear();
}

// Starts from the present fade, so an interrupted one continues without a jump: stopped at 0.4, it
// goes from 0.4 to the new goal over the full duration. A duration of zero or less skips the loop
// and sets the goal at once.
Routine AudioManager::FadeBgm(float to, float duration) {
  float from = bgmFade_;
  for (float elapsed = 0; elapsed < duration;) {
    elapsed += Clock::RealDelta();
    SetBgmFade(Lerp(from, to, Clamp01(elapsed / duration)));
    co_await NextFrame();
  }
  SetBgmFade(to);
}

// A share of the volume that the settings allow, so that switching music off holds during a fade too.
void AudioManager::SetBgmFade(float fade) {
  bgmFade_ = fade;
  bgm_.SetVolume(settings_.GetFinalVolume(bgmBaseVolume_, AudioCategory::Bgm) * fade);
}
