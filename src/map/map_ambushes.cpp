/*
 * Each method here consists of one call to Unwritten with the method's own qualified name. None of
 * them reads its arguments or the run, which is why the unused-parameter warning is turned off for
 * these signatures. MapController::OnUpdate calls HandleEnemyAmbushStayCheck on every update
 * without a condition, whether or not a map is built.
 */
#include "map/map_ambushes.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

bool MapAmbushes::TryTriggerForcedEnemyAmbush(std::string_view nodeId) {
  Unwritten("MapAmbushes::TryTriggerForcedEnemyAmbush");
}
bool MapAmbushes::TryTriggerEnemyAmbush(std::string_view nodeId, float chance) {
  Unwritten("MapAmbushes::TryTriggerEnemyAmbush");
}
void MapAmbushes::HandleEnemyAmbushStayCheck() { Unwritten("MapAmbushes::HandleEnemyAmbushStayCheck"); }
EncounterPtr MapAmbushes::TryGetRandomAutoAmbushEncounter(std::string_view nodeId) const {
  Unwritten("MapAmbushes::TryGetRandomAutoAmbushEncounter");
}
bool MapAmbushes::HasAutoAmbushEncounter(std::string_view nodeId) const {
  Unwritten("MapAmbushes::HasAutoAmbushEncounter");
}
bool MapAmbushes::IsForcedAmbushNode(std::string_view nodeId) const {
  Unwritten("MapAmbushes::IsForcedAmbushNode");
}
bool MapAmbushes::IsWithinCollectionAmbushGracePeriod() const {
  Unwritten("MapAmbushes::IsWithinCollectionAmbushGracePeriod");
}
bool MapAmbushes::MayAmbush() const { Unwritten("MapAmbushes::MayAmbush"); }
bool MapAmbushes::IsStayCheckActive() const { Unwritten("MapAmbushes::IsStayCheckActive"); }
