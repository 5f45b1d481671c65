/*
 * Plays clips through one mixer voice, acquired at construction and released at destruction. When
 * a clip ends is computed from its length, and that time alone decides whether the source counts
 * as playing. Stopping and volume changes reach the mixer only before it.
 */
#include "engine/audio/sound_source.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/audio/clip_file.h"
#include "engine/audio/mixer.h"
#include "engine/core/clock.h"
#include "engine/data/files.h"

namespace {

constexpr float LongClip = 8;  // seconds; longer ones are streamed

std::string FileOf(const Sound& clip) { return Files::Asset("sounds/" + clip.path + ".ogg"); }

}  // namespace

SoundSource::SoundSource() : voice_(Mixer::NewVoice()) {}
SoundSource::~SoundSource() { Mixer::Release(voice_); }

void SoundSource::Play(const Sound& clip, float volume, float pitch, bool loop) {
  Stop();
  const float length = ClipLength(clip);
  if (length <= 0) return;
  volume_ = std::max(0.0f, volume);
  pitch = std::max(0.01f, pitch);
  // A 6 second clip at pitch 2 ends 3 seconds from now. A loop has no end, so it plays until Stop.
  end_ = loop ? std::numeric_limits<double>::infinity() : Clock::RealNow() + length / pitch;
  Mixer::Play(voice_, {FileOf(clip), volume_, pitch, loop, length > LongClip});
}

void SoundSource::Stop() {
  if (IsPlaying()) Mixer::Stop(voice_);
  end_ = 0;
}

void SoundSource::SetVolume(float volume) {
  volume = std::max(0.0f, volume);
  // The exchange yields the old volume, so an unchanged one sends nothing to the mixer.
  if (std::exchange(volume_, volume) != volume && IsPlaying()) Mixer::SetVolume(voice_, volume);
}

bool SoundSource::IsPlaying() const { return Clock::RealNow() < end_; }

float SoundSource::ClipLength(const Sound& clip) { return clip ? ClipFile::LengthOf(FileOf(clip)) : 0; }
void SoundSource::Preload(const Sound& clip) {
  if (clip) Mixer::Preload(FileOf(clip));
}
