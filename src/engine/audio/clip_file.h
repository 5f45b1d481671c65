#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// Reads a sound file as 16-bit samples. Works on any thread.
class ClipFile {
 public:
  // Null if the file is missing or not a sound.
  static std::unique_ptr<ClipFile> Open(const std::string& path);
  virtual ~ClipFile() = default;

  virtual int Channels() const = 0;
  virtual int Rate() const = 0;       // samples per second and channel
  virtual float Seconds() const = 0;  // at pitch 1
  // Reads the next chunk, wrapping around if `loop`. Empty at the end.
  virtual std::vector<int16_t> Read(float seconds, bool loop) = 0;
};
