#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// Reads a sound file as 16-bit samples. Works on any thread.
class ClipFile {
 public:
  // Nothing when it is missing or no sound.
  static std::unique_ptr<ClipFile> Open(const std::string& path);
  virtual ~ClipFile() = default;

  virtual int Channels() const = 0;
  virtual int Rate() const = 0;       // samples a second and channel
  virtual float Seconds() const = 0;  // at its own pitch
  // The next part, at most this long; begins anew at the end when it loops. Empty at the end.
  virtual std::vector<int16_t> Read(float seconds, bool loop) = 0;
};
