#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/clock.h"

// Whole files. Paths are relative to the data folder of saves and settings unless they are absolute.
// On failure, functions return false and fill `failure`.
namespace Files {

const std::string& DataFolder();
void SetDataFolder(std::string folder);  // empty: the platform's per-user folder
std::string InDataFolder(std::string_view relative);

// While it lives, no other game can lock the data folder. The system releases it when the process dies.
class DataFolderLock {
 public:
  DataFolderLock();
  ~DataFolderLock();
  DataFolderLock(const DataFolderLock&) = delete;
  DataFolderLock& operator=(const DataFolderLock&) = delete;

  // False too where the folder can't be locked at all: that must not keep the game from starting.
  bool HeldByAnother() const { return heldByAnother_; }

 private:
  int descriptor_ = -1;
  bool heldByAnother_ = false;
};

bool Exists(const std::string& path);      // also true when the folder can't be searched: Read says why
constexpr int64_t MaxReadSize = 64 << 20;  // a longer file is damaged, and Read fails
bool Read(const std::string& path, std::string& content, std::string& failure);
// Atomic: writes a temporary file, flushes and renames it, so a reader never sees a partial file.
// Makes missing folders.
bool Write(const std::string& path, std::string_view content, std::string& failure);
bool Delete(const std::string& path, std::string& failure);  // a missing file is fine, a folder isn't
bool Copy(const std::string& from, const std::string& to, std::string& failure);
bool Rename(const std::string& from, const std::string& to, std::string& failure);
bool MakeFolder(const std::string& path, std::string& failure);
// All files below the folder and its folders, sorted, as paths within it.
std::vector<std::string> Below(const std::string& folder, std::vector<std::string>& failures);
bool ModifiedAt(const std::string& path, Clock::Instant& instant);

// The full path of an asset: "definitions", "pictures/ui/button.svg". Every reader of assets gets its path
// here. The folder is `assets` beside the executable, else that of the source tree.
std::string Asset(std::string_view relative);
void SetAssetFolder(std::string folder);  // empty: the default

}  // namespace Files
