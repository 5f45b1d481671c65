/*
 * Each body only passes its own qualified name to Unwritten. No parameter is read, hence the
 * disabled warning, and functions with a result have no return statement, so they rely on
 * Unwritten not returning.
 */
#include "map/encounter_capacities.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

EncounterCapacities::EncounterCapacities(const MapGraph& graph, const MapActionRuleSO& rule) {
  Unwritten("EncounterCapacities::EncounterCapacities");
}
std::string EncounterCapacities::TakeNode() { Unwritten("EncounterCapacities::TakeNode"); }
int EncounterCapacities::Total() const { Unwritten("EncounterCapacities::Total"); }
int EncounterCapacities::GetTotalQuotaCount(const MapActionRuleSO& rule) {
  Unwritten("EncounterCapacities::GetTotalQuotaCount");
}
void EncounterCapacities::ApplyGlobalMinimums(const MapActionRuleSO& rule) {
  Unwritten("EncounterCapacities::ApplyGlobalMinimums");
}
