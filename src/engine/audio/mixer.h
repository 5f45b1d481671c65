#pragma once
#include <string>

// The thread that owns the sound device. Opening it, decoding and streaming never block a frame: every
// call returns at once, and does nothing while there is no device.
namespace Mixer {

void Open();
void Close();
void SetPaused(bool paused);

// Returns the id that the calls below take.
int NewVoice();
struct Clip {
  std::string file;
  float volume = 1, pitch = 1;
  bool loop = false;
  bool stream = false;  // decode while playing; for long clips
};
void Play(int voice, Clip clip);
void Stop(int voice);
void SetVolume(int voice, float volume);
void Release(int voice);
void Preload(std::string file);

}  // namespace Mixer
