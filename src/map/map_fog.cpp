#include "map/map_fog.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void MapFog::DiscoverStartNodes() { Unwritten("MapFog::DiscoverStartNodes"); }
void MapFog::DiscoverAdjacentHiddenNodes(std::string_view centerNodeId) {
  Unwritten("MapFog::DiscoverAdjacentHiddenNodes");
}
void MapFog::UpdateFogOfWar() { Unwritten("MapFog::UpdateFogOfWar"); }
int MapFog::GetEffectiveFogRevealRadius() const { Unwritten("MapFog::GetEffectiveFogRevealRadius"); }
MapNodeVisualState MapFog::CalculateNodeVisualState(std::string_view nodeId) const {
  Unwritten("MapFog::CalculateNodeVisualState");
}
