/*
 * Walks the party through the map graph as a coroutine, one node at a time. TryMoveToNode checks a
 * request, then either starts MoveAlongPath or, during a walk, just records the new target for the
 * loop to pick up at the next node. For each leg the token moves, ArriveAt updates the run and
 * triggers what waits at the node, and a short stop follows. Paths start from run.currentNodeId,
 * which changes on arrival and not while the token is between nodes. StopMoveRoutine increments
 * generation_, which tells ArriveAt that its walk has ended.
 */
#include "map/map_walk.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "items/exploration_bonuses.h"
#include "map/map_controller.h"
#include "map/map_services.h"

static constexpr float ArrivalDistance = 0.01f;

static const char* Flag(bool value) { return value ? "True" : "False"; }

bool MapWalk::TryMoveToNode(const std::string& targetNodeId) {
  const MapRun& run = map_.run;
  if (!run.isBuilt || run.isResolvingResult || run.nodeInputBlocked || targetNodeId.empty()) {
    map_.LogVerbose("Move request ignored. built={}, resolving={}, inputBlocked={}, target={}",
                    Flag(run.isBuilt), Flag(run.isResolvingResult), Flag(run.nodeInputBlocked), targetNodeId);
    return false;
  }
  const IMapMoveGate* gate = IMapMoveGate::Current();
  if (gate && !gate->CanMoveToTutorialMapNode(run.mapId, run.currentNodeId, targetNodeId)) {
    map_.LogVerbose("Move blocked by tutorial gate. current={}, target={}", run.currentNodeId, targetNodeId);
    return false;
  }
  if (!run.graph.Contains(targetNodeId)) {
    map_.LogVerbose("Move request ignored, unknown node: {}", targetNodeId);
    return false;
  }
  if (!CanMoveTo(targetNodeId)) {
    map_.LogVerbose("Move blocked: {}", targetNodeId);
    return false;
  }
  // CanMoveTo has only shown that the target can be reached from the last node entered. The real
  // route is searched again on arrival at the next node, so no path is built here.
  if (run.isMoving) {
    pendingMoveTargetNodeId_ = targetNodeId;
    map_.LogVerbose("Redirect requested while moving. current={}, pending={}", run.currentNodeId,
                    targetNodeId);
    return true;
  }

  MapPath path = run.graph.FindPath(run.currentNodeId, targetNodeId);
  // CanMoveTo has already refused an empty path, so a short one holds a single node: the party
  // stands on the target.
  if (path.size() < 2) {
    map_.LogVerbose("Move request resolved locally. current={}, target={}", run.currentNodeId, targetNodeId);
    map_.ShowCurrentNodeActions();
    return true;
  }
  map_.LogVerbose("Move started. from={}, target={}, path={}", run.currentNodeId, targetNodeId,
                  Join(path, "->"));
  // A walk that ended at once may have started another one: keep that one's handle.
  const RoutineHandle started = map_.StartRoutine(MoveAlongPath(std::move(path)));
  if (started.Running()) routine_ = started;
  return true;
}

bool MapWalk::CanMoveTo(std::string_view targetNodeId) const {
  return !map_.run.graph.FindPath(map_.run.currentNodeId, targetNodeId).empty();
}

float MapWalk::GetEffectiveTeamMoveSpeed() const {
  const float bonus = IExplorationBonuses::Get().mapMoveSpeedPercent;
  const float runFactor = MapRunModifiers::Factor(map_.run.modifiers.runtimeMapMoveSpeedPercentBonus);
  // With a base speed of 4, a bonus of 0.25 and a run factor of 1.5 the result is 4 * 1.25 * 1.5 =
  // 7.5. The outer max covers a bonus below -1, which would give a negative speed and move the
  // token away from its target.
  return std::max(std::max(map_.settings.teamMoveSpeed, 0.0f) * (1 + bonus) * runFactor, 0.0f);
}

void MapWalk::StopMoveRoutine() {
  // ArriveAt compares this number after each callback that might have stopped the walk. The walk
  // also calls this method itself, at its end and after a passive event.
  ++generation_;
  map_.run.isMoving = false;
  routine_.Stop();
  routine_ = {};
  pendingMoveTargetNodeId_.clear();
}

void MapWalk::SnapTeamTokenToCurrentNode() {
  Vec2 place;
  if (teamToken && map_.TryGetNodeWorldPosition(map_.run.currentNodeId, place))
    teamToken->SetWorldPosition(place);
}

