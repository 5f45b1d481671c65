/*
 * Saves and loads the game of an account, repeats failed saves and passes progress changes on to
 * their holder. A save collects data from the parts in SaveParts and hands it to files_; a load
 * reads the file, checks that it is bound to the account and applies the same parts. While parts
 * are applied, applying_ turns a save request into a note in saveWanted_, which a successful load
 * carries out at its end. Each load of an existing file is reported to files_, which decides by it
 * whether a save may replace the file and whether it needs a copy first.
 */
#include "persistence/save/save_manager.h"

#include "characters/player_manager.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/data/files.h"
#include "kit/notification_panel.h"
#include "persistence/save/save_identity.h"
#include "persistence/save/save_parts.h"

namespace {

constexpr float ZeroHealthEntryRecoveryRatio = 0.5f;
constexpr float RetrySeconds = 60;

bool CheckRequiredManagers() {
  if (HasRequiredManagers()) return true;
  Log::Error("SaveManager", "Missing required manager dependency.");
  return false;
}

void TellPlayer(std::string_view message) {
  if (NotificationPanel::HasInstance()) NotificationPanel::PushImportant(message);
}

}  // namespace

void SaveManager::OnCreated() {
  IGameProgress::Provide();
  IQuestProgress::Provide();
  dailyBoss_.Provide();
  IExtractionRecord::Provide();
  // The account is held outside this object, so a new manager sets it back to the guest.
  ClearCurrentAccount();
}

// A phone may kill the app after it was left, and its player may have freed storage before he returns.
void SaveManager::OnEnable() {
  // The flag is ignored: the repeat is tried on both of its values.
  Listen(App::Paused, [this](bool) { RepeatFailedSave(); });
  Listen(App::Quitting, [this] { RepeatFailedSave(); });
}

void SaveManager::OnStart() {
  if (autoLoadOnStart) StartRoutine(AutoLoad());
}

Routine SaveManager::AutoLoad() {
  co_await NextFrame();
  LoadCurrent();
}

// Saving.

bool SaveManager::SaveCurrent() {
  return SaveForAccount(SaveIdentityHelper::CurrentProvider(), SaveIdentityHelper::CurrentUserId());
}

bool SaveManager::SaveForAccount(std::string_view provider, std::string_view userId) {
  // A capture now would mix restored parts with parts still to come, and could write that mixture
  // over the file being loaded.
  if (applying_) {
    saveWanted_ = true;
    return false;
  }
  if (!CheckRequiredManagers()) return false;
  const std::string path = SaveFiles::GetSaveFilePath(provider, userId);
  // No retry is started for this refusal, as there is no failed write to repeat. Once a load has
  // been tried, a new request gets past this check.
  if (files_.IsUnseen(path)) {
    Log::Warning("SaveManager", "Save skipped: the existing file has not been loaded yet: {}", path);
    return false;
  }
  bool written = false;
  std::string failure;
  // Capturing and encoding can throw where writing reports a failure; both end in the same branch
  // below.
  try {
    written = files_.Write(path, CaptureSaveData(provider, userId), failure);
  } catch (const std::exception& error) {
    failure = error.what();
  }
  if (!written) {
    Log::Error("SaveManager", "Save failed: {}", failure);
    // A routine that already runs keeps its rhythm, so several failed saves within a minute give
    // one message, not several.
    if (!retries_.Running()) retries_ = StartRoutine(RetryEveryMinute());
    return false;
  }
  // The newer record is on disk, so the repeats and their messages have no purpose left.
  retries_.Stop();
  if (verboseLogging) Log::Info("SaveManager", "Save completed: {}", path);
  SaveCompleted.Raise();
  return true;
}

Routine SaveManager::RetryEveryMinute() {
  // The message comes before the wait: the player is told at once, then after each repeat that
  // fails, 60 seconds apart. A successful save or load ends the routine from outside.
  do {
    TellPlayer("保存失败。");
    co_await WaitReal(RetrySeconds);
  } while (!RepeatFailedSave());
}

// Writes the same record again: what a land has brought so far must not be saved yet.
bool SaveManager::RepeatFailedSave() {
  std::string failure;
  // Also false when no failed save is kept, so leaving the app without one changes nothing and
  // raises no event.
  if (!files_.RepeatFailedWrite(failure)) return false;
  // The caller may be the retry routine itself, whose loop ends on the true returned below.
  retries_.Stop();
  if (verboseLogging) Log::Info("SaveManager", "The failed save is written.");
  SaveCompleted.Raise();
  return true;
}

