/*
 * Places trap points on the map's nodes and takes each trap from the cage to the claimed beast. A
 * trap's runtime is created when its node is first opened or deployed to, and goes from Ready
 * through Waiting and Captured to Claimed or Expired; a failed catch goes from Waiting straight to
 * Expired. HandleBeastTrapUpdate runs the timers, while TryDeployBeastTrap and
 * TryClaimBeastTrapCapture make the player's moves. All of this state lives in the run, and
 * changes of state go through SetState so that the node's view and buttons follow.
 */
#include "map/traps/map_beast_traps.h"

#include <algorithm>
#include <utility>

#include "basics/refusal.h"
#include "economy/tools/tool_resource_manager.h"
#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "kit/sound/ui_audio.h"
#include "map/map_controller.h"
#include "map/traps/beast_rolls.h"

namespace {

constexpr const char* BeastEscapedText = "捕获的异兽已经逃脱。";
// The reveal takes nearly four, and only then the beast can be claimed.
constexpr float SecondsToClaimWhatIsShown = 10;

struct Cage {
  MapBeastTrapHabitat habitat;
  BeastTrapToolQuality quality;
  const char *toolId, *fallbackName;
};
// The dialog's options are built in this order, so a habitat's common cage comes before its
// advanced one.
constexpr Cage Cages[] = {
    {MapBeastTrapHabitat::Ground, BeastTrapToolQuality::Common, "Tool_CommonGroundCage", "普通地笼"},
    {MapBeastTrapHabitat::Ground, BeastTrapToolQuality::Advanced, "Tool_AdvancedGroundCage", "高级地笼"},
    {MapBeastTrapHabitat::Water, BeastTrapToolQuality::Common, "Tool_CommonSeaCage", "普通海笼"},
    {MapBeastTrapHabitat::Water, BeastTrapToolQuality::Advanced, "Tool_AdvancedSeaCage", "高级海笼"},
};

// The payload decides if it names a habitat, otherwise the button text does. An empty payload with
// "水域捕兽点" gives Water; if neither names one, the result is Ground.
MapBeastTrapHabitat HabitatOfAction(const MapNodeActionConfig& action) {
  MapBeastTrapHabitat habitat;
  if (!TryParseBeastTrapHabitat(action.payload, habitat))
    TryParseBeastTrapHabitat(action.buttonText, habitat);
  return habitat;
}

std::string PointNameOf(const MapRun& run, MapBeastTrapHabitat habitat) {
  return run.activeBeastTrapTable ? run.activeBeastTrapTable->GetPointName(habitat)
                                  : MapBeastTrapTableSO::DefaultPointName;
}

}  // namespace

// A cage without a definition is still offered, under its built-in id and fallback name. Without a
// tool manager the quantity is 0, so the option shows but can't be used.
std::vector<MapBeastTrapToolOption> BuildBeastTrapToolOptions(MapBeastTrapHabitat habitat) {
  const ToolResourceManager* tools = ToolResourceManager::ResolveInstance();
  std::vector<MapBeastTrapToolOption> options;
  for (const Cage& cage : Cages) {
    if (cage.habitat != habitat) continue;
    const auto* tool = Definitions::Find<ToolResourceDefinitionSO>(cage.toolId);
    const std::string toolId = TrimOr(tool ? tool->toolId : "", cage.toolId);
    options.push_back({cage.quality, toolId, TrimOr(tool ? tool->DisplayName() : "", cage.fallbackName),
                       tool ? tool->icon : Picture(), tools ? tools->GetQuantity(toolId) : 0});
  }
  return options;
}

// Points.

void MapBeastTraps::BuildRuntimeBeastTrapPoints() {
  MapRun& run = map_.run;
  // Cleared before the table check, so a run without a table keeps no old points. It also means
  // that the search below finds only authored trap actions, whose nodes are left out of the draw.
  run.traps.beastTrapHabitatByNodeId.clear();
  if (!run.activeBeastTrapTable) return;
  std::vector<std::string> candidates;
  for (const MapNodeData* node : run.graph.Nodes())
    if (node->nodeId != run.graph.StartNodeId() &&
        run.graph.GetRuntimeNodeType(node->nodeId) == MapNodeType::Normal &&
        !TryResolveNodeBeastTrapHabitat(run, *node))
      candidates.push_back(node->nodeId);

  // Both habitats draw from one shrinking list, ground first, so no node gets two points. With 3
  // candidates and counts of 2 and 2, ground gets 2 and water the 1 left.
  for (MapBeastTrapHabitat habitat : {MapBeastTrapHabitat::Ground, MapBeastTrapHabitat::Water}) {
    int count = run.activeBeastTrapTable->RollPointCount(habitat);
    if (!run.activeBeastTrapTable->HasVehicleCandidates(habitat)) continue;
    for (; count > 0 && !candidates.empty(); --count)
      run.traps.beastTrapHabitatByNodeId[Random::Take(candidates)] = habitat;
  }
}

