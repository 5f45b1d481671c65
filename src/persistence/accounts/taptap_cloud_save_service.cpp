/*
 * Moves the current account's save between the local file and the TapTap cloud. Both transfers
 * check the login and the save manager, then start a routine on the singleton that fetches the
 * newest archive and settles the caller's task. The save path read at the start stands for the
 * account: it is compared again once the archive list is in and, for a download, once the bytes
 * are in. An upload saves the game before it sends the file, while a download keeps the former
 * bytes so that a failed load can be undone.
 */
#include "persistence/accounts/taptap_cloud_save_service.h"

#include <algorithm>
#include <tuple>

#include "basics/refusal.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/data/files.h"
#include "engine/data/records.h"
#include "persistence/accounts/login_service.h"
#include "persistence/accounts/platform_service.h"
#include "persistence/save/save_identity.h"
#include "persistence/save/save_manager.h"

namespace {

constexpr const char* AccountChangedText = "账号已切换，云存档操作已取消。";
constexpr const char* NoAnswerText = "云端没有响应，请稍后重试。";

struct ArchiveExtraData {
  std::string provider, userId, savePath, saveTimeUtc;
  FIELDS(provider, userId, savePath, saveTimeUtc)
};

ArchiveMetadata BuildArchiveMetadata(const std::string& savePath) {
  const std::string& userId = SaveIdentityHelper::CurrentUserId();
  const ArchiveExtraData extra{SaveIdentityHelper::CurrentProvider(), userId, savePath, Clock::UtcStamp()};
  return {.name = TapTapCloudSaveService::ArchiveName,
          .summary =
              fmt::format("账号 {} 于 {} 上传", IsBlank(userId) ? "<empty>" : userId, Clock::LocalDateTime()),
          .extra = Records::ToJson(extra)};
}

void LogArchive(std::string_view what, const ArchiveData& archive) {
  Log::Info("TapTapCloudSaveService", "{}: uuid={}, fileId={}, modifiedTime={}", what, archive.uuid,
            archive.fileId, archive.modifiedTime);
}

// Why neither transfer can begin; null when they can.
const char* CloudTransferRefusal() {
  if (!TapTapCloudSaveService::IsAvailableForCurrentLogin()) return TapTapCloudSaveService::UnavailableText;
  return SaveManager::HasInstance() ? nullptr : "SaveManager 不存在。";
}

// A logout or a login on another channel counts as a change too, because a refusal text is a
// non-null pointer and converts to true.
bool AccountChangedFrom(const std::string& savePath) {
  return CloudTransferRefusal() || SaveManager::Require().GetCurrentSavePath() != savePath;
}

bool TryAdoptDownloadedSave(std::string_view bytes, std::string& error) {
  SaveManager& saves = SaveManager::Require();
  // Checked before the disk is touched, so an archive that is refused here leaves the local save
  // as it was.
  if (!saves.IsSaveOfCurrentAccount(bytes)) return Refuse(error, "云端存档已损坏或不属于当前账号。");
  std::string previous;
  const bool hadSave = saves.TryReadCurrentSaveBytes(previous, error);
  if (!saves.TryOverwriteCurrentSave(bytes, error)) return false;
  // An archive that loads only in part may hold less than the local save did, so that one is kept beside it.
  const auto keepPrevious = [&] {
    return !hadSave || SaveFiles::WriteBackup(saves.GetCurrentSavePath(), previous, error);
  };
  // A complete load ends here. A partial one is accepted only once the previous bytes are in a
  // backup; if that write fails, the download is rolled back like a failed load. Without an
  // earlier save there is nothing to keep, and a partial load is enough.
  if (saves.LoadCurrent() && (!saves.WasLastLoadPartial() || keepPrevious())) return true;

  // The failed load may have changed some managers, so the previous file is loaded too.
  if (!hadSave)
    Files::Delete(saves.GetCurrentSavePath(), error);
  else if (saves.TryOverwriteCurrentSave(previous, error))
    saves.LoadCurrent();
  return Refuse(error, "云存档已写入本地，但本地读取失败。");
}

}  // namespace

bool TapTapCloudSaveService::IsAvailableForCurrentLogin() {
  const LoginResult* login = LoginService::Current();
  // Normalizing lets a login stored as "channel_taptap" pass. A local account has a blank channel
  // id and is refused.
  return login && PlatformServiceFactory::NormalizeChannelId(login->channelId) == "taptap";
}

// The creation time decides only when the modification times are equal: modified 20, created 1
// beats modified 10, created 5, but loses to modified 20, created 3. Equal archives are not newer
// than each other, and min_element needs such a strict order.
bool TapTapCloudSaveService::IsArchiveNewer(const ArchiveData& candidate, const ArchiveData& current) {
  return std::tie(candidate.modifiedTime, candidate.createdTime) >
         std::tie(current.modifiedTime, current.createdTime);
}