GameSaveData SaveManager::CaptureSaveData(std::string_view provider, std::string_view userId) const {
  GameSaveData data;
  data.saveVersion = CurrentSaveVersion;
  data.saveTimeUtc = Clock::UtcStamp();
  // A guest gets a hash too, because a load compares it for every account; only the provider and
  // the user id stay empty.
  data.account = {"", "", SaveIdentityHelper::GetAccountBindingHash(provider, userId)};
  if (!SaveIdentityHelper::IsGuestAccount(provider, userId)) {
    data.account.provider = Trim(provider);
    data.account.userId = Trim(userId);
  }
  // A part without a capture has nothing of its own to store and acts only on a load.
  for (const SavePart& part : SaveParts())
    if (part.capture) part.capture(data);
  return data;
}

// Loading.

bool SaveManager::LoadCurrent() {
  return LoadForAccount(SaveIdentityHelper::CurrentProvider(), SaveIdentityHelper::CurrentUserId());
}

bool SaveManager::LoadForAccount(std::string_view provider, std::string_view userId) {
  if (!CheckRequiredManagers()) return false;
  const std::string path = SaveFiles::GetSaveFilePath(provider, userId);
  // Not noted as a load. The first save is still possible, since only an existing file can be
  // unseen.
  if (!Files::Exists(path)) {
    Log::Warning("SaveManager", "Save file not found: {}", path);
    return false;
  }
  // Cleared first, so that only requests made during this load lead to the save at its end.
  saveWanted_ = false;
  const LoadOutcome outcome = TryLoad(path, SaveIdentityHelper::GetAccountBindingHash(provider, userId));
  // A failed load counts as incomplete like a partial one, so the next save puts the old file
  // aside before replacing it.
  files_.NoteLoad(path, outcome == LoadOutcome::Complete);
  if (outcome == LoadOutcome::Failed) return false;
  // The loaded state now counts. A write kept from before would put an older game over it, so it
  // is dropped, but only after the failed case has returned: there it is still wanted.
  retries_.Stop();
  files_.ForgetFailedWrite();
  lastLoadPartial_ = outcome == LoadOutcome::Partial;
  if (lastLoadPartial_) TellPlayer("部分存档内容无法读取。");
  const bool healed = RepairZeroHealthCharactersOnLoad();
  if (verboseLogging) Log::Info("SaveManager", "Load completed: {}", path);
  LoadCompleted.Raise();
  // The flag applying_ is false again by now, so this save is not put off. It brings repaired
  // health and changes requested during the load into the file.
  if (healed || saveWanted_) SaveForAccount(provider, userId);
  return true;
}

SaveManager::LoadOutcome SaveManager::TryLoad(const std::string& path, std::string_view bindingHash) {
  LoadOutcome outcome = LoadOutcome::Failed;
  try {
    GameSaveData data;
    std::string failure;
    if (!readAhead_.Read(path, data, failure)) {
      Log::Error("SaveManager", "Load failed: {}", failure);
    } else if (data.account.bindingHash != bindingHash) {
      // The file could be decoded but belongs to another account, for example after being copied
      // to this name. Nothing of it has been applied yet.
      Log::Error("SaveManager", "Load rejected: account binding mismatch.");
    } else {
      applying_ = true;
      outcome = ApplySaveData(data);
    }
  } catch (const std::exception& error) {
    Log::Error("SaveManager", "Load failed: {}", error.what());
  }
  // Reached after an exception as well. If the flag stayed set, every later save would only be
  // noted and never written.
  applying_ = false;
  return outcome;
}

SaveManager::LoadOutcome SaveManager::ApplySaveData(const GameSaveData& data) {
  const SaveRestorer restorer(data.saveVersion);
  // A newer save is still applied as far as it is known here. With a current version of 3, a save
  // of version 4 ends as Partial, so its file is copied before a save replaces it.
  if (data.saveVersion > CurrentSaveVersion)
    restorer.Skip("The save is of version {}; records newer than version {} are left out.", data.saveVersion,
                  CurrentSaveVersion);
  for (const SavePart& part : SaveParts()) part.apply(data, restorer);
  return restorer.SkippedAny() ? LoadOutcome::Partial : LoadOutcome::Complete;
}

bool SaveManager::RepairZeroHealthCharactersOnLoad() {
  bool healed = false;
  for (const CharacterPtr& character : PlayerManager::Require().PlayerCharacterList()) {
    const CharacterStats& stats = character->Stats();
    const float maximum = stats.maxHealth.GetValue();
    // Without a positive maximum there is no health to give back, and half of it would still be
    // none.
    if (stats.currentHealth > 0 || maximum <= 0) continue;
    // For a maximum of 80 this passes 40.
    character->RecoverFromSeriousInjury(maximum * ZeroHealthEntryRecoveryRatio);
    healed = true;
    if (verboseLogging)
      Log::Info("SaveManager", "Repaired zero-health character on load: {}", character->CharacterId());
  }
  return healed;
}

