/*
 * Turns game data into an encrypted JSON envelope and back, and replaces save files without losing
 * one that loaded only in part. Reading parses the envelope, decrypts it and parses the text
 * inside. Writing goes the other way and keeps the finished bytes until they are written, so that
 * a repeat writes the same record. Replace and IsUnseen go by the sets of seen and incomplete
 * paths, so NoteLoad must be called after a load was tried and before the next save.
 */
#include "persistence/save/save_files.h"

#include "engine/core/text.h"
#include "engine/data/files.h"
#include "engine/data/records.h"
#include "persistence/save/save_crypto.h"
#include "persistence/save/save_data.h"
#include "persistence/save/save_identity.h"

namespace {

constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";

// Parses a record; text without any record gets its own error.
template <class T>
bool Parse(std::string_view json, T& record, const char* noRecord, std::string& failure) {
  // The three bytes of the mark are cut off, as they aren't part of the JSON. Blank text and a
  // bare null never reach the parser.
  const std::string_view content = json.starts_with(ByteOrderMark) ? json.substr(3) : json;
  if (!IsBlank(content) && Trim(content) != "null") return Records::FromJson(content, record, failure);
  failure = noRecord;
  return false;
}

// Never overwrites an earlier backup. Files::Exists would never be false in a folder that can't be searched.
std::string FreePathBeside(const std::string& path) {
  std::string beside = path + ".bak";
  Clock::Instant kept;
  // With a.dat.bak and a.dat.bak2 present, the third name tried, a.dat.bak3, is returned.
  for (int number = 2; Files::ModifiedAt(beside, kept); ++number)
    beside = path + ".bak" + std::to_string(number);
  return beside;
}

}  // namespace

std::string SaveFiles::Folder() { return Files::InDataFolder("saves"); }

std::string SaveFiles::GetSaveFilePath(std::string_view provider, std::string_view userId) {
  return Folder() + "/" + SaveIdentityHelper::GetSaveFileName(provider, userId);
}

bool SaveFiles::Read(const std::string& path, GameSaveData& data, std::string& failure) {
  std::string content;
  return Files::Read(path, content, failure) && Decode(content, data, failure);
}

bool SaveFiles::Decode(std::string_view content, GameSaveData& data, std::string& failure) {
  std::string text;
  SaveEnvelopeData envelope;
  // The chain stops at the first step that fails and keeps its reason; data is touched only by the
  // last step.
  return Parse(content, envelope, "Save envelope is missing.", failure) &&
         SaveCryptoHelper::TryDecrypt(envelope, text, failure) &&
         Parse(text, data, "save data is empty.", failure);
}

bool SaveFiles::Write(const std::string& path, const GameSaveData& data, std::string& failure) {
  const auto envelope = SaveCryptoHelper::Encrypt(Records::ToJson(data), data.account.bindingHash);
  seen_.insert(path);  // first: a write may fail after the file has appeared
  // Kept before the first try, which is then the same as a repeat. It replaces what an earlier
  // failed Write left.
  failedWrite_ = {path, Records::ToJson(envelope).insert(0, ByteOrderMark)};
  return RepeatFailedWrite(failure);
}

bool SaveFiles::RepeatFailedWrite(std::string& failure) {
  // With nothing kept, failure stays as it was. After a failed Replace the bytes remain for the
  // next try.
  if (!failedWrite_ || !Replace(failedWrite_->path, failedWrite_->bytes, failure)) return false;
  failedWrite_.reset();
  return true;
}

bool SaveFiles::Replace(const std::string& path, std::string_view content, std::string& failure) {
  if (!incomplete_.contains(path) || !Files::Exists(path)) return Files::Write(path, content, failure);
  const std::string beside = FreePathBeside(path);
  std::string original;
  if (!Files::Read(path, original, failure)) return MoveAsideAndWrite(path, beside, content, failure);
  if (!Files::Write(beside, original, failure)) return false;
  // The copy is complete here. Should the next write fail, a repeat doesn't make a second copy.
  incomplete_.erase(path);
  return Files::Write(path, content, failure);
}

// For a file that can't be read, so not copied either. It returns to its place when no new file could be
// written.
bool SaveFiles::MoveAsideAndWrite(const std::string& path, const std::string& beside,
                                  std::string_view content, std::string& failure) {
  if (!Files::Rename(path, beside, failure)) return false;
  if (Files::Write(path, content, failure)) {
    incomplete_.erase(path);
    return true;
  }
  std::string ignored;  // the file is kept under either name
  // A failed write may have left a file at the path; the old one then stays under its backup name.
  if (!Files::Exists(path)) Files::Rename(beside, path, ignored);
  return false;
}

bool SaveFiles::WriteBackup(const std::string& path, std::string_view content, std::string& failure) {
  return Files::Write(FreePathBeside(path), content, failure);
}

void SaveFiles::NoteLoad(const std::string& path, bool complete) {
  seen_.insert(path);
  if (complete)
    incomplete_.erase(path);
  else
    incomplete_.insert(path);
}

bool SaveFiles::IsUnseen(const std::string& path) const {
  // A path without a file is not unseen, so a new account can make its first save.
  return !seen_.contains(path) && Files::Exists(path);
}
