/*
 * Each body hands its qualified name to Unwritten and does nothing else. The functions with a
 * result contain no return statement, so control must not come back from that call.
 */
#include "map/map_pan.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void MapPan::RebuildMapLocalBounds() { Unwritten("MapPan::RebuildMapLocalBounds"); }
void MapPan::FocusMapOnWorldPosition(Vec2 worldPosition) { Unwritten("MapPan::FocusMapOnWorldPosition"); }
void MapPan::HandleMapDragInput() { Unwritten("MapPan::HandleMapDragInput"); }
bool MapPan::HasJustDragged() const { Unwritten("MapPan::HasJustDragged"); }
Vec2 MapPan::ClampContentPosition(const View& view, const Rect& mapBounds, Vec2 desired) {
  Unwritten("MapPan::ClampContentPosition");
}
Vec2 MapPan::Clamped(Vec2 desired) const { Unwritten("MapPan::Clamped"); }
