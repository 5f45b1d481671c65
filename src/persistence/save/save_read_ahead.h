#pragma once
#include <future>
#include <memory>
#include <string>

struct GameSaveData;

// Decodes the newest save on another thread while the login page waits for a tap. A full save takes longer to
// decode than a frame lasts.
class SaveReadAhead {
 public:
  void Start();
  // Like SaveFiles::Read. The result of Start is used once, and only if the file still holds the same bytes.
  bool Read(const std::string& path, GameSaveData& data, std::string& failure);

 private:
  struct Decoded;
  std::future<std::shared_ptr<Decoded>> newest_;  // null if it can't be read
};
