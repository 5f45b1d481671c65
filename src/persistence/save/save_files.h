#pragma once
#include <optional>
#include <set>
#include <string>
#include <string_view>

struct GameSaveData;

// The save files of all accounts. Each is replaced whole: a kill at any moment leaves the old file or the
// new. A file that didn't load completely is the only copy of what was left out, so it is copied aside, or
// moved if it can't be read, before it is replaced.
class SaveFiles {
 public:
  static std::string Folder();
  static std::string GetSaveFilePath(std::string_view provider, std::string_view userId);

  static bool Read(const std::string& path, GameSaveData& data, std::string& failure);
  static bool Decode(std::string_view content, GameSaveData& data, std::string& failure);
  bool Write(const std::string& path, const GameSaveData& data, std::string& failure);
  // What the last Write couldn't write is kept for these.
  bool RepeatFailedWrite(std::string& failure);
  void ForgetFailedWrite() { failedWrite_.reset(); }
  bool Replace(const std::string& path, std::string_view content, std::string& failure);
  static bool WriteBackup(const std::string& path, std::string_view content,
                          std::string& failure);  // beside it

  void NoteLoad(const std::string& path, bool complete);
  // True for an existing file that was neither loaded nor written since the last ForgetSeen. The running game
  // doesn't stem from such a file, so saving over it would destroy it. A failed load counts as a load.
  bool IsUnseen(const std::string& path) const;
  void ForgetSeen() { seen_.clear(); }

 private:
  bool MoveAsideAndWrite(const std::string& path, const std::string& beside, std::string_view content,
                         std::string& failure);

  struct Content {
    std::string path, bytes;
  };

  std::set<std::string> seen_, incomplete_;
  std::optional<Content> failedWrite_;
};
