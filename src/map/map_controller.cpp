#include "map/map_controller.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

bool MapController::OpenMap(const std::string& mapId) { Unwritten("MapController::OpenMap"); }
const MapActionRuleSO* MapController::TryGetActionRule(std::string_view mapId) const {
  Unwritten("MapController::TryGetActionRule");
}
bool MapController::IsEightCharacterPartyMap(std::string_view mapId) const {
  Unwritten("MapController::IsEightCharacterPartyMap");
}
void MapController::SetNodeInputBlocked(bool blocked) { Unwritten("MapController::SetNodeInputBlocked"); }
void MapController::SetMapPaused(bool paused) { Unwritten("MapController::SetMapPaused"); }
void MapController::EnterResultResolutionState() { Unwritten("MapController::EnterResultResolutionState"); }
bool MapController::UsesEightCharacterParty() const { Unwritten("MapController::UsesEightCharacterParty"); }
CharacterList MapController::GetCurrentExplorationPartyCharacters() const {
  Unwritten("MapController::GetCurrentExplorationPartyCharacters");
}
void MapController::SetCurrentExplorationPlayerFormation(const BattleFormationLayout& formation) {
  Unwritten("MapController::SetCurrentExplorationPlayerFormation");
}
bool MapController::TryGetCurrentExplorationPlayerFormation(BattleFormationLayout& formation) const {
  Unwritten("MapController::TryGetCurrentExplorationPlayerFormation");
}
void MapController::HandleNodeClicked(const std::string& nodeId) {
  Unwritten("MapController::HandleNodeClicked");
}
void MapController::FocusOnCurrentNode() { Unwritten("MapController::FocusOnCurrentNode"); }
void MapController::MarkCurrentNodeCleared() { Unwritten("MapController::MarkCurrentNodeCleared"); }
bool MapController::TryInjectEncounterFromComposition(const std::string& nodeId, std::string_view squadId,
                                                      std::string_view buttonText) {
  Unwritten("MapController::TryInjectEncounterFromComposition");
}
bool MapController::TryAppendRuntimeToNodeSearchLoot(std::string nodeId, const ItemPtr& item) {
  Unwritten("MapController::TryAppendRuntimeToNodeSearchLoot");
}
void MapController::PushNotification(std::string_view message) {
  Unwritten("MapController::PushNotification");
}
void MapController::OnEnable() { Unwritten("MapController::OnEnable"); }
void MapController::OnDisable() { Unwritten("MapController::OnDisable"); }
void MapController::OnUpdate() { Unwritten("MapController::OnUpdate"); }
MapController::Choice MapController::Choose(const std::string& mapId) const {
  Unwritten("MapController::Choose");
}
const MapProfile* MapController::FindProfile(std::string_view mapId) const {
  Unwritten("MapController::FindProfile");
}
void MapController::BuildAndStart() { Unwritten("MapController::BuildAndStart"); }
void MapController::SelectStartNode() { Unwritten("MapController::SelectStartNode"); }
void MapController::ClearPause() { Unwritten("MapController::ClearPause"); }
void MapController::TriggerEnemyAmbush(const std::string& encounterId) {
  Unwritten("MapController::TriggerEnemyAmbush");
}
void MapController::HandleMapTimeExpired() { Unwritten("MapController::HandleMapTimeExpired"); }
void MapController::HandleCollectionChanged() { Unwritten("MapController::HandleCollectionChanged"); }
