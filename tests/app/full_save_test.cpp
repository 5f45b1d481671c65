// The whole game with the fullest save there can be.
#include <fmt/format.h>
#include <sys/mman.h>

#include <random>

#include "engine/data/files.h"
#include "engine/data/records.h"
#include "persistence/save/save_data.h"
#include "support/game_test.h"
#include "support/kills.h"

namespace {

struct FullSave : GameTest {
  FullSave() {
    Gift("Everything");
    Hold(1);
  }
  static int64_t Gold() { return ResourceService::Require().Get(ResourceType::Gold); }
  static void SetGold(int64_t gold) { ResourceService::Require().Set(ResourceType::Gold, gold); }

  // Everything a save holds except what differs from one save to the next, the time and the gold,
  // as one string to compare.
  static std::string AllButGold() {
    GameSaveData data = SaveManager::Require().CaptureSaveData("", "");
    data.saveTimeUtc.clear();
    std::erase_if(data.resources, [](const auto& resource) { return resource.type == ResourceType::Gold; });
    return Records::ToJson(data);
  }
};

// The gold numbers the saves. Use --gtest_repeat for more kills.
TEST_F(FullSave, AKillDuringASaveLosesNothing) {
  constexpr int Kills = 40;
  // A shared anonymous mapping stays common to a process and its forks, so a count made by a child
  // can still be read here after the child was killed.
  auto* finished = static_cast<volatile int64_t*>(
      mmap(nullptr, sizeof(int64_t), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
  ASSERT_NE(finished, MAP_FAILED);
  SaveManager& saves = SaveManager::Require();
  saves.verboseLogging = false;
  SetGold(0);
  ASSERT_TRUE(saves.SaveCurrent());
  const std::string everything = AllButGold(), halfWritten = saves.GetCurrentSavePath() + ".tmp";
  const auto earnAndSave = [&] {
    // The gold goes one ahead, is saved, and is counted as finished last. A kill between saving
    // and counting therefore leaves the save one ahead of the count.
    SetGold(*finished + 1);
    if (!saves.SaveCurrent()) return false;
    *finished = *finished + 1;
    return true;
  };

  std::mt19937 chance(unsigned(testing::UnitTest::GetInstance()->random_seed()));
  const unsigned slowness = Slowness(saves);
  int whileWriting = 0;
  for (int round = 0; round < Kills; ++round) {
    // The random part spreads the kills between 5000 and 54999 times the measured slowness, so
    // that they hit different moments of a save.
    ASSERT_NO_FATAL_FAILURE(KillDuring(earnAndSave, slowness * (5000 + chance() % 50000)));
    whileWriting += Files::Exists(halfWritten);
    ASSERT_TRUE(saves.LoadCurrent());
    // With 7 saves finished, the file may hold 7, or 8 if the kill came before the count. Less
    // would be a lost save.
    ASSERT_TRUE(Gold() == *finished || Gold() == *finished + 1) << Gold() << " after " << *finished;
    ASSERT_TRUE(AllButGold() == everything);
    *finished = Gold();
  }
  EXPECT_GT(*finished, 5) << "the kills came too early to show anything";
  fmt::print("{} kills, {} of them left a half-written file\n", Kills, whileWriting);

  // A load into the running game can't show a manager that the save leaves out; a new start does.
  Kill();
  EXPECT_EQ(Gold(), *finished);
  EXPECT_TRUE(AllButGold() == everything);
  munmap(const_cast<int64_t*>(finished), sizeof(int64_t));
}

}  // namespace
