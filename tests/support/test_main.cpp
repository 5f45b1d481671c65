#include <gtest/gtest.h>

#include <cstdlib>
#include <memory>
#include <optional>

#include "engine/data/files.h"
#include "support/temp_folder.h"

namespace {

// Gives each test an empty data folder, so that none touches the developer's saves and settings.
class FreshDataFolder : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override { Files::SetDataFolder(folder_.emplace().Path()); }
  void OnTestEnd(const testing::TestInfo&) override { folder_.reset(); }

  std::optional<TempFolder> folder_;
};

}  // namespace

int main(int count, char** arguments) {
  setenv("TZ", "UTC", 1);  // test saves hold local dates
  testing::InitGoogleTest(&count, arguments);
  testing::UnitTest::GetInstance()->listeners().Append(std::make_unique<FreshDataFolder>().release());
  return RUN_ALL_TESTS();
}