// Drops the points, the traps and also the claimed vehicles that haven't been granted yet, so any
// grant has to come first.
void MapBeastTraps::ClearBeastTrapSession() {
  map_.run.traps = {};
  map_.run.claimedBeastTrapVehicles.clear();
}

std::optional<MapBeastTrapHabitat> MapBeastTraps::TryResolveNodeBeastTrapHabitat(const MapRun& run,
                                                                                 const MapNodeData& node) {
  const auto& drawn = run.traps.beastTrapHabitatByNodeId;
  // A drawn point takes precedence over an authored action; of several authored ones, the first
  // counts.
  if (const auto point = drawn.find(node.nodeId); point != drawn.end()) return point->second;
  const auto authored =
      std::ranges::find(node.actions, MapNodeActionType::BeastTrap, &MapNodeActionConfig::actionType);
  if (authored == node.actions.end()) return std::nullopt;
  return HabitatOfAction(*authored);
}

// The node's action.

void MapBeastTraps::AppendRuntimeBeastTrapAction(const MapRun& run, std::string_view nodeId,
                                                 MapNodeActionList& actions) {
  const auto point = run.traps.beastTrapHabitatByNodeId.find(nodeId);
  if (point == run.traps.beastTrapHabitatByNodeId.end()) return;
  // HabitatOfAction parses this word back when the action is handled, so it must stay one that
  // TryParseBeastTrapHabitat knows.
  const char* payload = point->second == MapBeastTrapHabitat::Water ? "water" : "ground";
  actions.push_back(BuildBeastTrapActionConfig(
      run, nodeId,
      MapNodeActionConfig::Create(MapNodeActionType::BeastTrap, PointNameOf(run, point->second), payload)));
}

MapNodeActionConfig MapBeastTraps::BuildBeastTrapActionConfig(const MapRun& run, std::string_view nodeId,
                                                              MapNodeActionConfig source) {
  if (IsBlank(source.buttonText) || EqualsIgnoreCase(source.buttonText, "Beast Trap"))
    source.buttonText = MapBeastTrapTableSO::DefaultPointName;
  // Only looks the trap up: a node that nobody has opened has no runtime and counts as Ready.
  const auto trap = run.traps.beastTrapByNodeId.find(nodeId);
  const MapBeastTrapState state =
      trap == run.traps.beastTrapByNodeId.end() ? MapBeastTrapState::Ready : trap->second.state;
  source.openedOnce = state != MapBeastTrapState::Ready;
  // An action that was disabled stays so. Waiting and Captured leave it enabled, so the player can
  // look in on the trap and collect the beast.
  source.enabledByDefault &= state != MapBeastTrapState::Claimed && state != MapBeastTrapState::Expired;
  return source;
}

void MapBeastTraps::HandleBeastTrapAction(const std::string& nodeId, const MapNodeActionConfig& action) {
  if (IsBlank(nodeId)) return MapController::PushNotification("捕兽点无效。");
  // The habitat matters only on the first visit; an existing trap keeps the one it has.
  MapBeastTrapRuntime& trap = GetOrCreateBeastTrapRuntime(nodeId, HabitatOfAction(action));
  switch (trap.state) {
    case MapBeastTrapState::Waiting:
      return MapController::PushNotification("捕兽工具已经部署，请稍后再来查看。");
    case MapBeastTrapState::Claimed:
      return MapController::PushNotification("这个捕兽点已经回收过。");
    case MapBeastTrapState::Expired:
      return MapController::PushNotification(BeastEscapedText);
    case MapBeastTrapState::Ready:
      // Checked before the dialog opens, so no cages are offered where nothing could be caught.
      if (!CanCatch(trap.habitat, "panel")) return;
      break;
    case MapBeastTrapState::Captured:
      // Keeps the beast from escaping during the reveal: 3 seconds left become 10, while 40 stay
      // 40.
      trap.claimRemainingSeconds = std::max(trap.claimRemainingSeconds, SecondsToClaimWhatIsShown);
      break;
  }
  if (IMapBeastTrapPanel* panel = IMapBeastTrapPanel::Current())
    panel->Show(BuildPanelContext(trap));
  else
    Log::Warning("MapController", "Beast trap panel skipped: beastTrapPanel is not assigned.");
}

// try_emplace leaves an existing trap as it is, so calling this again doesn't reset its state or
// timers.
MapBeastTrapRuntime& MapBeastTraps::GetOrCreateBeastTrapRuntime(const std::string& nodeId,
                                                                MapBeastTrapHabitat habitat) {
  return map_.run.traps.beastTrapByNodeId.try_emplace(nodeId, MapBeastTrapRuntime{nodeId, habitat})
      .first->second;
}

