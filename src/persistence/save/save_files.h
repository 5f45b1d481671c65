#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "persistence/save/save_data.h"

// Reads and writes save files. Writes are atomic: a kill leaves the old file or the new one. A file that
// failed to load is backed up before it is replaced.
class SaveFiles {
 public:
  static std::string GetSaveFilePath(std::string_view provider, std::string_view userId);

  static bool Read(const std::string& path, GameSaveData& data, std::string& failure);
  bool Write(const std::string& path, const GameSaveData& data, std::string& failure);
  bool Replace(const std::string& path, std::string_view content, std::string& failure);

  void NoteLoad(const std::string& path, bool success);

 private:
  std::vector<std::string> unloaded_;
};
