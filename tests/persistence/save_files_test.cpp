/*
 * Checks how save files are named, sealed, read, written and backed up, all in a temporary data
 * folder. The fixture points Files at that folder and prepares one record; the tests write it
 * through SaveFiles or plant raw bytes through Files, then read back. Where a backup is expected,
 * NoteLoad comes first, as the outcome it is told decides whether the next write keeps the old
 * file. Failures are recognised by the text left in the shared failure string.
 */
#include "persistence/save/save_files.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/text.h"
#include "engine/data/crypto.h"
#include "engine/data/files.h"
#include "engine/data/records.h"
#include "persistence/save/save_crypto.h"
#include "persistence/save/save_data.h"
#include "persistence/save/save_identity.h"
#include "persistence/save/save_read_ahead.h"
#include "support/content.h"
#include "support/temp_folder.h"

namespace {

// Both parts are trimmed but keep their case: " taptap" and " 42\t" give taptap:42, while TapTap
// stays another account. If either part is blank, the identity is guest, which has a fixed file
// name instead of a hashed one.
TEST(SaveIdentity, TellsAccountsApart) {
  using namespace SaveIdentityHelper;
  struct {
    const char *provider, *userId, *identity;
  } cases[] = {{"taptap", "42", "taptap:42"}, {" taptap", " 42\t", "taptap:42"},
               {"TapTap", "42", "TapTap:42"}, {"taptap", "", "guest"},
               {"", "42", "guest"},           {" ", " ", "guest"}};
  for (const auto& [provider, userId, identity] : cases) {
    const std::string hash = Crypto::ComputeSha256Hex(identity);
    EXPECT_EQ(GetIdentityString(provider, userId), identity);
    EXPECT_EQ(GetAccountBindingHash(provider, userId), hash);
    EXPECT_EQ(GetSaveFileName(provider, userId),
              std::string(identity) == "guest" ? "save_guest.dat" : "save_" + hash + ".dat");
  }
}

class SaveFilesTest : public testing::Test {
 protected:
  SaveFilesTest() {
    LoadContent();
    Files::SetDataFolder(folder.Path());
    // Taken after the folder is set, because some tests hand this path straight to std::filesystem
    // and it must lead into the temporary folder.
    path = SaveFiles::GetSaveFilePath("taptap", "42");
    saved.account.bindingHash = "whose";
    saved.progress.bestExtractedBagValue = 1234;
  }
  // The data folder is shared by the whole process. This body runs before the members are
  // destroyed, so Files lets go of the folder while it still exists.
  ~SaveFilesTest() override { Files::SetDataFolder(""); }

  // A failed read gives its reason as the content, so a failed comparison prints why.
  std::string Content(const std::string& file) const {
    std::string content, failure;
    return Files::Read(file, content, failure) ? content : failure;
  }

