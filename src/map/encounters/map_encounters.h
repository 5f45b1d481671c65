#pragma once
#include "map/encounters/encounter_capacities.h"
#include "map/encounters/encounter_squads.h"

// Places a run's encounters on nodes and tracks which are cleared.
class MapEncounters {
 public:
  static constexpr const char* DefaultButtonText = "已知敌人";
  static constexpr const char* ForcedAmbushSquadId = "forced_ambush";

  MapEncounters(MapRun& run, const MapSettings& settings)
      : squads(run, settings), run_(run), settings_(settings) {}

  // Places the rule's squad quotas, then adds a squad to each forced-ambush node that lacks one.
  void BuildNodeEncounters();

  const EncounterPtr& TryGetEncounter(std::string_view encounterId) const;  // or null
  const EncounterList& GetNodeEncounters(std::string_view nodeId) const;
  int GetEncounterCount(std::string_view nodeId) const { return int(GetNodeEncounters(nodeId).size()); }
  static bool IsBossEncounter(const MapNodeEncounterRuntime* encounter);
  static bool CanAmbush(const MapNodeEncounterRuntime& encounter);  // not cleared and no boss

  void MarkEncounterCleared(std::string_view encounterId);
  bool TryInjectEncounterFromComposition(std::string_view nodeId, std::string_view squadId,
                                         std::string_view buttonText);

  // These assign the next id and default a blank label. Call Add to put the encounter on the map.
  EncounterPtr CreateNodeEncounter(std::string_view nodeId, std::string_view squadId,
                                   std::string_view buttonText, EncounterSquads::EnemyList enemies);
  EncounterPtr CreateNodeEncounterFromSquadMembers(std::string_view nodeId, std::string_view squadId,
                                                   std::string_view buttonText,
                                                   const EncounterSquads::MemberList& members);
  // With the squad's bonus traits. Null when the node or the squad doesn't exist.
  EncounterPtr TryCreateEncounterFromComposition(std::string_view nodeId, std::string_view squadId,
                                                 std::string_view buttonText);
  void Add(EncounterPtr encounter);

  EncounterSquads squads;

 private:
  std::string BuildEncounterId();
  void ApplyBossEncounterBonusTraits(MapNodeEncounterRuntime& encounter) const;
  void AllocateQuotas();
  void BuildForcedAmbushEncounters();
  EncounterPtr CreateForcedAmbushEncounter(const std::string& nodeId);  // or null
  bool TryGenerateSquad(std::string_view squadId, EncounterSquads::MemberList& members) const;

  MapRun& run_;
  const MapSettings& settings_;
};
