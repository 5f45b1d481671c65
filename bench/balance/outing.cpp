/*
 * Simulates a run by moving the party along the map graph and adding up the seconds it would take,
 * while fights are really played by the Playground. Play alternates between looking around at a
 * node and walking to the next, until the party is beaten, should leave or has no place left, and
 * then heads for the evacuation node. All steps share the run inside visit_, and a false result
 * from a walk, a look or a fight means defeat.
 */
#include "balance/outing.h"

#include "balance/strength.h"
#include "characters/player_manager.h"
#include "map/encounters/map_ambushes.h"
#include "map/map_node_actions.h"
#include "shell/encounter_battles.h"
#include "shell/map_returns.h"

namespace {

constexpr float SecondsPerSearch = 8, SecondsBeforeAFight = 6;  // to read and to decide
// Between the two values, at odds of 1 for example, the party starts no fight itself but accepts
// one when ambushed.
constexpr float OddsToFight = 1.5f, HopelessOdds = 0.8f;        // odds
constexpr float ReadyToLeave = 0.35f;
constexpr float ManaPerSecond = 0.05f / 3;  // while the party is on the map

CharacterList OutingParty() { return PlayerManager::Require().GetActivePartyCharacters(); }

}  // namespace

void Outing::Play() {
  bool standing = LookAround();
  while (standing && !IsTimeToGo()) {
    const MapPath way = WayToNextPlace();
    if (way.empty()) break;
    standing = Walk(way) && LookAround();
  }
  if (standing)
    standing = Walk(visit_.run.graph.FindPath(visit_.run.currentNodeId, visit_.run.graph.EvacNodeId()));
  // An ambush on the way out can still beat the party, so success is settled only after that walk.
  cameHome = standing;
  // The bag is valued before a defeat empties it, so bagValue then tells what was lost.
  bagValue = InventoryManager::Require().BuildBagValueSummary().totalValue;
  if (!cameHome) InventoryManager::Require().ClearBagInventory();
  RecoverEvacuatedPartyForBaseReturn(OutingParty());
}

bool Outing::IsTimeToGo() const {
  const int limit = visit_.run.definition->timeLimitSeconds;
  // A limit of 600 seconds sends the party home after 510; a limit of zero never does.
  return Health(OutingParty()) < ReadyToLeave || (limit > 0 && seconds > 0.85f * float(limit));
}

MapPath Outing::WayToNextPlace() const {
  // Shortest means fewest nodes, not least distance, and on a tie the node listed first wins. An
  // empty path tells Play that nothing is left.
  MapPath shortest;
  for (const MapNodeData* node : visit_.run.graph.Nodes()) {
    if (visit_.run.known.visitedNodeIds.contains(node->nodeId)) continue;
    if (visit_.run.graph.RequiresNodeDiscovery(node->nodeId) &&
        !visit_.run.known.discoveredHiddenNodeIds.contains(node->nodeId))
      continue;
    MapPath path = visit_.run.graph.FindPath(visit_.run.currentNodeId, node->nodeId);
    // Skips nodes with no path back.
    if (path.empty() || visit_.run.graph.FindPath(node->nodeId, visit_.run.graph.EvacNodeId()).empty())
      continue;
    if (shortest.empty() || path.size() < shortest.size()) shortest = std::move(path);
  }
  return shortest;
}

bool Outing::Walk(const MapPath& path) {
  MapRun& run = visit_.run;
  // The first entry is where the party already stands, so a path of one node costs nothing.
  for (size_t i = 1; i < path.size(); ++i) {
    const Vec2 way = run.graph.Find(path[i])->position - run.graph.Find(path[i - 1])->position;
    seconds += way.Length() / visit_.settings.teamMoveSpeed + visit_.settings.nodeStopDuration;
    run.currentNodeId = path[i];
    EncounterPtr attacker;
    MapAmbushes ambushes(run, visit_.settings, visit_.encounters,
                         [&](const std::string& id) { attacker = visit_.encounters.TryGetEncounter(id); });
    // The chance ambush is rolled only when no forced one was triggered.
    if (!ambushes.TryTriggerForcedEnemyAmbush(path[i]))
      ambushes.TryTriggerEnemyAmbush(path[i], visit_.settings.enemyAmbushOnEnterChance);
    if (attacker && !Escape(*attacker) && !Fight(attacker)) return false;
  }
  return true;
}

float Outing::Odds(const MapNodeEncounterRuntime& encounter) const {
  return ::Odds(OutingParty(), BuildEncounterEnemies(encounter, visit_.run.rule));
}

bool Outing::Escape(const MapNodeEncounterRuntime& encounter) {
  // False here makes Walk fight, so escape is tried only at odds of 0.8 or less.
  if (Odds(encounter) > HopelessOdds) return false;
  const CharacterList enemies = BuildEncounterEnemies(encounter, visit_.run.rule);
  return game_.battle.TryEscapePreBattle(OutingParty(), enemies, 0).status ==
         BattleEscapeAttemptStatus::Success;
}

bool Outing::Fight(const EncounterPtr& encounter) {
  const Playground::Fight fight = game_.Play(*encounter, visit_.map);
  // Time and losses are added before the result is checked, so lost fights count too.
  seconds += fight.seconds + SecondsBeforeAFight;
  fallen += fight.fallen;
  if (!fight.won) return false;
  ++won;
  visit_.encounters.MarkEncounterCleared(encounter->encounterId);
  return true;
}

bool Outing::LookAround() {
  MapRun& run = visit_.run;
  const std::string here = run.currentNodeId;
  InventoryManager& inventory = InventoryManager::Require();
  ++places;
  run.known.visitedNodeIds.insert(here);
  visit_.fog.DiscoverAdjacentHiddenNodes(here);
  // Healing comes before the fights, so the odds are judged with the treated party.
  player_.Treat({inventory.BagInventoryData(), inventory.PortableMedicalBagData()});
  for (const EncounterPtr& encounter : EncounterList(visit_.encounters.GetNodeEncounters(here)))
    if (!encounter->cleared && Odds(*encounter) > OddsToFight && !Fight(encounter)) return false;
  for (const MapNodeActionConfig& action : MapNodeActions::BuildRuntimeActionList(run, here)) {
    if (action.actionType != MapNodeActionType::Search) continue;
    const SearchRecordPtr found =
        visit_.search.GetOrCreateSearchRecord(MapSearch::BuildSearchActionKey(run, here, action), here);
    for (const MapSearchLootEntryRuntime& entry : found->entries) player_.Pack(entry.itemRuntime);
    seconds += SecondsPerSearch;
    // The dead regain nothing; each search gives the others 8 * 0.05 / 3, about 13% of their full
    // mana.
    for (const CharacterPtr& member : OutingParty())
      if (member->IsAlive())
        member->Stats().RestoreMana(ManaPerSecond * SecondsPerSearch * member->Stats().maxMana.GetValue());
  }
  return true;
}
