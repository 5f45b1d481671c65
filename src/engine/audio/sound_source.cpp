#include "engine/audio/sound_source.h"

#include <algorithm>
#include <unordered_map>

#include "engine/audio/clip_file.h"
#include "engine/audio/mixer.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/data/files.h"

namespace {

constexpr float LongClip = 8;  // seconds; longer ones are streamed

std::string FileOf(const Sound& clip) { return Files::Asset("sounds/" + clip.path + ".ogg"); }

float LengthOf(const std::string& file) {
  static std::unordered_map<std::string, float> known;
  auto [place, fresh] = known.try_emplace(file, 0);
  if (fresh) {
    if (auto clip = ClipFile::Open(file))
      place->second = clip->Seconds();
    else
      Log::Warning("SoundSource", "no sound {}", file);
  }
  return place->second;
}

}  // namespace

// Playback state is derived from the clip's length, never queried from the device.
struct SoundSource::State {
  Sound clip;
  float volume = 1, pitch = 1, length = 0;
  bool loop = false, playing = false;
  double since = 0;  // real time at which `position` was recorded
  float position = 0;
  int voice = Mixer::NewVoice();

  float Position() const { return position + float(Clock::RealNow() - since) * pitch; }
  void Mark(float at) {
    position = at;
    since = Clock::RealNow();
  }
};

SoundSource::SoundSource() : state_(std::make_unique<State>()) {}
SoundSource::~SoundSource() {
  if (state_) Mixer::Release(state_->voice);
}
SoundSource::SoundSource(SoundSource&&) noexcept = default;
SoundSource& SoundSource::operator=(SoundSource&& other) noexcept {
  std::swap(state_, other.state_);
  return *this;
}

void SoundSource::Play(const Sound& clip, float volume, float pitch, bool loop) {
  Stop();
  State& state = *state_;
  state.clip = clip;
  state.volume = std::max(0.0f, volume);
  state.pitch = std::max(0.01f, pitch);
  state.loop = loop;
  state.length = ClipLength(clip);
  state.playing = state.length > 0;
  state.Mark(0);
  if (state.playing)
    Mixer::Play(state.voice, {FileOf(clip), state.volume, state.pitch, loop, state.length > LongClip});
}

void SoundSource::Stop() {
  if (IsPlaying()) Mixer::Stop(state_->voice);
  state_->playing = false;
}

void SoundSource::SetVolume(float volume) {
  volume = std::max(0.0f, volume);
  if (state_->volume == volume) return;
  state_->volume = volume;
  if (IsPlaying()) Mixer::SetVolume(state_->voice, volume);
}

void SoundSource::SetPitch(float pitch) {
  pitch = std::max(0.01f, pitch);
  if (state_->pitch == pitch) return;
  state_->Mark(state_->Position());
  state_->pitch = pitch;
  if (IsPlaying()) Mixer::SetPitch(state_->voice, pitch);
}

float SoundSource::Volume() const { return state_->volume; }
bool SoundSource::IsPlaying() const {
  return state_->playing && (state_->loop || state_->Position() < state_->length);
}
const Sound& SoundSource::Clip() const { return state_->clip; }

float SoundSource::ClipLength(const Sound& clip) { return clip ? LengthOf(FileOf(clip)) : 0; }
void SoundSource::Preload(const Sound& clip) {
  if (float length = ClipLength(clip); length > 0 && length <= LongClip) Mixer::Preload(FileOf(clip));
}

namespace AudioDevice {
void Open() { Mixer::Open(); }
void Close() { Mixer::Close(); }
void SetPaused(bool paused) { Mixer::SetPaused(paused); }
}  // namespace AudioDevice
