/*
 * Plays short sounds on a fixed set of channels. Play first checks the limits of the sound itself,
 * then asks ChooseFor for a channel and records there what ApplySettings later needs to recompute
 * the volume.
 */
#include "kit/sound/sfx_channels.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"

bool SfxChannels::Play(const AudioEntry& entry, AudioCategory category,
                       const AudioSettingsSaveData& settings) {
  double now = Clock::RealNow();
  auto last = lastPlayTimes_.find(entry.id);
  if (last != lastPlayTimes_.end() && float(now - last->second) < entry.cooldown) return false;
  auto playsIt = [&](const auto& channel) { return channel.IsBusy() && channel.audioId == entry.id; };
  // A `maxConcurrent` below 1 sets no limit.
  if (entry.maxConcurrent >= 1 && std::ranges::count_if(channels_, playsIt) >= entry.maxConcurrent)
    return false;
  SfxChannelState* channel = ChooseFor(entry.priority);
  if (!channel) return false;

  float pitch = entry.GetPitch();
  channel->audioId = entry.id;
  channel->priority = entry.priority;
  channel->category = category;
  channel->baseVolume = entry.GetVolume();
  // Pitch changes the playing time: a 3 second clip at pitch 2 ends after 1.5 seconds. The floor
  // of 0.01 prevents a division by zero.
  channel->endTime = now + SoundSource::ClipLength(entry.clip) / std::max(std::abs(pitch), 0.01f);
  channel->source.Play(entry.clip, settings.GetFinalVolume(channel->baseVolume, category), pitch);
  // Written only for a sound that plays, so a refused one does not restart its cooldown.
  lastPlayTimes_[entry.id] = now;
  return true;
}

// A free channel, else the one with a lower-priority sound that ends soonest.
SfxChannels::SfxChannelState* SfxChannels::ChooseFor(AudioPlaybackPriority priority) {
  SfxChannelState* chosen = nullptr;
  for (SfxChannelState& channel : channels_) {
    if (!channel.IsBusy()) return &channel;
    // The comparison is strict: a sound never cuts off another of its own priority.
    if (channel.priority < priority && (!chosen || channel.endTime < chosen->endTime)) chosen = &channel;
  }
  return chosen;
}

void SfxChannels::StopAll() {
  for (SfxChannelState& channel : channels_) channel.source.Stop();
}

void SfxChannels::ApplySettings(const AudioSettingsSaveData& settings) {
  for (SfxChannelState& channel : channels_)
    channel.source.SetVolume(settings.GetFinalVolume(channel.baseVolume, channel.category));
}
