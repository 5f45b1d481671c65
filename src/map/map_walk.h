#pragma once
#include "engine/core/object.h"
#include "map/map_graph.h"

class MapController;

// Moves the party along a path, node by node. Each arrival updates the fog and may trigger an ambush. A new
// target takes effect at the next node.
class MapWalk {
 public:
  explicit MapWalk(MapController& map) : map_(map) {}

  Ref<SceneObject> teamToken;  // set by the scene; optional

  // True when a move starts or is redirected, or the party is already there (its actions are then shown).
  bool TryMoveToNode(const std::string& targetNodeId);
  bool CanMoveTo(std::string_view targetNodeId) const;
  float GetEffectiveTeamMoveSpeed() const;
  void StopMoveRoutine();  // immediate; doesn't show the node's actions
  void SnapTeamTokenToCurrentNode();
  const std::string& PendingMoveTargetNodeId() const { return pendingMoveTargetNodeId_; }

 private:
  Routine MoveAlongPath(MapPath path);
  Routine MoveTeamTokenTo(std::string nodeId);
  Routine StopAtNode();
  bool ArriveAt(std::string fromNodeId, std::string nodeId);  // false: the walk ended at this node
  MapPath PathToPendingTarget(bool atPathEnd) const;          // empty: keep the current path

  MapController& map_;
  RoutineHandle routine_;
  int generation_ = 0;  // incremented whenever a walk is stopped
  std::string pendingMoveTargetNodeId_;
};
