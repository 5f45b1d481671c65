/*
 * Each function passes its own qualified name to Unwritten and does nothing else: the run, the
 * settings and the arguments stay untouched, and no function here calls another. Those returning a
 * value or a reference have no return statement, so control must not come back from the call.
 */
#include "map/map_encounters.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// The name in the string is typed by hand in each body, so renaming a function means changing its
// string as well.
void MapEncounters::BuildNodeEncounters() { Unwritten("MapEncounters::BuildNodeEncounters"); }
const EncounterPtr& MapEncounters::TryGetEncounter(std::string_view encounterId) const {
  Unwritten("MapEncounters::TryGetEncounter");
}
const EncounterList& MapEncounters::GetNodeEncounters(std::string_view nodeId) const {
  Unwritten("MapEncounters::GetNodeEncounters");
}
bool MapEncounters::IsBossEncounter(const MapNodeEncounterRuntime* encounter) {
  Unwritten("MapEncounters::IsBossEncounter");
}
bool MapEncounters::CanAmbush(const MapNodeEncounterRuntime& encounter) {
  Unwritten("MapEncounters::CanAmbush");
}
// Being void, this one would compile and end normally even if the call returned, unlike the
// functions with a result.
void MapEncounters::MarkEncounterCleared(std::string_view encounterId) {
  Unwritten("MapEncounters::MarkEncounterCleared");
}
bool MapEncounters::TryInjectEncounterFromComposition(std::string_view nodeId, std::string_view squadId,
                                                      std::string_view buttonText) {
  Unwritten("MapEncounters::TryInjectEncounterFromComposition");
}
EncounterPtr MapEncounters::CreateNodeEncounter(std::string_view nodeId, std::string_view squadId,
                                                std::string_view buttonText,
                                                EncounterSquads::EnemyList enemies) {
  Unwritten("MapEncounters::CreateNodeEncounter");
}
void MapEncounters::Add(EncounterPtr encounter) { Unwritten("MapEncounters::Add"); }
std::string MapEncounters::BuildEncounterId() { Unwritten("MapEncounters::BuildEncounterId"); }
void MapEncounters::AllocateQuotas() { Unwritten("MapEncounters::AllocateQuotas"); }
void MapEncounters::BuildForcedAmbushEncounters() { Unwritten("MapEncounters::BuildForcedAmbushEncounters"); }
