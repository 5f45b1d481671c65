#pragma once
#include "map/map_run.h"
#include "map/map_settings.h"

// How much of the land the party knows. Whoever changes it refreshes what is seen.
class MapFog {
 public:
  MapFog(MapRun& run, const MapSettings& settings) : run_(run), settings_(settings) {}

  void DiscoverStartNodes();  // hidden ones that are known from the beginning
  void DiscoverAdjacentHiddenNodes(std::string_view centerNodeId);
  // Sight follows the ways and ends at bosses that nobody has discovered.
  void UpdateFogOfWar();
  int GetEffectiveFogRevealRadius() const;
  MapNodeVisualState CalculateNodeVisualState(std::string_view nodeId) const;

 private:
  bool IsUndiscoveredBoss(std::string_view nodeId) const;

  MapRun& run_;
  const MapSettings& settings_;
};
