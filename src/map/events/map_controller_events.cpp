// MapController's event operations and the run modifiers that events change.
#include "basics/refusal.h"
#include "battle/battle_manager.h"
#include "kit/sound/ui_audio.h"
#include "map/events/map_event_effect_executor.h"
#include "map/events/map_events.h"
#include "map/map_controller.h"
#include "map/map_services.h"

// Points into the run's map, so the result is valid until that entry is erased. Resolved events
// are returned too.
const MapNodeEventRuntime* MapController::TryGetNodeEvent(std::string_view nodeId) const {
  const auto found = run.eventByNodeId.find(nodeId);
  return found == run.eventByNodeId.end() ? nullptr : &found->second;
}

bool MapController::TryResolveNodeEvent(std::string nodeId, int optionIndex,
                                        std::string& notificationMessage) {
  // Cleared first, so a refusal for a missing event or a bad index leaves no message, while a
  // price that can't be paid leaves its reason.
  notificationMessage.clear();
  if (!MapEvents::FindPending(run, nodeId)) return false;
  MapNodeEventRuntime& event = run.eventByNodeId[nodeId];
  const std::vector<MapEventOptionData>& options = event.definition->options;
  if (optionIndex < 0 || optionIndex >= std::ssize(options)) return false;
  const MapEventOptionData& option = options[size_t(optionIndex)];
  // Must come before the event is marked: an option that is too dear leaves the event open for
  // another choice.
  if (!MapEventEffectExecutor::CanAfford(option, notificationMessage)) return false;
  // The choice is recorded before the effects run, because an effect may end the run and take
  // `event` with it. Nothing after Execute uses that reference.
  event.resolved = true;
  event.selectedOptionIndex = optionIndex;
  const MapEventExecutionResult result = MapEventEffectExecutor::Execute(*this, event, option);
  notificationMessage = result.notificationMessage;
  if (result.gaveReward) UIAudio::PlayJingle("sfx_reveal_rare");
  RefreshEventNode(nodeId);
  return true;
}

void MapController::RefreshEventNode(const std::string& nodeId) {
  RefreshNodeActionButtons(nodeId);
  RefreshAllVisuals();
}

bool MapController::DebugTryAssignEventToNode(const std::string& nodeId,
                                              const MapEventDefinitionSO* definition, std::string& reason) {
  if (IsBlank(nodeId)) return Refuse(reason, "当前没有选中节点。");
  if (!definition) return Refuse(reason, "事件定义为空。");
  if (!run.graph.Contains(nodeId)) return Refuse(reason, "节点不存在。");
  MapEvents::Place(run, nodeId, *definition);
  RefreshEventNode(nodeId);
  reason = "已注入事件: " + definition->Title();
  return true;
}

// Takes the id by value: a reference to the id stored inside the event would dangle after the
// erase, and the refresh still needs it.
bool MapController::DebugTryClearNodeEvent(std::string nodeId, std::string& reason) {
  if (IsBlank(nodeId)) return Refuse(reason, "当前没有选中节点。");
  if (run.eventByNodeId.erase(nodeId) == 0) return Refuse(reason, "当前节点没有事件。");
  RefreshEventNode(nodeId);
  reason = "已清除当前节点事件。";
  return true;
}

bool MapController::TryHandlePassiveEvent(const std::string& nodeId) {
  IMapPassiveEventResolver* resolver = IMapPassiveEventResolver::Current();
  // The order matters: the resolver is not asked while a battle result is being handled, since
  // asking may already carry out the event.
  if (run.isResolvingResult || !resolver || !resolver->TryResolvePassiveEvent(run.mapId, nodeId))
    return false;
  OnPassiveEventTriggered.Raise(std::string(run.mapId), nodeId);
  return true;
}

// Run modifiers.

bool MapController::TryAddRuntimeSearchRevealRadiusBonus(float amount, int& appliedBonus) {
  appliedBonus = RoundToInt(amount);
  // An amount such as 0.3 rounds to 0 and is reported as not applied, without a refresh.
  if (appliedBonus == 0) return false;
  run.modifiers.runtimeSearchRevealRadiusBonus += appliedBonus;
  // The fog has to take in the new radius before the visuals are drawn again.
  fog.UpdateFogOfWar();
  RefreshAllVisuals();
  return true;
}

bool MapController::TryAddRuntimeSearchLuckTierOffsetBonus(float amount, int& appliedBonus) {
  appliedBonus = RoundToInt(amount);
  // Adding a rounded 0 changes nothing, so the result alone tells whether there was a bonus.
  run.modifiers.runtimeSearchLuckTierOffsetBonus += appliedBonus;
  return appliedBonus != 0;
}

bool MapController::TryAddRuntimeMapMoveSpeedPercentBonus(float amount, float& appliedBonus) {
  appliedBonus = amount;
  if (Approximately(amount, 0)) return false;
  // Bonuses add up as fractions: 0.2 and then 0.1 make 0.3, not 0.32.
  run.modifiers.runtimeMapMoveSpeedPercentBonus += amount;
  return true;
}

bool MapController::TryAddRuntimeEscapeCooldownRefreshSpeedPercentBonus(float amount, float& appliedBonus) {
  appliedBonus = amount;
  if (Approximately(amount, 0)) return false;
  run.modifiers.runtimeEscapeCooldownRefreshSpeedPercentBonus += amount;
  ApplyRuntimeBattleModifiers();
  return true;
}

// Hands over the factor for the whole sum, not the latest bonus, so repeated calls don't stack.
// Without a battle manager the bonus simply stays in the run.
void MapController::ApplyRuntimeBattleModifiers() const {
  if (BattleManager* battle = BattleManager::FindInstance())
    battle->SetRuntimeEscapeCooldownRefreshRateMultiplier(
        MapRunModifiers::Factor(run.modifiers.runtimeEscapeCooldownRefreshSpeedPercentBonus));
}

void MapController::ResetRuntimeSessionModifiers() {
  run.modifiers = {};
  // The battle manager holds its own multiplier, so clearing the run's modifiers would not be
  // enough.
  ApplyRuntimeBattleModifiers();
}
