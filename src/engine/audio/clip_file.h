#pragma once
#include <sndfile.h>

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// Reads a sound file as 16-bit samples. Works on any thread.
class ClipFile {
 public:
  // Empty if the file is missing or not a sound.
  static std::optional<ClipFile> Open(const std::string& path);
  // The same as its Seconds(), or 0. Opening a file takes a millisecond, so the length is remembered.
  static float LengthOf(const std::string& path);

  int Channels() const { return info_.channels; }
  int Rate() const { return info_.samplerate; }  // samples per second and channel
  float Seconds() const { return float(double(info_.frames) / info_.samplerate); }  // at pitch 1
  // Reads the next chunk, wrapping around if `loop`. Empty at the end.
  std::vector<int16_t> Read(float seconds, bool loop);

 private:
  explicit ClipFile(const std::string& path);

  SF_INFO info_{};
  std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> file_;
};