Task<std::optional<ArchiveData>> TapTapCloudSaveService::GetLatestArchiveOrNullAsync() {
  using Latest = Task<std::optional<ArchiveData>>;
  if (!IsAvailableForCurrentLogin()) return Latest::Broken(UnavailableText);
  Latest latest;
  // The lambda holds a copy of the task, and copies share one outcome, so settling it here settles
  // the task that the caller got.
  ITapTapCloud::Current()->GetArchiveList().Then([latest](const Task<std::vector<ArchiveData>>& list) {
    if (list.Failed()) return latest.Fail(list.Failure());
    if (list.Value().empty()) {
      Log::Info("TapTapCloudSaveService", "Cloud archive list is empty.");
      // No archive is a normal answer, not a failure: an upload then creates the first one, and a
      // download tells the player that there is nothing to read.
      return latest.Succeed(std::nullopt);
    }
    // The order puts newer archives first, so the "smallest" element is the newest: of the times
    // 10, 30 and 20 it picks 30. The list must not be empty here, since the iterator is
    // dereferenced at once.
    const ArchiveData& newest = *std::ranges::min_element(list.Value(), IsArchiveNewer);
    LogArchive(fmt::format("Latest of {} archives", list.Value().size()), newest);
    latest.Succeed(newest);
  });
  // The time limit runs in a routine of its own, so the caller gets the task immediately and can
  // simply await it without adding another limit.
  Require().StartRoutine(AnswerWithin(AnswerSeconds, latest, NoAnswerText));
  return latest;
}

Task<ArchiveData> TapTapCloudSaveService::UploadCurrentSaveAsync() {
  if (const char* refusal = CloudTransferRefusal()) return Task<ArchiveData>::Broken(refusal);
  Task<ArchiveData> result;
  Require().StartRoutine(Require().Upload(result));
  return result;
}

Task<ArchiveData> TapTapCloudSaveService::DownloadLatestSaveAsync() {
  if (const char* refusal = CloudTransferRefusal()) return Task<ArchiveData>::Broken(refusal);
  Task<ArchiveData> result;
  Require().StartRoutine(Require().Download(result));
  return result;
}

Routine TapTapCloudSaveService::Upload(Task<ArchiveData> result) {
  // The cloud is given the file on disk, so the running game has to be written first; otherwise an
  // older state would be uploaded.
  if (!SaveManager::Require().SaveCurrent()) co_return result.Fail("本地存档保存失败。");
  const std::string path = SaveManager::Require().GetCurrentSavePath();
  if (IsBlank(path)) co_return result.Fail("当前存档路径无效。");
  // Built before the first wait, while the current identity is still the one whose save was just
  // written.
  const ArchiveMetadata metadata = BuildArchiveMetadata(path);

  const auto latest = GetLatestArchiveOrNullAsync();
  co_await latest;
  if (latest.Failed()) co_return result.Fail(latest.Failure());
  // The player may have switched accounts during the wait. Going on would put this account's file
  // into the other one's cloud.
  if (AccountChangedFrom(path)) co_return result.Fail(AccountChangedText);

  ITapTapCloud& cloud = *ITapTapCloud::Current();
  // Updating by uuid keeps the account at one archive; only an account without one gets a new one.
  const Task<ArchiveData> stored = latest.Value() ? cloud.UpdateArchive(latest.Value()->uuid, metadata, path)
                                                  : cloud.CreateArchive(metadata, path);
  co_await AnswerWithin(AnswerSeconds, stored, NoAnswerText);
  if (stored.Failed()) co_return result.Fail(stored.Failure());
  LogArchive("Upload completed", stored.Value());
  result.Succeed(stored.Value());
}

Routine TapTapCloudSaveService::Download(Task<ArchiveData> result) {
  const std::string path = SaveManager::Require().GetCurrentSavePath();
  const auto latest = GetLatestArchiveOrNullAsync();
  co_await latest;
  if (latest.Failed()) co_return result.Fail(latest.Failure());
  if (AccountChangedFrom(path)) co_return result.Fail(AccountChangedText);
  if (!latest.Value()) co_return result.Fail("云端没有可读取的存档。");
  const ArchiveData& archive = *latest.Value();
  if (IsBlank(archive.uuid) || IsBlank(archive.fileId)) co_return result.Fail("云端存档缺少文件信息。");

  const Task<std::string> bytes = ITapTapCloud::Current()->GetArchiveData(archive.uuid, archive.fileId);
  co_await AnswerWithin(AnswerSeconds, bytes, NoAnswerText);
  if (bytes.Failed()) co_return result.Fail(bytes.Failure());
  // Checked again because the bytes took a second wait, and the next step overwrites whichever
  // save is current by now.
  if (AccountChangedFrom(path)) co_return result.Fail(AccountChangedText);
  if (bytes.Value().empty()) co_return result.Fail("云端返回的存档数据为空。");

  std::string error;
  if (!TryAdoptDownloadedSave(bytes.Value(), error)) co_return result.Fail(error);
  LogArchive("Download completed", archive);
  result.Succeed(archive);
}
