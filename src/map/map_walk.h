#pragma once
#include "engine/core/object.h"
#include "map/map_graph.h"

class MapController;

// Takes the party to a node, place by place. Each arrival shows more of the land and may end in an ambush; a
// new target counts from the next place on.
class MapWalk {
 public:
  explicit MapWalk(MapController& map) : map_(map) {}

  Ref<SceneObject> teamToken;  // filled by the scene; without it the party walks unseen

  // True when the party goes there, or stands there already and its actions are shown.
  bool TryMoveToNode(const std::string& targetNodeId);
  bool CanMoveTo(std::string_view targetNodeId) const;
  float GetEffectiveTeamMoveSpeed() const;
  void StopMoveRoutine();  // at once; shows no actions
  void SnapTeamTokenToCurrentNode();
  const std::string& PendingMoveTargetNodeId() const { return pendingMoveTargetNodeId_; }

 private:
  Routine MoveAlongPath(MapPath path);
  Routine MoveTeamTokenTo(std::string nodeId);
  Routine StopAtNode();
  bool ArriveAt(std::string fromNodeId, std::string nodeId);  // false: the walk has ended there
  MapPath PathToPendingTarget(bool atPathEnd) const;          // empty: stay with the old one

  MapController& map_;
  RoutineHandle routine_;
  int walk_ = 0;  // whoever walked before this one has no say any more
  std::string pendingMoveTargetNodeId_;
};
