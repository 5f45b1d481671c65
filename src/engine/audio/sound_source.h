#pragma once
#include <memory>

#include "engine/data/fields.h"

// Plays one clip at a time. Without a device it is silent and keeps the same timing, measured in real time.
class SoundSource {
 public:
  SoundSource();
  ~SoundSource();
  SoundSource(SoundSource&&) noexcept;
  SoundSource& operator=(SoundSource&&) noexcept;

  void Play(const Sound& clip, float volume = 1, float pitch = 1, bool loop = false);
  void Stop();
  void SetVolume(float volume);
  void SetPitch(float pitch);
  float Volume() const;
  bool IsPlaying() const;
  const Sound& Clip() const;

  static float ClipLength(const Sound& clip);  // in seconds; 0 when it is missing
  // Reads clips ahead, so that the first shot of a battle doesn't stutter.
  static void Preload(const Sound& clip);

 private:
  struct State;
  std::unique_ptr<State> state_;
};

namespace AudioDevice {
void Open();  // once; without a device, everything stays silent
void Close();
void SetPaused(bool paused);
}  // namespace AudioDevice
