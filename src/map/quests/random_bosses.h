#pragma once
#include <string>
#include <string_view>

#include "map/encounters/map_encounters.h"

// The bosses that a map's rule spawns by chance, and the cataclysm vehicles they leave.
class RandomBosses {
 public:
  RandomBosses(MapRun& run, const MapSettings& settings, MapEncounters& encounters)
      : run_(run), settings_(settings), encounters_(encounters) {}

  void EnsureRandomBossEncounters();                                    // rolls each rule once
  bool HasGeneratedRandomBossEncounter(std::string_view nodeId) const;  // cleared or not
  // Adds the boss's vehicle to those the party carries, once. Returns the message for the player, or an
  // empty text.
  std::string HandleRandomBossEncounterVictory(std::string_view encounterId);

 private:
  bool HasRandomBossEncounter(std::string_view nodeId, std::string_view squadId) const;  // not cleared
  void Spawn(const MapRandomBossEncounterRule& rule);

  MapRun& run_;
  const MapSettings& settings_;
  MapEncounters& encounters_;
};
