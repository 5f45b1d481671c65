/*
 * Each body only passes its own qualified name to Unwritten. No parameter is read, hence the
 * disabled warning, and ChooseIcon and ColorOf have no return statement, so they rely on that call
 * not returning.
 */
#include "map/map_node_view.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void MapNodeView::Setup(const MapNodeData& node, MapNodeType runtimeNodeType,
                        MapSearchRoomType runtimeRoomType,
                        std::function<void(const std::string& nodeId)> onClick) {
  Unwritten("MapNodeView::Setup");
}
void MapNodeView::SetVisualState(MapNodeVisualState state, bool isExplored, float transitionDuration,
                                 bool instant) {
  Unwritten("MapNodeView::SetVisualState");
}
void MapNodeView::OnCreate() { Unwritten("MapNodeView::OnCreate"); }
void MapNodeView::HandleClick() { Unwritten("MapNodeView::HandleClick"); }
Picture MapNodeView::ChooseIcon() const { Unwritten("MapNodeView::ChooseIcon"); }
Color MapNodeView::ColorOf(MapNodeVisualState state) const { Unwritten("MapNodeView::ColorOf"); }
