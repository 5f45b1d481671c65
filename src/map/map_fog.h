#pragma once
#include "map/map_run.h"
#include "map/map_settings.h"

// Fog of war: tracks discovered and visible nodes. Callers refresh the visuals after a change.
class MapFog {
 public:
  MapFog(MapRun& run, const MapSettings& settings) : run_(run), settings_(settings) {}

  void DiscoverStartNodes();  // hidden nodes with startDiscovered set
  void DiscoverAdjacentHiddenNodes(std::string_view centerNodeId);
  // Visibility spreads along edges and stops at undiscovered boss nodes.
  void UpdateFogOfWar();
  int GetEffectiveFogRevealRadius() const;
  MapNodeVisualState CalculateNodeVisualState(std::string_view nodeId) const;

 private:
  bool IsUndiscoveredBoss(std::string_view nodeId) const;

  MapRun& run_;
  const MapSettings& settings_;
};
