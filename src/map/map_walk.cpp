#include "map/map_walk.h"

#include "engine/core/unwritten.h"
#include "map/map_controller.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

bool MapWalk::TryMoveToNode(const std::string& targetNodeId) { Unwritten("MapWalk::TryMoveToNode"); }
bool MapWalk::CanMoveTo(std::string_view targetNodeId) const { Unwritten("MapWalk::CanMoveTo"); }
float MapWalk::GetEffectiveTeamMoveSpeed() const { Unwritten("MapWalk::GetEffectiveTeamMoveSpeed"); }
void MapWalk::StopMoveRoutine() { Unwritten("MapWalk::StopMoveRoutine"); }
void MapWalk::SnapTeamTokenToCurrentNode() { Unwritten("MapWalk::SnapTeamTokenToCurrentNode"); }
Routine MapWalk::MoveAlongPath(MapPath path) { Unwritten("MapWalk::MoveAlongPath"); }
Routine MapWalk::MoveTeamTokenTo(Vec2 target) { Unwritten("MapWalk::MoveTeamTokenTo"); }
Routine MapWalk::StopAtNode() { Unwritten("MapWalk::StopAtNode"); }
MapWalk::Arrival MapWalk::ArriveAt(std::string fromNodeId, std::string nodeId) {
  Unwritten("MapWalk::ArriveAt");
}
MapPath MapWalk::Redirected() const { Unwritten("MapWalk::Redirected"); }
void MapWalk::Finish(Arrival arrival) { Unwritten("MapWalk::Finish"); }
