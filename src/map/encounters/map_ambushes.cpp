/*
 * Decides whether a node starts a fight and hands the chosen encounter's id to the trigger
 * callback. The forced version and the chance version each test one node on request; the stay
 * check counts time in the shared run state, then uses the chance version. All three refuse while
 * a result is being resolved, node input is blocked or time has run out.
 */
#include "map/encounters/map_ambushes.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "engine/core/text.h"
#include "items/exploration_bonuses.h"
#include "kit/ui_manager.h"
#include "map/map_services.h"

// True while a blocking panel is open. The loot panel doesn't count: a search can be ambushed.
static bool IsPlayerBusy() {
  return IsWorldBlockedByPanel(dynamic_cast<const UIPanel*>(IMapSearchLootPanel::Current()));
}

bool MapAmbushes::MayAmbush() const {
  return !run_.isResolvingResult && !run_.nodeInputBlocked && !run_.timeExpired;
}

// Skips the chance roll and the grace period after the map opens. A node whose squads are all
// cleared or have bosses still gives no ambush.
bool MapAmbushes::TryTriggerForcedEnemyAmbush(std::string_view nodeId) {
  if (!MayAmbush() || !IsForcedAmbushNode(nodeId)) return false;
  const EncounterPtr encounter = TryGetRandomAutoAmbushEncounter(nodeId);
  if (!encounter) return false;
  trigger_(encounter->encounterId);
  return true;
}

bool MapAmbushes::TryTriggerEnemyAmbush(std::string_view nodeId, float chance) {
  if (!MayAmbush() || IsWithinCollectionAmbushGracePeriod()) return false;
  const EncounterPtr encounter = TryGetRandomAutoAmbushEncounter(nodeId);
  if (!encounter || !Random::Chance(Clamp01(chance))) return false;
  trigger_(encounter->encounterId);
  return true;
}

void MapAmbushes::HandleEnemyAmbushStayCheck() {
  // Moving, an open panel or a node without an eligible squad restarts the wait, so short stays
  // don't add up.
  if (!IsStayCheckActive()) return ResetEnemyAmbushStayTimer();
  run_.enemyAmbushStayTimer += Clock::Delta();
  if (run_.enemyAmbushStayTimer < settings_.enemyAmbushStayCheckInterval) return;
  // Reset before the roll, so that a failed roll also costs a full interval.
  ResetEnemyAmbushStayTimer();
  TryTriggerEnemyAmbush(std::string(run_.currentNodeId), settings_.enemyAmbushStayChance);
}

bool MapAmbushes::IsStayCheckActive() const {
  return run_.isBuilt && !run_.isMoving && MayAmbush() && settings_.enemyAmbushStayCheckInterval > 0 &&
         HasAutoAmbushEncounter(run_.currentNodeId) && !IsPlayerBusy();
}

EncounterPtr MapAmbushes::TryGetRandomAutoAmbushEncounter(std::string_view nodeId) const {
  EncounterList ready = encounters_.GetNodeEncounters(nodeId);
  // Filters a copy: the run's own list keeps its cleared and boss squads.
  std::erase_if(ready, [](const EncounterPtr& encounter) { return !MapEncounters::CanAmbush(*encounter); });
  return Random::Pick(ready);
}

bool MapAmbushes::HasAutoAmbushEncounter(std::string_view nodeId) const {
  return std::ranges::any_of(encounters_.GetNodeEncounters(nodeId), [](const EncounterPtr& encounter) {
    return MapEncounters::CanAmbush(*encounter);
  });
}

bool MapAmbushes::IsForcedAmbushNode(std::string_view nodeId) const {
  const MapNodeData* node = run_.graph.Find(nodeId);
  return node && node->forceEnemyAmbushOnEnter;
}

bool MapAmbushes::IsWithinCollectionAmbushGracePeriod() const {
  return Clock::Now() - run_.currentMapOpenedTime < IExplorationBonuses::Get().mapStartAmbushGraceSeconds;
}