// The step is only a word for the log, telling whether the dialog or the deployment was stopped.
bool MapBeastTraps::CanCatch(MapBeastTrapHabitat habitat, const char* step) const {
  const MapBeastTrapTableSO* table = map_.run.activeBeastTrapTable;
  if (table && table->HasVehicleCandidates(habitat)) return true;
  Log::Warning("MapController", "Beast trap {} skipped: {}. mapId={}, habitat={}", step,
               table ? "no vehicle candidates" : "activeBeastTrapTable is missing", map_.run.mapId,
               NameOf(habitat));
  return false;
}

MapBeastTrapPanelContext MapBeastTraps::BuildPanelContext(const MapBeastTrapRuntime& trap) const {
  MapBeastTrapPanelContext context{&map_, trap.nodeId, trap.habitat, PointNameOf(map_.run, trap.habitat)};
  context.capturedVehicle = trap.capturedVehicle;
  // A catch needs no cages, so the tool options stay empty.
  if (trap.capturedVehicle) {
    context.description = "捕获到了异兽。";
    return context;
  }
  const MapSettings& settings = map_.settings;
  const auto [soonest, latest] =
      std::minmax(settings.beastTrapMinCaptureSeconds, settings.beastTrapMaxCaptureSeconds);
  context.description =
      fmt::format("选择一个工具部署。部署后会在{}-{}秒内捕获异兽；捕获后需在{}秒内回收。", CeilToInt(soonest),
                  CeilToInt(latest), CeilToInt(settings.beastTrapClaimSeconds));
  context.toolOptions = BuildBeastTrapToolOptions(trap.habitat);
  return context;
}

// Deploying, waiting and claiming.

bool MapBeastTraps::TryDeployBeastTrap(const std::string& nodeId, MapBeastTrapHabitat habitat,
                                       const MapBeastTrapToolOption& option, std::string& message) {
  // Cleared first, so a refusal that gives the player no reason, such as the log-only ones, leaves
  // an empty text.
  message.clear();
  const auto skip = [](const char* reason) {
    Log::Warning("MapController", "Beast trap deploy skipped: {}.", reason);
    return false;
  };
  if (map_.run.isResolvingResult) return false;
  if (IsBlank(nodeId)) return skip("nodeId is empty");
  // This may create the trap even if a later check refuses; it then simply stays Ready.
  MapBeastTrapRuntime& trap = GetOrCreateBeastTrapRuntime(nodeId, habitat);
  if (trap.state != MapBeastTrapState::Ready) return Refuse(message, "这个捕兽点已经部署过。");
  if (!CanCatch(habitat, "deploy")) return false;
  if (!option.HasTool()) return skip("tool option is invalid");
  ToolResourceManager* tools = ToolResourceManager::ResolveInstance();
  if (!tools) return skip("ToolResourceManager is missing");
  // Comes after all the other checks, so a cage is spent only when the deployment will go through.
  // The manager may write its own reason into the message; the text here fills in for a blank one.
  if (!tools->TryConsumeQuantity(option.toolId, 1, message))
    return Refuse(message, TrimOr(message, "工具数量不足。"));

  // A negative minimum counts as 0, and a maximum below the minimum is raised to it, so the range
  // is never reversed.
  const float soonest = std::max(0.0f, map_.settings.beastTrapMinCaptureSeconds);
  const float latest = std::max(soonest, map_.settings.beastTrapMaxCaptureSeconds);
  // Replaces the whole runtime, which puts the elapsed time, the catch and the other unnamed
  // fields back to their defaults. The new value is complete before the assignment, so reading the
  // old node id in it is fine.
  trap = {
      .nodeId = trap.nodeId,
      .habitat = habitat,
      .toolQuality = option.quality,
      .captureRemainingSeconds = Approximately(soonest, latest) ? soonest : Random::Range(soonest, latest)};
  SetState(trap, MapBeastTrapState::Waiting);
  message = "已部署" + TrimOr(option.displayName, "捕兽工具") + "。";
  return true;
}

