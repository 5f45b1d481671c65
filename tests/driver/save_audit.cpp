/*
 * Compares the save file with its own earlier contents and with the running game. Attach
 * subscribes to finished saves and loads, and each of these reads the file again and compares its
 * lasting figures with those last seen under the same path. CheckFrame must then run once per
 * frame, because it counts frames to tell whether a save came in time for a save point. CheckPause
 * and CheckRoundTrip compare the whole file with what the game would save now, but only in the
 * camp. A fault found by a subscription waits in fault_ until one of the checks returns it.
 */
#include "driver/save_audit.h"

#include <algorithm>
#include <utility>

#include "characters/player_manager.h"
#include "driver/might.h"
#include "engine/core/scene.h"
#include "engine/data/records.h"
#include "inventory/inventory_manager.h"
#include "map/map_controller.h"
#include "persistence/accounts/login_service.h"
#include "persistence/save/save_data.h"
#include "persistence/save/save_manager.h"
#include "shell/modes/battle_mode_controller.h"

namespace {

bool IsInCamp() {
  const BattleModeController& modes = BattleModeController::Require();
  return !modes.IsInMapMode() && !modes.IsInBattleMode() && !modes.IsInEndlessMode();
}

// Logged in, and the load that follows the login is over.
bool IsPlayingInCamp() {
  return LoginService::IsLoggedIn() && IsInCamp() &&
         !Scene::Current()->FindObject("LoginHomePage")->ActiveSelf();
}

// A save must be written in the frame in which one of these becomes true, or in the one before.
constexpr struct {
  const char* name;
  bool (*reached)(const BattleModeController& modes);
} SavePoints[] = {
    {"entering a map", [](const BattleModeController& modes) { return modes.mapRoot->ActiveSelf(); }},
    {"entering an endless run", [](const BattleModeController& modes) { return modes.IsEndlessMode(); }},
    {"an evacuation",
     [](const BattleModeController& modes) {
       // A run that ended because its time was up also resolves a result, but isn't an evacuation
       // and needs no save here.
       const MapRun& run = modes.mapController->run;
       return modes.IsInMapMode() && run.isResolvingResult && !run.timeExpired;
     }},
};

// Figures that no rule of the game lowers.
std::map<std::string, int64_t> LastingProgress(const GameSaveData& data) {
  // The keys double as the wording of the fault, as in "the level of x fell from 5 to 4".
  std::map<std::string, int64_t> figures{{"the game phase", data.progress.gamePhase},
                                         {"the best bag value", data.progress.bestExtractedBagValue},
                                         {"the best endless floor", data.progress.bestEndlessReachedFloor}};
  for (const CharacterSaveData& hero : data.characters)
    figures["the level of " + hero.characterId] = hero.level;
  for (const BuildingRuntimeData& building : data.buildings)
    figures["the level of " + building.buildingId] = building.currentLevel;
  for (const CollectionItemSaveData& item : data.collections)
    figures["the collection level of " + item.itemId] = item.level;
  return figures;
}

// Works on its own copy, so the caller's data keeps its time and account. Both would otherwise
// show up as differences though the progress is the same.
std::string ComparableText(GameSaveData data) {
  data.saveTimeUtc.clear();
  data.account = {};
  return Records::ToJson(data, true);
}

// Empty, or the surroundings of the first difference between the save file and the running game.
std::string DifferenceFromFile() {
  const SaveManager& saves = SaveManager::Require();
  GameSaveData data;
  std::string failure;
  if (!SaveFiles::Read(saves.GetCurrentSavePath(), data, failure)) return failure;
  const std::string file = ComparableText(data), game = SaveAudit::TextOfGame();
  if (file == game) return "";
  // If one text is the beginning of the other, `at` is the length of the shorter, which is still a
  // valid start for both substr calls. A difference at 1000 shows the characters from 800 to 1099,
  // one at 50 starts at 0.
  const size_t at = size_t(std::ranges::mismatch(file, game).in1 - file.begin());
  const size_t from = at - std::min<size_t>(at, 200);
  return "\n  file: " + file.substr(from, 300) + "\n  game: " + game.substr(from, 300);
}

}  // namespace

