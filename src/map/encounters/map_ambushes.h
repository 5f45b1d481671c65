#pragma once
#include <functional>

#include "map/encounters/map_encounters.h"

// Rolls ambushes: on arrival at a node, and periodically while the party stays there.
class MapAmbushes {
 public:
  using Trigger = std::function<void(const std::string& encounterId)>;
  MapAmbushes(MapRun& run, const MapSettings& settings, const MapEncounters& encounters, Trigger trigger)
      : run_(run), settings_(settings), encounters_(encounters), trigger_(std::move(trigger)) {}

  // Both return true when an ambush started.
  bool TryTriggerForcedEnemyAmbush(std::string_view nodeId);  // no chance roll
  bool TryTriggerEnemyAmbush(std::string_view nodeId, float chance);
  void HandleEnemyAmbushStayCheck();  // once a frame
  void ResetEnemyAmbushStayTimer() { run_.enemyAmbushStayTimer = 0; }

  EncounterPtr TryGetRandomAutoAmbushEncounter(std::string_view nodeId) const;  // or null
  bool HasAutoAmbushEncounter(std::string_view nodeId) const;
  bool IsForcedAmbushNode(std::string_view nodeId) const;
  bool IsWithinCollectionAmbushGracePeriod() const;

 private:
  bool MayAmbush() const;
  bool IsStayCheckActive() const;

  MapRun& run_;
  const MapSettings& settings_;
  const MapEncounters& encounters_;
  Trigger trigger_;
};
