/*
 * Drives the daily boss, endless floor and map event buttons of the debug panel through the battle
 * mode's map controller. For events, a list of distinct test events is built, and an inject click
 * tries to put the next one on the current node; opening and clearing work on that node too. The
 * place in the list lives in mapEventDebugIndex_ between clicks. Event results and refusals go to
 * the status text, with a toast after a successful inject or clear.
 */
#include <algorithm>

#include "devtools/cheats/debug_panel.h"
#include "engine/core/text.h"
#include "kit/notification_panel.h"
#include "kit/ui_manager.h"
#include "map/events/map_event_definition.h"
#include "map/map_controller.h"
#include "map_screens/map_event_panel.h"
#include "persistence/save/save_manager.h"
#include "shell/modes/battle_mode_controller.h"

namespace {

// Needs a BattleModeController whose mapController is set.
MapController& DebugMap() { return *BattleModeController::Require().mapController; }

// Blank in the camp, where the controller still holds the last map.
std::string DebugNodeId() { return DebugMap().Object().ActiveInTree() ? DebugMap().CurrentNodeId() : ""; }

}  // namespace

void DebugPanel::OnClickSetDailyBossChallengeLevel21() {
  constexpr int Level = 21, MaxLevel = 30;
  // The 21 is written out in the text, so it has to change together with Level.
  constexpr const char* Message = "每日复战等级已设置为 21。";
  SaveManager::Require().DailyBoss().SetDailyBossChallengeLevel(Level, MaxLevel, true);
  DebugMap().DebugResetDailyBossChallengeEncounterState();
  NotificationPanel::Push(Message);
  characterStatsTableText_->SetText(Message);
  Log::Info(DebugPanelLog, "{}", Message);
}

// A false result is reported as not being in endless mode. The floor in the toast is read after
// the call, so it is the one reached.
void DebugPanel::AdvanceEndlessFloors(int floorCount) {
  if (BattleModeController::Require().DebugAdvanceEndlessFloors(floorCount))
    NotificationPanel::Push(fmt::format("已前往无尽第 {} 层", DebugMap().CurrentEndlessFloor()));
  else
    NotificationPanel::Push("请先进入无尽模式");
}

// Map events.

void DebugPanel::RefreshMapEventDebugStatus() {
  mapEventDebugStatusText_->SetText(
      fmt::format("当前节点: {} | 下一个事件序号: {}", TrimOr(DebugNodeId(), "无"), mapEventDebugIndex_));
}

void DebugPanel::RefuseMapEvent(const std::string& status, const std::string& warning) {
  mapEventDebugStatusText_->SetText(status);
  Log::Warning(DebugPanelLog, "Map event {}", warning);
}

// The sequence set by hand wins; the pool is used only when that sequence yields no event. Nulls
// and repeats are dropped and the order of first appearance stays, so A, null, A, B gives A, B.
std::vector<const MapEventDefinitionSO*> DebugPanel::ResolveMapEventDebugSequence() const {
  std::vector<const MapEventDefinitionSO*> events;
  const auto addOnce = [&](const MapEventDefinitionSO* event) {
    if (event && std::ranges::find(events, event) == events.end()) events.push_back(event);
  };
  std::ranges::for_each(mapEventDebugSequence, addOnce);
  if (events.empty() && mapEventDebugPool)
    std::ranges::for_each(mapEventDebugPool->entries, addOnce, &MapEventPoolEntry::eventDefinition);
  return events;
}

void DebugPanel::OnClickInjectNextMapEvent() {
  const std::vector<const MapEventDefinitionSO*> events = ResolveMapEventDebugSequence();
  if (events.empty())
    return RefuseMapEvent("未配置测试事件序列。", "inject skipped: debug sequence is empty.");
  // Checked before the index moves on, so a click in the camp doesn't use up an event.
  const std::string node = DebugNodeId();
  if (IsBlank(node)) return RefuseMapEvent("请先进入一个节点。", "inject skipped: current node is empty.");
  // The list is rebuilt at each click and may have shrunk, hence the modulo: index 4 with 3 events
  // picks events[1], and 2 is stored next.
  const MapEventDefinitionSO* event = events[mapEventDebugIndex_ % events.size()];
  mapEventDebugIndex_ = (mapEventDebugIndex_ + 1) % events.size();  // also when the map refuses
  if (std::string reason; !DebugMap().DebugTryAssignEventToCurrentNode(event, reason))
    return RefuseMapEvent(reason, "inject failed: " + reason);
  mapEventDebugStatusText_->SetText(fmt::format("节点 {} -> {}", node, event->Title()));
  NotificationPanel::Push("已注入事件");
  Log::Info(DebugPanelLog, "Injected map event. nodeId={}, event={}, nextIndex={}", node, event->Title(),
            mapEventDebugIndex_);
}

void DebugPanel::OnClickOpenCurrentMapEvent() {
  const std::string node = DebugNodeId();
  if (IsBlank(node)) return mapEventDebugStatusText_->SetText("请先进入一个节点。");
  const MapNodeEventRuntime* event = DebugMap().TryGetNodeEvent(node);
  // A resolved event counts as none, so it can't be opened a second time from here.
  if (!event || event->resolved) return mapEventDebugStatusText_->SetText("当前节点没有可打开事件。");
  UIManager::Require().Open<MapEventPanel>(MapEventPanelContext{DebugMap(), node});
  mapEventDebugStatusText_->SetText("已打开当前节点事件。");
}

void DebugPanel::OnClickClearCurrentMapEvent() {
  std::string reason;
  if (!DebugMap().DebugTryClearCurrentNodeEvent(reason))
    return RefuseMapEvent(reason, "clear failed: " + reason);
  // `reason` carries the controller's text after a success as well, not just after a refusal.
  mapEventDebugStatusText_->SetText(reason);
  NotificationPanel::Push("已清除事件");
}
