#pragma once
#include <optional>
#include <string>

#include "engine/core/object.h"
#include "platform/taptap_cloud.h"

// Copies the account's save file to its one cloud archive and back. A failed task carries the reason for the
// player. The component only hosts the routines that wait for the cloud.
class TapTapCloudSaveService : public Singleton<TapTapCloudSaveService> {
 public:
  static constexpr const char* ArchiveName = "Dunrevel_Save";
  static constexpr float AnswerSeconds = 60;  // how long to wait for each answer of the cloud
  static constexpr const char* UnavailableText = "当前不是 TapTap 登录，云存档不可用。";

  static bool IsAvailableForCurrentLogin();
  // Saves first, then replaces the newest archive or creates one.
  static Task<ArchiveData> UploadCurrentSaveAsync();
  // Replaces the local save with the newest archive and loads it. A failure keeps the local save.
  static Task<ArchiveData> DownloadLatestSaveAsync();
  static Task<std::optional<ArchiveData>> GetLatestArchiveOrNullAsync();

  static bool IsArchiveNewer(const ArchiveData& candidate, const ArchiveData& current);

 private:
  Routine Upload(Task<ArchiveData> result);
  Routine Download(Task<ArchiveData> result);
};
