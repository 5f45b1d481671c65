#pragma once
#include <string>
#include <string_view>

#include "basics/extraction_record.h"
#include "engine/core/event.h"
#include "engine/core/object.h"
#include "engine/core/text.h"
#include "persistence/ads/rewarded_ad_counters.h"
#include "persistence/save/daily_boss_counters.h"
#include "persistence/save/progress_state.h"
#include "persistence/save/save_files.h"
#include "persistence/save/save_read_ahead.h"

struct GameSaveData;

// Saves and loads the current account's game, and holds the progress that no other manager owns. It never
// saves on its own: callers request a save after a lasting change. A false result is explained in the log.
// What a save couldn't write is tried again every minute and whenever the app is left or shown again; the
// player is told each minute.
class SaveManager : public Singleton<SaveManager>,
                    public IGameProgress,
                    public IQuestProgress,
                    public IExtractionRecord {
 public:
  // A release that adds records to the save raises it: an older game then keeps a copy of the file, whose new
  // records it would lose.
  static constexpr int CurrentSaveVersion = 3;
  static constexpr int SecondPhaseLevelCap = 50;

  bool autoLoadOnStart = false;
  bool verboseLogging = true;

  Event<> SaveCompleted;
  Event<> LoadCompleted;

  // A save requested during a load returns false and runs after the load succeeds.
  // A save never replaces an existing file before a load of that file was tried.
  bool SaveCurrent();
  bool SaveForAccount(std::string_view provider, std::string_view userId);
  bool HasShownSaveFailure() const { return retries_.Running(); }  // and none succeeded since
  void PrepareFirstLoad() { readAhead_.Start(); }
  bool LoadCurrent();
  bool LoadForAccount(std::string_view provider, std::string_view userId);
  bool WasLastLoadPartial() const { return lastLoadPartial_; }  // it skipped entries
  GameSaveData CaptureSaveData(std::string_view provider, std::string_view userId) const;

  // The account and its file. Changing it neither saves nor loads.
  void SetCurrentAccount(std::string_view provider, std::string_view userId);
  void ClearCurrentAccount();
  std::string GetCurrentSavePath() const;
  bool HasCurrentSave() const;
  bool HasSaveForAccount(std::string_view provider, std::string_view userId) const;
  // Raw file access for cloud copies; the next load validates the data. `error` is shown to the player.
  bool IsSaveOfCurrentAccount(std::string_view data) const;  // intact, and bound to it
  bool TryOverwriteCurrentSave(std::string_view data, std::string& error);
  bool TryReadCurrentSaveBytes(std::string& data, std::string& error) const;

  // The phase of the game: 1 until the final dungeon is won, then 2. The caller saves.
  int GamePhase() const { return progress_.GamePhase(); }
  static int CurrentGamePhase() { return HasInstance() ? Instance()->GamePhase() : 1; }
  bool IsGamePhaseUnlocked(int requiredPhase) const override { return GamePhase() >= requiredPhase; }
  bool UnlockGamePhase(int targetPhase);
  static int GetLevelCapForGamePhase(int phase) {
    return phase < 2 ? FirstPhaseLevelCap : SecondPhaseLevelCap;
  }
  int CurrentLevelCap() const override { return GetLevelCapForGamePhase(GamePhase()); }

  // Personal bests. The setters return whether the value changed.
  int64_t BestExtractedBagValue() const override { return progress_.BestExtractedBagValue(); }
  int BestEndlessReachedFloor() const { return progress_.BestEndlessReachedFloor(); }
  int LastEndlessStartFloor() const { return progress_.LastEndlessStartFloor(); }
  bool TrySetBestExtractedBagValue(int64_t value) override {
    return progress_.TrySetBestExtractedBagValue(ToInt(double(value)));
  }
  bool TrySetBestEndlessReachedFloor(int floor, bool saveImmediately);
  bool TrySetLastEndlessStartFloor(int floor, bool saveImmediately);

  // Quests and the difficulty chosen last for each entry of the map list.
  MapQuestProgressState GetMapQuestProgressState(std::string_view questId) const override {
    return progress_.GetMapQuestProgressState(questId);
  }
  bool SetMapQuestProgressState(std::string_view questId, MapQuestProgressState state) override;
  bool TryGetMapDescSelectedMapId(std::string_view entryMapId, std::string& selectedMapId) const {
    return progress_.TryGetMapDescSelectedMapId(entryMapId, selectedMapId);
  }
  bool RecordMapDescSelectedMap(std::string_view entryMapId, std::string_view selectedMapId,
                                bool saveImmediately);

  ProgressState& Progress() { return progress_; }
  DailyBossCounters& DailyBoss() { return dailyBoss_; }

  // Watched ads, their daily rewards and the shared offer's cooldown.
  RewardedAdCounters rewardedAds{[this] { SaveCurrent(); }};
  void RecordRewardedAdViewed(bool saveImmediately) { rewardedAds.RecordRewardedAdViewed(saveImmediately); }
  void RecordRewardedAdSharedOfferClaim(bool saveImmediately) {
    rewardedAds.RecordRewardedAdSharedOfferClaim(saveImmediately);
  }

 protected:
  void OnCreated() override;
  void OnEnable() override;
  void OnStart() override;

 private:
  enum class LoadOutcome { Failed, Partial, Complete };

  Routine AutoLoad();
  Routine RetryEveryMinute();
  bool RepeatFailedSave();
  LoadOutcome TryLoad(const std::string& path, std::string_view bindingHash);
  LoadOutcome ApplySaveData(const GameSaveData& data);
  bool RepairZeroHealthCharactersOnLoad();
  bool SaveIfWanted(bool changed, bool saveImmediately);

  ProgressState progress_;
  DailyBossCounters dailyBoss_{[this] { SaveCurrent(); }};
  SaveFiles files_;
  SaveReadAhead readAhead_;
  bool applying_ = false, saveWanted_ = false, lastLoadPartial_ = false;
  RoutineHandle retries_;
};