std::string SaveAudit::TextOfGame() { return ComparableText(SaveManager::Require().CaptureSaveData("", "")); }

void SaveAudit::Attach() {
  SaveManager& saves = SaveManager::Require();
  // The callbacks hold `this`, so the audit must stay where it is while it is subscribed.
  saved_ = saves.SaveCompleted.Subscribe([this] {
    savedInFrame_ = true;
    CompareWithPreviousFile();
  });
  // A download from the cloud may have brought an older file.
  loaded_ = saves.LoadCompleted.Subscribe([this] {
    progressByPath_.erase(SaveManager::Require().GetCurrentSavePath());
    CompareWithPreviousFile();
  });
  // progressByPath_ outlives a restart, so the file is measured here against what was seen before
  // the game was dropped.
  if (saves.HasCurrentSave()) CompareWithPreviousFile();
  savedInFrame_ = true;  // save points that were passed earlier don't count
  fault_ = CheckFrame();
}

void SaveAudit::CompareWithPreviousFile() {
  const std::string path = SaveManager::Require().GetCurrentSavePath();
  GameSaveData data;
  if (!SaveFiles::Read(path, data, fault_)) return;
  auto now = LastingProgress(data);
  // The first reading of a path has nothing to compare with. A figure that has vanished reads as 0
  // through now[figure], so a lost hero of level 3 is reported as a fall from 3 to 0.
  for (const auto& [figure, before] : progressByPath_[path])
    if (now[figure] < before)
      fault_ = fmt::format("in the save file, {} fell from {} to {}", figure, before, now[figure]);
  progressByPath_[path] = std::move(now);
}

std::string SaveAudit::CheckFrame() {
  // The frame of a save counts as 0 and the next as 1. A save point reached in either is fine; at
  // 2 the save came too early to belong to it.
  framesSinceSave_ = std::exchange(savedInFrame_, false) ? 0 : framesSinceSave_ + 1;
  for (const auto& [name, reached] : SavePoints) {
    // Forgetting a condition that no longer holds lets the next entry count as new. While it
    // holds, insert fails and the point isn't tested again.
    if (!reached(BattleModeController::Require()))
      savePoints_.erase(name);
    else if (savePoints_.insert(name).second && framesSinceSave_ > 1)
      return fmt::format("{} didn't save", name);
  }
  return fault_;
}

std::string SaveAudit::CheckPause() const {
  const std::string difference = IsPlayingInCamp() ? DifferenceFromFile() : "";
  return difference.empty() ? fault_ : "a pause in the camp didn't save everything: " + difference;
}

std::string SaveAudit::CheckRoundTrip() {
  // A load heals heroes without health, which would read as a difference.
  const auto isAlive = [](const CharacterPtr& hero) { return hero->IsAlive(); };
  if (!IsPlayingInCamp() || !std::ranges::all_of(PlayerManager::Require().PlayerCharacterList(), isAlive))
    return "";
  // So would the forge's stones, which a load moves to the warehouse.
  if (!InventoryManager::Require().containers.stoneSlot->Items().empty()) return "";
  SaveManager& saves = SaveManager::Require();
  // Taken back before saving and granted again only after the comparison, so that neither the file
  // nor the compared text contains it.
  const Might::ByHero might = Might::TakeBack();
  if (!saves.SaveCurrent() || !saves.LoadCurrent()) return "the game can't be saved and loaded";
  // The save made here is the audit's own and must not pass for one that the game owed at a save
  // point.
  savedInFrame_ = false;
  const std::string difference = DifferenceFromFile();
  Might::Grant(might);
  return difference.empty() ? fault_ : "saving and loading changed the game: " + difference;
}
