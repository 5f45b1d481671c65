#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "persistence/save/save_data.h"

// The save files of all accounts. Each is replaced whole: a kill at any moment leaves the old one or the new.
// A file that would not load is the player's only copy of what he had: it is copied aside before anything
// takes its place.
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