// The account and its file.

void SaveManager::SetCurrentAccount(std::string_view provider, std::string_view userId) {
  const std::string before = GetCurrentSavePath();
  SaveIdentityHelper::SetCurrentAccount(provider, userId);
  // The paths are compared, not the names: setting the same account again, even with spaces around
  // its id, keeps the seen files, and saving goes on without a new load.
  if (GetCurrentSavePath() != before) files_.ForgetSeen();
}

void SaveManager::ClearCurrentAccount() {
  // Done even if the guest was current already, so an existing guest file must be loaded before a
  // save may replace it.
  files_.ForgetSeen();
  SaveIdentityHelper::ClearCurrentAccount();
}

std::string SaveManager::GetCurrentSavePath() const {
  return SaveFiles::GetSaveFilePath(SaveIdentityHelper::CurrentProvider(),
                                    SaveIdentityHelper::CurrentUserId());
}
bool SaveManager::HasCurrentSave() const { return Files::Exists(GetCurrentSavePath()); }
bool SaveManager::HasSaveForAccount(std::string_view provider, std::string_view userId) const {
  return Files::Exists(SaveFiles::GetSaveFilePath(provider, userId));
}

bool SaveManager::IsSaveOfCurrentAccount(std::string_view data) const {
  GameSaveData save;
  std::string failure;
  return SaveFiles::Decode(data, save, failure) &&
         save.account.bindingHash ==
             SaveIdentityHelper::GetAccountBindingHash(SaveIdentityHelper::CurrentProvider(),
                                                       SaveIdentityHelper::CurrentUserId());
}

bool SaveManager::TryOverwriteCurrentSave(std::string_view data, std::string& error) {
  error.clear();
  std::string failure;
  // Replace, unlike a plain write, first puts aside a current file that didn't load completely.
  if (data.empty())
    error = "存档数据为空。";
  else if (!files_.Replace(GetCurrentSavePath(), data, failure))
    error = "覆盖当前存档文件失败: " + failure;
  if (error.empty()) files_.ForgetSeen();  // no save may replace these bytes before they are loaded
  return error.empty();
}

bool SaveManager::TryReadCurrentSaveBytes(std::string& data, std::string& error) const {
  data.clear();
  error.clear();
  std::string failure;
  if (!HasCurrentSave())
    error = "当前存档文件不存在。";
  else if (!Files::Read(GetCurrentSavePath(), data, failure))
    error = "读取当前存档文件失败: " + failure;
  // An existing file of zero bytes gives false with an empty error.
  return error.empty() && !data.empty();
}

// Progress.

bool SaveManager::UnlockGamePhase(int targetPhase) {
  if (!progress_.TryRaiseGamePhase(targetPhase)) return false;
  for (const CharacterPtr& character : PlayerManager::Require().PlayerCharacterList()) {
    character->RefreshProgressionForCurrentGamePhase();
    // Checked after the refresh; characters below the first cap keep their experience.
    if (character->Level() >= FirstPhaseLevelCap) character->ClearCurrentExperience();
  }
  return true;
}

bool SaveManager::SaveIfWanted(bool changed, bool saveImmediately) {
  // The result of the save is dropped: callers learn whether the value changed, not whether it was
  // written.
  if (changed && saveImmediately) SaveCurrent();
  return changed;
}
bool SaveManager::TrySetBestEndlessReachedFloor(int floor, bool saveImmediately) {
  return SaveIfWanted(progress_.TrySetBestEndlessReachedFloor(floor), saveImmediately);
}
bool SaveManager::TrySetLastEndlessStartFloor(int floor, bool saveImmediately) {
  return SaveIfWanted(progress_.TrySetLastEndlessStartFloor(floor), saveImmediately);
}
bool SaveManager::RecordMapDescSelectedMap(std::string_view entryMapId, std::string_view selectedMapId,
                                           bool saveImmediately) {
  return SaveIfWanted(progress_.RecordMapDescSelectedMap(entryMapId, selectedMapId), saveImmediately);
}

bool SaveManager::SetMapQuestProgressState(std::string_view questId, MapQuestProgressState state) {
  if (!progress_.SetMapQuestProgressState(questId, state)) return false;
  // Raised only for an accepted change, with the id trimmed, so listeners must compare with
  // trimmed ids. Saving is left to the caller.
  MapQuestProgressStateChanged.Raise(Trim(questId), state);
  return true;
}