void MapBeastTraps::HandleBeastTrapUpdate() {
  // Both timers stand still while the run is paused or a result is being resolved.
  if (map_.run.isResolvingResult || map_.run.isPaused) return;
  const auto runsOut = [](float& seconds) {
    // Clamping at 0 makes the comparison exact and keeps negative seconds from reaching the node's
    // view.
    return (seconds = std::max(0.0f, seconds - Clock::Delta())) == 0;
  };
  for (auto& [nodeId, trap] : map_.run.traps.beastTrapByNodeId) {
    if (trap.state == MapBeastTrapState::Waiting) {
      trap.deployedElapsedSeconds += Clock::Delta();
      // A trap that catches in this update skips the branch below, so its claim time starts
      // running with the next one.
      if (runsOut(trap.captureRemainingSeconds)) TriggerBeastTrapCapture(trap);
    } else if (trap.state == MapBeastTrapState::Captured && runsOut(trap.claimRemainingSeconds)) {
      // The beast has to go along with the state, because claiming and the dialog look at the
      // vehicle and not at the state.
      trap.capturedVehicle.reset();
      SetState(trap, MapBeastTrapState::Expired);
      MapController::PushNotification(BeastEscapedText);
    }
    // Needed even without a change of state, since the seconds shown on the node move on.
    RefreshBeastTrapNodeStatus(trap);
  }
}

void MapBeastTraps::TriggerBeastTrapCapture(MapBeastTrapRuntime& trap) {
  // The table is dereferenced unchecked: CanCatch confirmed it at deployment, and it must stay set
  // while a trap is waiting.
  trap.capturedVehicle =
      TryRollBeastTrapCapturedVehicle(*map_.run.activeBeastTrapTable, trap.habitat, trap.toolQuality,
                                      map_.settings.commonTrapNormalVariantChance);
  if (!trap.capturedVehicle) {
    // The cage stays spent. captureReached is still false, so the node's status is cleared instead
    // of showing a claim time.
    SetState(trap, MapBeastTrapState::Expired);
    Log::Warning("MapController", "Beast trap capture failed: {} mapId={}, nodeId={}",
                 trap.toolQuality == BeastTrapToolQuality::Advanced ? "捕兽表缺少可用的非普通异兽变体。"
                                                                    : "捕兽表缺少可用异兽。",
                 map_.run.mapId, trap.nodeId);
    return MapController::PushNotification("捕兽失败。");
  }
  // This and the claim time are set before SetState, which passes them on to the node's view. The
  // claim time is at least one second, whatever the settings say.
  trap.captureReached = true;
  trap.claimRemainingSeconds = std::max(map_.settings.beastTrapClaimSeconds, 1.0f);
  SetState(trap, MapBeastTrapState::Captured);
  UIAudio::PlayJingle("sfx_reveal_rare");
  MapController::PushNotification(
      fmt::format("捕获到了异兽，请在{}秒内前往回收。", CeilToInt(trap.claimRemainingSeconds)));
}

bool MapBeastTraps::TryClaimBeastTrapCapture(const std::string& nodeId, std::string& message) {
  message.clear();
  if (map_.run.isResolvingResult) return false;
  const auto found = map_.run.traps.beastTrapByNodeId.find(nodeId);
  // Testing the vehicle is enough, as a trap holds one only between its capture and its claim or
  // expiry.
  if (found == map_.run.traps.beastTrapByNodeId.end() || !found->second.capturedVehicle)
    return Refuse(message, "这里没有可回收的异兽。");
  MapBeastTrapRuntime& trap = found->second;
  // Taking the beast out of the trap makes a second claim fail. It now belongs to the run and
  // reaches the inventory only through the grant of claimed vehicles.
  const MapBeastTrapCapturedVehicle beast = *std::exchange(trap.capturedVehicle, std::nullopt);
  map_.run.claimedBeastTrapVehicles.push_back(beast);
  trap.claimRemainingSeconds = 0;
  SetState(trap, MapBeastTrapState::Claimed);
  MapController::PushNotification("已回收异兽：" + beast.FullName());
  return true;
}

// The state is written first, because the refresh of the node's status reads it.
void MapBeastTraps::SetState(MapBeastTrapRuntime& trap, MapBeastTrapState state) {
  trap.state = state;
  RefreshBeastTrapNodeStatus(trap);
  map_.RefreshNodeActionButtons(trap.nodeId);
}

void MapBeastTraps::RefreshBeastTrapNodeStatus(const MapBeastTrapRuntime& trap) const {
  MapNodeView* view = map_.view.Find(trap.nodeId);
  // A trap keeps running without a node view; only the display is skipped.
  if (!view) return;
  // Waiting counts up from 1, so 4.2 elapsed seconds show as 5. The claim time counts down rounded
  // up, so 0.3 left still shows 1, and a beast that escaped shows 0. Claimed traps, failed catches
  // and traps still Ready show nothing.
  if (trap.state == MapBeastTrapState::Waiting)
    view->SetBeastTrapWaitingTime(FloorToInt(trap.deployedElapsedSeconds) + 1);
  else if (trap.captureReached && trap.state != MapBeastTrapState::Claimed)
    view->SetBeastTrapClaimTime(CeilToInt(trap.claimRemainingSeconds));
  else
    view->ClearBeastTrapStatus();
}