Routine MapWalk::MoveAlongPath(MapPath path) {
  map_.run.isMoving = true;
  // While the pending target equals the path's last node there is no redirect to apply;
  // TryMoveToNode overwrites it to ask for one.
  pendingMoveTargetNodeId_ = path.back();
  if (IMapNodeActionPanel* panel = IMapNodeActionPanel::Current()) panel->SetButtonsVisible(false);

  // path[next] is the node to walk to and path[next - 1] the one the party is on. Say the path is
  // A, B, C and D is requested on the way to B: at B, next is 2 and D differs from C, so the path
  // becomes the one from B to D and next returns to 1.
  for (size_t next = 1;; ++next) {
    const bool atPathEnd = next >= path.size();
    if (atPathEnd || pendingMoveTargetNodeId_ != path.back()) {
      MapPath other = PathToPendingTarget(atPathEnd);
      if (atPathEnd && other.empty()) break;
      if (!other.empty()) {
        path = std::move(other);
        next = 1;
      }
    }
    co_await MoveTeamTokenTo(path[next]);
    // The walk has been stopped already and a listener may have started another, so leave without
    // touching the shared state.
    if (!ArriveAt(path[next - 1], path[next])) co_return;
    co_await StopAtNode();
  }
  // Stop first, so that isMoving is false by the time the actions are shown.
  StopMoveRoutine();
  map_.ShowCurrentNodeActions();
}

MapPath MapWalk::PathToPendingTarget(bool atPathEnd) const {
  const std::string& from = map_.run.currentNodeId;
  const std::string& target = pendingMoveTargetNodeId_;
  MapPath path = map_.run.graph.FindPath(from, target);
  // No route gives an empty path and a target already reached gives a single node; neither leaves
  // a step to take, so both return empty.
  if (path.size() > 1) {
    map_.LogVerbose("{} from={}, target={}, path={}",
                    atPathEnd ? "Continue with pending target." : "Redirect applied.", from, target,
                    Join(path, "->"));
    return path;
  }
  if (!atPathEnd)
    map_.LogVerbose("Redirect skipped. from={}, target={}, redirectedPath={}", from, target,
                    path.empty() ? "null" : "1");
  else if (path.empty())
    map_.LogVerbose("Pending target dropped at path end. current={}, target={}", from, target);
  return {};
}

// Reads the node's position every frame, because the map may be panned meanwhile.
Routine MapWalk::MoveTeamTokenTo(std::string nodeId) {
  Vec2 target;
  // Without a token or a known position the loop ends at once and the arrival still counts, so the
  // walk doesn't depend on the token being shown.
  while (teamToken && map_.TryGetNodeWorldPosition(nodeId, target)) {
    const Vec2 position = teamToken->WorldPosition();
    const float distance = Distance(position, target);
    if (distance <= ArrivalDistance) {
      teamToken->SetWorldPosition(target);
      co_return;
    }
    if (!map_.run.isPaused) {
      const float step = GetEffectiveTeamMoveSpeed() * Clock::Delta();
      // The check above keeps distance over ArrivalDistance, so the division is never by zero.
      // With a step of 0.2, a distance of 0.5 moves the token 0.4 of the way; a distance of 0.1 is
      // capped at 1 and lands on the target.
      teamToken->SetWorldPosition(Lerp(position, target, std::min(step / distance, 1.0f)));
    }
    co_await NextFrame();
  }
}

Routine MapWalk::StopAtNode() {
  // A duration of 0 or less doesn't wait even one frame. A pause holds the countdown.
  for (float left = map_.settings.nodeStopDuration; left > 0;) {
    co_await NextFrame();
    if (!map_.run.isPaused) left -= Clock::Delta();
  }
}

// Listeners may stop the walk or open another map; a changed generation_ detects both.
bool MapWalk::ArriveAt(std::string fromNodeId, std::string nodeId) {
  MapRun& run = map_.run;
  const int generation = generation_;
  // The run, fog and visuals are updated before OnNodeEntered is raised, so listeners find the
  // party already at the new node.
  run.currentNodeId = nodeId;
  run.known.visitedNodeIds.insert(nodeId);
  run.known.traversedEdgeKeys.insert(MapGraph::BuildEdgeKey(fromNodeId, nodeId));
  map_.fog.DiscoverAdjacentHiddenNodes(nodeId);
  map_.fog.UpdateFogOfWar();
  map_.RefreshAllVisuals();

  map_.OnNodeEntered.Raise(nodeId);
  if (generation != generation_) return false;
  map_.ambushes.ResetEnemyAmbushStayTimer();
  // A forced ambush comes first; the one by chance is tried only when there was none.
  if (map_.ambushes.TryTriggerForcedEnemyAmbush(nodeId) ||
      map_.ambushes.TryTriggerEnemyAmbush(nodeId, map_.settings.enemyAmbushOnEnterChance))
    map_.LogVerbose("Movement interrupted by enemy ambush @ {}", nodeId);
  if (generation != generation_) return false;
  // The event is handled whatever the setting says; the setting only decides whether it also ends
  // the walk. StopMoveRoutine then changes generation_, which makes the return below false.
  if (map_.TryHandlePassiveEvent(nodeId) && map_.settings.stopMovementWhenPassiveEventTriggered) {
    map_.LogVerbose("Movement interrupted by passive event @ {}", nodeId);
    StopMoveRoutine();
    map_.ShowCurrentNodeActions();
  }
  return generation == generation_;
}
