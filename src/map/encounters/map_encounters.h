#pragma once
#include "map/encounters/encounter_capacities.h"
#include "map/encounters/encounter_squads.h"

// The enemy squads of a run: where they stand, and which are beaten.
class MapEncounters {
 public:
  static constexpr const char* DefaultButtonText = "已知敌人";
  static constexpr const char* ForcedAmbushSquadId = "forced_ambush";

  MapEncounters(MapRun& run, const MapSettings& settings)
      : squads(run, settings), run_(run), settings_(settings) {}

  // Places the squads that the map's rule asks for, then one wherever an ambush is forced.
  void BuildNodeEncounters();

  const EncounterPtr& TryGetEncounter(std::string_view encounterId) const;  // or null
  const EncounterList& GetNodeEncounters(std::string_view nodeId) const;
  int GetEncounterCount(std::string_view nodeId) const { return int(GetNodeEncounters(nodeId).size()); }
  static bool IsBossEncounter(const MapNodeEncounterRuntime* encounter);
  static bool CanAmbush(const MapNodeEncounterRuntime& encounter);  // not beaten, and without a boss

  void MarkEncounterCleared(std::string_view encounterId);
  bool TryInjectEncounterFromComposition(std::string_view nodeId, std::string_view squadId,
                                         std::string_view buttonText);

  // The next id, the label or its default; not yet on the map.
  EncounterPtr CreateNodeEncounter(std::string_view nodeId, std::string_view squadId,
                                   std::string_view buttonText, EncounterSquads::EnemyList enemies);
  EncounterPtr CreateNodeEncounterFromSquadMembers(std::string_view nodeId, std::string_view squadId,
                                                   std::string_view buttonText,
                                                   const EncounterSquads::MemberList& members);
  void Add(EncounterPtr encounter);

  EncounterSquads squads;

 private:
  std::string BuildEncounterId();
  void AllocateQuotas();
  void BuildForcedAmbushEncounters();
  EncounterPtr CreateForcedAmbushEncounter(const std::string& nodeId);  // or null
  bool TryGenerateSquad(std::string_view squadId, EncounterSquads::MemberList& members) const;

  MapRun& run_;
  const MapSettings& settings_;
};
