#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/service.h"
#include "engine/core/task.h"
#include "engine/data/fields.h"

struct ArchiveMetadata {
  std::string name, summary, extra;
  int playtime = 0;
  FIELDS(name, summary, extra, playtime)
};

struct ArchiveData {
  std::string uuid, fileId;
  int64_t createdTime = 0, modifiedTime = 0;  // larger is later
  ArchiveMetadata metadata;
  FIELDS(uuid, fileId, createdTime, modifiedTime, metadata)
};

// The cloud archives of the account that is logged in. Tasks may finish on any thread, and fail with a
// message for the player.
class ITapTapCloud : public Service<ITapTapCloud> {
 public:
  virtual ~ITapTapCloud() = default;

  virtual Task<std::vector<ArchiveData>> GetArchiveList() = 0;
  virtual Task<ArchiveData> CreateArchive(const ArchiveMetadata& metadata, const std::string& filePath) = 0;
  virtual Task<ArchiveData> UpdateArchive(const std::string& uuid, const ArchiveMetadata& metadata,
                                          const std::string& filePath) = 0;
  virtual Task<std::string> GetArchiveData(const std::string& uuid, const std::string& fileId) = 0;
};
