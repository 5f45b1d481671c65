#pragma once
#include "engine/data/fields.h"

// Plays one clip at a time. Without a device it is silent and keeps the same timing, measured in real time.
class SoundSource {
 public:
  SoundSource();
  ~SoundSource();
  SoundSource(const SoundSource&) = delete;
  SoundSource& operator=(const SoundSource&) = delete;

  void Play(const Sound& clip, float volume = 1, float pitch = 1, bool loop = false);
  void Stop();
  void SetVolume(float volume);
  bool IsPlaying() const;

  static float ClipLength(const Sound& clip);  // in seconds; 0 when it is missing
  // Reads a whole clip ahead, so that the first shot of a battle doesn't stutter. Not for music.
  static void Preload(const Sound& clip);

 private:
  const int voice_;
  float volume_ = 1;
  double end_ = 0;  // real time, derived from the clip's length; the device is never asked
};
