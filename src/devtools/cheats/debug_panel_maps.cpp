#include "devtools/cheats/debug_panel.h"
#include "kit/notification_panel.h"
#include "map/map_controller.h"
#include "persistence/save/save_manager.h"
#include "shell/battle_mode_controller.h"

namespace {

MapController& DebugMap() { return *BattleModeController::Require().mapController; }

}  // namespace

void DebugPanel::OnClickSetDailyBossChallengeLevel21() {
  constexpr int Level = 21, MaxLevel = 30;
  constexpr const char* Message = "每日复战等级已设置为 21。";
  SaveManager::Require().DailyBoss().SetDailyBossChallengeLevel(Level, MaxLevel, true);
  DebugMap().DebugResetDailyBossChallengeEncounterState();
  NotificationPanel::Push(Message);
  characterStatsTableText_->SetText(Message);
  Log::Info(DebugPanelLog, "{}", Message);
}

void DebugPanel::AdvanceEndlessFloors(int floorCount) {
  if (BattleModeController::Require().DebugAdvanceEndlessFloors(floorCount))
    NotificationPanel::Push(fmt::format("已前往无尽第 {} 层", DebugMap().CurrentEndlessFloor()));
  else
    NotificationPanel::Push("请先进入无尽模式");
}
