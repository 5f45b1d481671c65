/*
 * Keeps an account's cloud archives in one JSON file and answers as a remote service would. A call
 * hands its work to Answer, which runs it at once on a freshly read CloudAccount and passes the
 * result or error message to Report. Report waits out the scripted delay and settles the task, on
 * another thread if scripted. No account data stays in memory between calls.
 */
#include "platform/local_taptap_cloud.h"

#include <algorithm>
#include <stdexcept>
#include <thread>

#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "engine/data/crypto.h"
#include "engine/data/files.h"
#include "engine/data/records.h"
#include "platform/local_taptap_sdk.h"

namespace {

struct StoredArchive {
  ArchiveData archive;
  std::string base64Content;
  FIELDS(archive, base64Content)
};

// The archives of the local SDK's account. Every failure throws.
struct CloudAccount {
  std::vector<StoredArchive> archives;
  FIELDS(archives)

  static std::string Path() {
    // The hash turns any union id into a plain hex file name; another scripted account means
    // another file.
    return "cloud/" + Crypto::ComputeSha256Hex(LocalTapTapSdk::Require().script.account.unionId) + ".json";
  }

  static CloudAccount Read() {
    CloudAccount account;
    std::string failure;
    if (!Records::ReadFile(Path(), account, failure)) throw std::runtime_error("云端数据无法读取。");
    return account;
  }

  // The reference points into `archives`, so it holds until that vector grows or the account goes
  // away.
  StoredArchive& Find(const std::string& uuid) {
    const auto found =
        std::ranges::find_if(archives, [&](const auto& each) { return each.archive.uuid == uuid; });
    if (found == archives.end()) throw std::runtime_error("云端没有这份存档。");
    return *found;
  }

  // `stored` must be an element of this account's `archives`: the whole account is written, so a
  // change to a copy would be lost. The upload is read first, so a failure there leaves the stored
  // data untouched.
  ArchiveData Store(StoredArchive& stored, const ArchiveMetadata& metadata, const std::string& filePath) {
    std::string content, failure;
    if (!Files::Read(filePath, content, failure)) throw std::runtime_error("待上传的文件无法读取。");
    stored.base64Content = Crypto::ToBase64(content);
    stored.archive.metadata = metadata;
    // A new id for each upload makes ids from earlier listings stale, and GetArchiveData refuses
    // those.
    stored.archive.fileId = Random::Identifier();
    stored.archive.modifiedTime = Clock::UnixSeconds();
    if (!Files::Write(Path(), Records::ToJson(*this), failure))
      throw std::runtime_error("云端数据无法写入。");
    return stored.archive;
  }
};

}  // namespace

template <class T>
Task<T> LocalTapTapCloud::Answer(const std::function<T()>& request) {
  Task<T> task;
  try {
    // A scripted error comes before the request, so nothing is read or written.
    if (!script.error.empty()) throw std::runtime_error(script.error);
    // request() runs while the lambda is being built, before any delay. Callers can therefore
    // capture their arguments by reference, and what it throws reaches the catch below.
    StartRoutine(Report([task, result = request()] { task.Succeed(result); }));
  } catch (const std::runtime_error& error) {
    StartRoutine(Report([task, message = std::string(error.what())] { task.Fail(message); }));
  }
  return task;
}

Routine LocalTapTapCloud::Report(std::function<void()> outcome) {
  co_await WaitReal(script.delaySeconds);
  if (script.fromOtherThread)
    std::thread(outcome).join();
  else
    outcome();
}

Task<std::vector<ArchiveData>> LocalTapTapCloud::GetArchiveList() {
  return Answer<std::vector<ArchiveData>>([] {
    std::vector<ArchiveData> list;
    const CloudAccount account = CloudAccount::Read();
    for (const StoredArchive& stored : account.archives) list.push_back(stored.archive);
    return list;
  });
}

Task<ArchiveData> LocalTapTapCloud::CreateArchive(const ArchiveMetadata& metadata,
                                                  const std::string& filePath) {
  return Answer<ArchiveData>([&] {
    CloudAccount account = CloudAccount::Read();
    account.archives.push_back({{.uuid = Random::Identifier(), .createdTime = Clock::UnixSeconds()}});
    return account.Store(account.archives.back(), metadata, filePath);
  });
}

Task<ArchiveData> LocalTapTapCloud::UpdateArchive(const std::string& uuid, const ArchiveMetadata& metadata,
                                                  const std::string& filePath) {
  return Answer<ArchiveData>([&] {
    CloudAccount account = CloudAccount::Read();
    return account.Store(account.Find(uuid), metadata, filePath);
  });
}

Task<std::string> LocalTapTapCloud::GetArchiveData(const std::string& uuid, const std::string& fileId) {
  return Answer<std::string>([&] {
    CloudAccount account = CloudAccount::Read();
    const StoredArchive& stored = account.Find(uuid);
    const std::optional<std::string> content = Crypto::FromBase64(stored.base64Content);
    if (stored.archive.fileId != fileId || !content) throw std::runtime_error("云端存档文件无法读取。");
    return *content;
  });
}
