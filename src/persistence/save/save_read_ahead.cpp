/*
 * Bets that the most recently written .dat file is the one the player will load, and decodes it on
 * a worker thread. Start launches the work; Read collects it, compares the bytes with those of the
 * requested file, and decodes afresh when they differ. The path plays no part in that test, so a
 * wrong guess costs only time.
 */
#include "persistence/save/save_read_ahead.h"

#include <filesystem>
#include <utility>

#include "engine/data/files.h"
#include "persistence/save/save_data.h"
#include "persistence/save/save_files.h"

namespace {

// Empty when there is none.
std::string NewestSavePath() {
  namespace fs = std::filesystem;
  std::error_code ignored;
  fs::path newest;
  for (const auto& entry : fs::directory_iterator(SaveFiles::Folder(), ignored))
    if (entry.path().extension() == ".dat" &&
        (newest.empty() || entry.last_write_time(ignored) > fs::last_write_time(newest, ignored)))
      newest = entry.path();
  return newest.string();
}

}  // namespace

struct SaveReadAhead::Decoded {
  std::string content;
  GameSaveData data;
};

void SaveReadAhead::Start() {
  const std::string path = NewestSavePath();
  if (path.empty()) return;
  newest_ = std::async(std::launch::async, [path]() -> std::shared_ptr<Decoded> {
    const auto save = std::make_shared<Decoded>();
    std::string ignored;  // Read meets the same failure and reports it
    if (Files::Read(path, save->content, ignored) && SaveFiles::Decode(save->content, save->data, ignored))
      return save;
    return nullptr;
  });
}

bool SaveReadAhead::Read(const std::string& path, GameSaveData& data, std::string& failure) {
  // Waits if the worker is still running. get() empties the future, so a later Read finds it
  // invalid and decodes for itself.
  const std::shared_ptr<Decoded> ahead = newest_.valid() ? newest_.get() : nullptr;
  std::string content;
  if (!Files::Read(path, content, failure)) return false;
  if (!ahead || ahead->content != content) return SaveFiles::Decode(content, data, failure);
  data = std::move(ahead->data);
  return true;
}
