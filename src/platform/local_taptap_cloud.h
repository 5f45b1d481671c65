#pragma once
#include <functional>

#include "engine/core/object.h"
#include "platform/taptap_cloud.h"

// Local implementation of the cloud: one file an account in the folder "cloud", apart from the saves. Tests
// can script its answers.
class LocalTapTapCloud : public Singleton<LocalTapTapCloud>, public ITapTapCloud {
 public:
  struct Script {
    std::string error;          // blank: none
    float delaySeconds = 0.3f;  // real time before each answer
    bool fromOtherThread = false;
  };
  Script script;

  Task<std::vector<ArchiveData>> GetArchiveList() override;
  Task<ArchiveData> CreateArchive(const ArchiveMetadata& metadata, const std::string& filePath) override;
  Task<ArchiveData> UpdateArchive(const std::string& uuid, const ArchiveMetadata& metadata,
                                  const std::string& filePath) override;
  Task<std::string> GetArchiveData(const std::string& uuid, const std::string& fileId) override;

 protected:
  void OnCreated() override { Provide(); }

 private:
  // Runs the request at once and reports its result, or what it threw, after the scripted delay.
  template <class T>
  Task<T> Answer(const std::function<T()>& request);
  Routine Report(std::function<void()> outcome);
};
