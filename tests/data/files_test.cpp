/*
 * Exercises the file functions on a folder that belongs to each test, and the string tables loaded
 * from such a folder. The fixture points the global data folder there, so relative paths like
 * "saves/two.dat" resolve inside it. Calls such as Write and Read return success as a bool and put
 * the reason for a failure into the string passed last, which the assertions print.
 */
#include "engine/data/files.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/data/strings.h"
#include "support/temp_folder.h"

namespace {

class FilesTest : public testing::Test {
 protected:
  // Members are initialised before this body runs, so the folder exists although it is declared
  // further down.
  FilesTest() { Files::SetDataFolder(folder.Path()); }
  // The setting outlives the fixture. This body runs before the member folder is destroyed, so the
  // setting never names a folder that is gone.
  ~FilesTest() override { Files::SetDataFolder(""); }

  TempFolder folder;
  std::string content, failure;
};

TEST_F(FilesTest, OnlyOneGameLocksADataFolder) {
  // Nothing here creates this subfolder, so the lock has to cope with a data folder that doesn't
  // exist yet.
  Files::SetDataFolder(folder.Path() + "/new");
  {
    const Files::DataFolderLock first;
    EXPECT_FALSE(first.HeldByAnother());
    // The temporary lock dies at the end of this statement, while the first one is still held.
    // After the closing brace the same check finds the folder free, so destruction releases a
    // lock.
    EXPECT_TRUE(Files::DataFolderLock().HeldByAnother());
  }
  EXPECT_FALSE(Files::DataFolderLock().HeldByAnother());
}

TEST_F(FilesTest, ReplacesWholeFilesInTheDataFolder) {
  // The explicit length of 6 keeps the zero byte and what follows; without it the string would end
  // after "a".
  const std::string bytes("a\0b\r\n\xff", 6);
  // Writes far more than the next call does, so a tail left over from the longer content would
  // break the comparison below.
  ASSERT_TRUE(Files::Write("saves/deep/one.dat", std::string(100000, 'x'), failure)) << failure;
  ASSERT_TRUE(Files::Write("saves/deep/one.dat", bytes, failure)) << failure;
  ASSERT_TRUE(Files::Read(folder.Path() + "/saves/deep/one.dat", content, failure)) << failure;
  EXPECT_EQ(content, bytes);
  Clock::Instant instant;
  ASSERT_TRUE(Files::ModifiedAt("saves/deep/one.dat", instant));
  EXPECT_LT(std::chrono::abs(std::chrono::system_clock::now() - instant), std::chrono::minutes(1));

  ASSERT_TRUE(Files::Copy("saves/deep/one.dat", "saves/two.dat", failure)) << failure;
  ASSERT_TRUE(Files::Rename("saves/two.dat", "saves/three.dat", failure)) << failure;
  std::vector<std::string> failures;
  EXPECT_EQ(Files::Below("saves", failures), (std::vector<std::string>{"deep/one.dat", "three.dat"}))
      << "no temporary file remains";
  ASSERT_TRUE(Files::Delete("saves/three.dat", failure));
  // Deleting what is already gone counts as success.
  EXPECT_TRUE(Files::Delete("saves/three.dat", failure));
  EXPECT_FALSE(Files::Exists("saves/three.dat"));
}

TEST_F(FilesTest, FailuresSayWhyAndLeaveTheOldFile) {
  content = "before";
  EXPECT_FALSE(Files::Read("missing", content, failure));
  EXPECT_EQ(failure, folder.Path() + "/missing: No such file or directory");
  EXPECT_EQ(content, "before");
  EXPECT_FALSE(Files::Read("", content, failure)) << "a folder isn't a file";
  ASSERT_TRUE(Files::Write("endless", "", failure));
  // Five billion bytes exceed 4,294,967,296, so this size doesn't fit into 32 bits.
  std::filesystem::resize_file(folder.Path() + "/endless", 5'000'000'000);  // takes no space on the disk
  EXPECT_FALSE(Files::Read("endless", content, failure));
  EXPECT_EQ(failure, folder.Path() + "/endless: File too large");

  ASSERT_TRUE(Files::Write("file", "old", failure));
  EXPECT_FALSE(Files::Write("file/below", "x", failure));
  ASSERT_TRUE(Files::MakeFolder("file.tmp", failure));  // blocks the temporary file's path
  // Write goes through the target's name plus ".tmp". The folder of that name stops it before
  // "file" is touched, which the following Read confirms.
  EXPECT_FALSE(Files::Write("file", "new", failure));
  EXPECT_NE(failure.find("Is a directory"), std::string::npos) << failure;
  ASSERT_TRUE(Files::Read("file", content, failure));
  EXPECT_EQ(content, "old");
  EXPECT_FALSE(Files::Delete("file.tmp", failure));
  Clock::Instant instant;
  EXPECT_FALSE(Files::ModifiedAt("missing", instant));
}

TEST_F(FilesTest, StringTablesReportErrorsAndKeepValidEntries) {
  ASSERT_TRUE(
      Files::Write("strings/Items.json", R"({"axe": "斧头", "empty": "", "n": 1, "axe": "大斧"})", failure));
  ASSERT_TRUE(Files::Write("strings/Bad.json", R"({"axe": )", failure));
  // Messages are ordered by file. A table that doesn't parse costs its own entries but not those
  // of the others, and of two equal keys the later one wins.
  EXPECT_EQ(
      Strings::Load(folder.Path() + "/strings"),
      (std::vector<std::string>{
          "Bad.json: parse error at line 1, column 9: syntax error while parsing value - unexpected end of "
          "input; expected '[', '{', or a literal",
          "Items.json: \"axe\" stands there twice", "Items.json: n: text expected, not number"}));
  EXPECT_EQ(Strings::Find("Items", "axe"), "大斧");
  // An empty text is a valid entry, distinct from the nullopt for the rejected "n".
  EXPECT_EQ(Strings::Find("Items", "empty"), "");
  EXPECT_EQ(Strings::Find("Items", "n"), std::nullopt);
  EXPECT_EQ(Strings::Get("Bad", "axe", "?"), "?");
}

}  // namespace