  TempFolder folder;
  SaveFiles files;
  std::string path, failure;
  GameSaveData saved, loaded;
};

// The layout that every later version must be able to read.
TEST_F(SaveFilesTest, ReadingAheadNeverYieldsAnotherOrAnOlderSave) {
  const std::string otherPath = SaveFiles::GetSaveFilePath("taptap", "43");
  // ASSERT_TRUE needs a function that returns void, and it leaves only this lambda: the test
  // itself goes on.
  const auto write = [&](const std::string& file, int value) {
    saved.progress.bestExtractedBagValue = value;
    ASSERT_TRUE(files.Write(file, saved, failure)) << failure;
  };
  SaveReadAhead ahead;
  // -1 means that the read failed, as no value written here is negative. The record is new each
  // time, so nothing can linger from an earlier read.
  const auto read = [&](const std::string& file) {
    GameSaveData data;
    return ahead.Read(file, data, failure) ? data.progress.bestExtractedBagValue : -1;
  };
  write(path, 1);
  ahead.Start();
  EXPECT_EQ(read(path), 1);
  // Reading again must give the same answer, whether or not the first read used up what was read
  // ahead.
  EXPECT_EQ(read(path), 1);

  ahead.Start();
  // Written after the start, so the read must find 2 and not the 1 of the first account.
  write(otherPath, 2);
  EXPECT_EQ(read(otherPath), 2);

  ASSERT_TRUE(Files::Delete(otherPath, failure));
  ahead.Start();
  // The file changes after the start. A result of 1 would be the older content, so the read has to
  // fail like one from the disk.
  ASSERT_TRUE(Files::Write(path, "damaged", failure));
  EXPECT_EQ(read(path), -1);
}

TEST_F(SaveFilesTest, EncryptsTheRecordInAnEnvelope) {
  ASSERT_TRUE(files.Write(path, saved, failure)) << failure;
  const std::string first = Content(path);
  // The fixed beginning: a byte-order mark, then the keys in this order without spaces. It stops
  // where the vector starts, since that differs with each write.
  const std::string start = "\xEF\xBB\xBF{\"version\":1,\"accountBindingHash\":\"whose\",\"ivBase64\":\"";
  EXPECT_EQ(first.substr(0, start.size()), start);

  SaveEnvelopeData envelope;
  ASSERT_TRUE(Records::FromJson(first, envelope, failure)) << failure;
  const auto* settings = Definitions::Find<SaveSettingsSO>("SaveSettings");
  // The integrity code covers the version, the account, the vector and the cipher text, joined by
  // line feeds. Changing the order or the separator would make existing files fail their check.
  const std::string payload = "1\nwhose\n" + envelope.ivBase64 + "\n" + envelope.cipherTextBase64;
  EXPECT_EQ(envelope.hmacBase64,
            Crypto::ToBase64(Crypto::HmacSha256(Crypto::Sha256(settings->hmacSecret), payload)));
  // Hashing the secret gives the 32 bytes that an AES-256 key needs.
  EXPECT_EQ(Crypto::DecryptAes256Cbc(Crypto::Sha256(settings->encryptionSecret),
                                     *Crypto::FromBase64(envelope.ivBase64),
                                     *Crypto::FromBase64(envelope.cipherTextBase64)),
            Records::ToJson(saved));

  ASSERT_TRUE(files.Write(path, saved, failure)) << failure;
  EXPECT_NE(Content(path), first) << "a new vector every time";
  ASSERT_TRUE(SaveFiles::Read(path, loaded, failure)) << failure;
  EXPECT_EQ(Records::ToJson(loaded), Records::ToJson(saved));
}

TEST_F(SaveFilesTest, RejectsDamagedOrForgedFiles) {
  const SaveEnvelopeData sound = SaveCryptoHelper::Encrypt(Records::ToJson(saved), "whose");
  // Changes one field of a sound envelope. Without sealedAnew the old integrity code stays and the
  // check fails; with it the check passes and the fault is left for decryption to find.
  const auto with = [&](std::string SaveEnvelopeData::*field, std::string value, bool sealedAnew = false) {
    SaveEnvelopeData changed = sound;
    changed.*field = std::move(value);
    if (sealedAnew) changed.hmacBase64 = SaveCryptoHelper::ComputeHmacBase64(changed);
    return Records::ToJson(changed);
  };
  // A properly sealed envelope around any text, so that only the text inside can be at fault.
  const auto holding = [](const char* json) { return Records::ToJson(SaveCryptoHelper::Encrypt(json, "")); };
  std::string otherCharacter = sound.cipherTextBase64;
  // Picks a letter that differs from the present one and is still valid Base64, so only the
  // integrity check can notice it.
  otherCharacter[40] = otherCharacter[40] == 'A' ? 'B' : 'A';

  // The integrity check comes before decryption. Four Base64 characters hold three bytes, too few
  // for a block or a vector of 16.
  const char *altered = "Save integrity check failed.", *sealed = "Save decrypt failed: ";
  struct {
    const char* what;
    std::string content, complaint;  // no complaint: it loads
  } cases[] = {
      {"no byte-order mark", Records::ToJson(sound), ""},
      {"unknown key", holding(R"({"saveVersion":3,"later":{"a":[1]}})"), ""},
      {"empty file", "", "Save envelope is missing."},
      {"no record", "\xEF\xBB\xBF null", "Save envelope is missing."},
      {"cut off", Records::ToJson(sound).substr(0, 200), "parse error"},
      {"not text", std::string("\0\xff\x01\x80", 4), "parse error"},
      {"a list", "[1,2]", "a record expected, not array"},
      {"wrong type", R"({"version":"one"})", "version: a whole number expected, not string"},
      {"no fields", "{}", altered},
      {"version", Replace(Records::ToJson(sound), "\"version\":1", "\"version\":2"), altered},
      {"account", with(&SaveEnvelopeData::accountBindingHash, "mine"), altered},
      {"vector", with(&SaveEnvelopeData::ivBase64, Crypto::ToBase64(std::string(16, 'x'))), altered},
      {"one character", with(&SaveEnvelopeData::cipherTextBase64, otherCharacter), altered},
      {"no integrity code", with(&SaveEnvelopeData::hmacBase64, ""), altered},
      {"half a block", with(&SaveEnvelopeData::cipherTextBase64, "QUJD", true), sealed},
      {"no cipher text", with(&SaveEnvelopeData::cipherTextBase64, "", true), sealed},
      {"not Base64", with(&SaveEnvelopeData::cipherTextBase64, "???", true), sealed},
      {"short vector", with(&SaveEnvelopeData::ivBase64, "QUJD", true), sealed},
      {"nothing inside", holding(""), "save data is empty."},
      {"text inside", holding("gold=1000000"), "parse error"},
      {"wrong type inside", holding(R"({"characters":[{"level":"ten"}]})"),
       "characters[0].level: a whole number expected, not string"},
  };
  for (const auto& [what, content, complaint] : cases) {
    ASSERT_TRUE(Files::Write(path, content, failure));
    // What follows must come from the read. Only the start of a complaint is compared, as the
    // parser's details may follow it.
    failure.clear();
    EXPECT_EQ(SaveFiles::Read(path, loaded, failure), complaint.empty()) << what;
    EXPECT_TRUE(failure.starts_with(complaint)) << what << ": " << failure;
  }
}

TEST_F(SaveFilesTest, BacksUpAnUnloadableFile) {
  ASSERT_TRUE(Files::Write(path, "damaged", failure));
  files.NoteLoad(path, false);
  ASSERT_TRUE(files.Write(path, saved, failure)) << failure;
  // The second write must not put the good save over the damaged copy.
  ASSERT_TRUE(files.Write(path, saved, failure)) << failure;
  EXPECT_EQ(Content(path + ".bak"), "damaged");

  ASSERT_TRUE(Files::Write(path, "damaged again", failure));
  files.NoteLoad(path, false);
  // Raw bytes replace the file here, yet the backup is made as for a write. As .bak is taken, it
  // becomes .bak2.
  ASSERT_TRUE(files.Replace(path, "from elsewhere", failure)) << failure;
  EXPECT_EQ(Content(path + ".bak"), "damaged") << "the older copy stays";
  EXPECT_EQ(Content(path + ".bak2"), "damaged again");

  files.NoteLoad(path, false);
  // A later successful load withdraws the need for a backup.
  files.NoteLoad(path, true);
  ASSERT_TRUE(files.Write(path, saved, failure)) << failure;
  EXPECT_FALSE(Files::Exists(path + ".bak3"));
}

// Stands for any file that can't be read, such as one on a bad block.
TEST_F(SaveFilesTest, MovesAnUnreadableFileAside) {
  // One byte above the limit makes the read fail. The length also identifies the file later, as
  // its content can't be compared.
  constexpr uintmax_t Length = Files::MaxReadSize + 1;
  ASSERT_TRUE(Files::Write(path, "", failure) && Files::Write(path + ".bak", "an older one", failure));
  std::filesystem::resize_file(path, Length);
  files.NoteLoad(path, false);
  // A folder under the temporary name makes the write fail after the old file may already have
  // been moved.
  std::filesystem::create_directory(path + ".tmp");
  // Twice, because a failed attempt must leave the next one in the same position.
  for (int attempt = 0; attempt < 2; ++attempt) {
    EXPECT_FALSE(files.Write(path, saved, failure));
    EXPECT_EQ(std::filesystem::file_size(path), Length) << "it returns when nothing could be written";
  }
  std::filesystem::remove(path + ".tmp");
  ASSERT_TRUE(files.Write(path, saved, failure)) << failure;
  ASSERT_TRUE(files.Write(path, saved, failure)) << failure;
  EXPECT_TRUE(SaveFiles::Read(path, loaded, failure)) << failure;
  // The taken name .bak is passed over, and the second successful write adds no further copy.
  EXPECT_EQ(std::filesystem::file_size(path + ".bak2"), Length);
  EXPECT_EQ(Content(path + ".bak"), "an older one");
  EXPECT_FALSE(Files::Exists(path + ".bak3"));
}

}  // namespace
