/*
 * Each member defined here passes its own qualified name to Unwritten and does nothing else with
 * its arguments, so the unused-parameter warning is switched off below the includes to keep those
 * untouched parameters from being reported one by one.
 */
#include "map/map_view.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void LineRuntime::SetColor(Color targetColor, float duration, bool instant) {
  Unwritten("LineRuntime::SetColor");
}
void MapView::BuildMapViews(std::function<void(const std::string& nodeId)> onNodeClicked) {
  Unwritten("MapView::BuildMapViews");
}
void MapView::ClearRuntimeViews() { Unwritten("MapView::ClearRuntimeViews"); }
void MapView::RefreshAllVisuals(bool instant) { Unwritten("MapView::RefreshAllVisuals"); }
MapNodeView* MapView::Find(std::string_view nodeId) const { Unwritten("MapView::Find"); }
bool MapView::TryGetNodeWorldPosition(std::string_view nodeId, Vec2& worldPosition) const {
  Unwritten("MapView::TryGetNodeWorldPosition");
}
void MapView::ApplyMapBackground(Color tint) { Unwritten("MapView::ApplyMapBackground"); }
