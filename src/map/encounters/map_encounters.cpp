/*
 * Fills the run's two encounter indexes, by id and by node, and answers queries from them. A build
 * first spends the rule's squad quotas on nodes with capacity, then gives forced-ambush nodes a
 * squad if they still lack an eligible one. Squads come from the enemy database as members, become
 * enemies through `squads`, get an id and reach the map through Add. Both indexes share the same
 * encounter object, so a cleared flag set through one is seen through the other.
 */
#include "map/encounters/map_encounters.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/text.h"

static constexpr int PlainSquadSize = 3;

// Starts from nothing: earlier encounters are dropped and numbering restarts, so ids from a
// previous build may come to name other encounters. Without a rule the map stays empty.
void MapEncounters::BuildNodeEncounters() {
  run_.encountersByNodeId.clear();
  run_.encounterById.clear();
  run_.encounterSequence = 0;
  if (!run_.rule) return;
  AllocateQuotas();
  // Must follow the quotas, because it looks at what they placed to find the nodes that still need
  // a squad.
  BuildForcedAmbushEncounters();
}

void MapEncounters::AllocateQuotas() {
  EncounterCapacities capacities(run_.graph, *run_.rule);
  for (const MapEnemySquadQuota& quota : run_.rule->squadQuotas) {
    if (IsBlank(quota.squadId)) continue;
    for (int i = 0; i < quota.Count(); ++i) {
      if (capacities.Total() == 0) {
        if (settings_.verboseLog)
          Log::Warning("MapController", "Encounter capacity exhausted while allocating squadId={}",
                       quota.squadId);
        // Leaves only this quota. Later quotas with a squad id and a positive count reach the same
        // check and log their own warning.
        break;
      }
      EncounterSquads::MemberList members;
      // Generated before a node is taken, so a failure uses up no capacity. It also ends the
      // quota: the remaining copies aren't tried.
      if (!TryGenerateSquad(quota.squadId, members)) break;
      // Its own statement: both steps draw random numbers, and compilers order arguments differently.
      EncounterSquads::EnemyList enemies = squads.BuildEncounterEnemiesFromSquadMembers(members);
      Add(CreateNodeEncounter(capacities.TakeNode(), quota.squadId, quota.buttonText, std::move(enemies)));
    }
  }
}

// Works outside the capacities, so a full node can still get a squad. A node that holds only boss
// squads gets one too, since bosses can't ambush.
void MapEncounters::BuildForcedAmbushEncounters() {
  for (const MapNodeData* node : run_.graph.Nodes()) {
    if (!node->forceEnemyAmbushOnEnter) continue;
    if (std::ranges::any_of(GetNodeEncounters(node->nodeId),
                            [](const EncounterPtr& encounter) { return CanAmbush(*encounter); }))
      continue;
    if (EncounterPtr encounter = CreateForcedAmbushEncounter(node->nodeId))
      Add(std::move(encounter));
    else if (settings_.verboseLog)
      Log::Warning("MapController", "Forced ambush node has no valid squad. nodeId={}", node->nodeId);
  }
}

// The first quota in rule order that yields a squad wins. If none does, a plain squad of three is
// requested from the rule's enemy pool. The rule is used unchecked here, so it must be set.
EncounterPtr MapEncounters::CreateForcedAmbushEncounter(const std::string& nodeId) {
  EncounterSquads::MemberList members;
  for (const MapEnemySquadQuota& quota : run_.rule->squadQuotas)
    if (!IsBlank(quota.squadId) && TryGenerateSquad(quota.squadId, members))
      return CreateNodeEncounterFromSquadMembers(nodeId, quota.squadId, quota.buttonText, members);
  members = EncounterSquads::BuildSquadMembersFromTemplates(
      EnemyDatabase::Require().GenerateSquad(PlainSquadSize, run_.rule->EnemyPool(), false));
  if (members.empty()) return nullptr;
  return CreateNodeEncounterFromSquadMembers(nodeId, ForcedAmbushSquadId, DefaultButtonText, members);
}

// `members` is valid only on success: a failure may leave a partial squad in it.
bool MapEncounters::TryGenerateSquad(std::string_view squadId, EncounterSquads::MemberList& members) const {
  return EnemyDatabase::Require().TryGenerateSquadMembersByCompositionId(
      squadId, members, run_.rule ? run_.rule->EnemyPool() : nullptr);
}

bool MapEncounters::TryInjectEncounterFromComposition(std::string_view nodeId, std::string_view squadId,
                                                      std::string_view buttonText) {
  const EncounterPtr encounter = TryCreateEncounterFromComposition(nodeId, squadId, buttonText);
  if (encounter) Add(encounter);
  return encounter != nullptr;
}

// The result isn't on the map yet, though it has already used up a sequence number. A squad that
// can't be generated uses none, because the id is assigned last.
EncounterPtr MapEncounters::TryCreateEncounterFromComposition(std::string_view nodeId,
                                                              std::string_view squadId,
                                                              std::string_view buttonText) {
  if (IsBlank(squadId) || !run_.graph.Contains(nodeId)) return nullptr;
  EncounterSquads::MemberList members;
  if (!TryGenerateSquad(squadId, members)) return nullptr;
  EncounterPtr encounter = CreateNodeEncounterFromSquadMembers(nodeId, squadId, buttonText, members);
  ApplyBossEncounterBonusTraits(*encounter);
  return encounter;
}

// Appends the trait to each enemy of the squad, so a second call on the same encounter would add
// it twice.
void MapEncounters::ApplyBossEncounterBonusTraits(MapNodeEncounterRuntime& encounter) const {
  const CharacterTraitDefinitionSO* revive = settings_.gyy2BossEncounterReviveTrait;
  if (!revive || !EqualsIgnoreCase(encounter.squadId, "Boss1_Gyy2")) return;
  for (MapEncounterEnemyRuntime& enemy : encounter.enemies) enemy.bonusTraits.push_back(revive);
}

EncounterPtr MapEncounters::CreateNodeEncounter(std::string_view nodeId, std::string_view squadId,
                                                std::string_view buttonText,
                                                EncounterSquads::EnemyList enemies) {
  return std::make_shared<MapNodeEncounterRuntime>(
      MapNodeEncounterRuntime{.encounterId = BuildEncounterId(),
                              .nodeId = std::string(nodeId),
                              .squadId = std::string(squadId),
                              .buttonText = std::string(IsBlank(buttonText) ? DefaultButtonText : buttonText),
                              .enemies = std::move(enemies)});
}

EncounterPtr MapEncounters::CreateNodeEncounterFromSquadMembers(std::string_view nodeId,
                                                                std::string_view squadId,
                                                                std::string_view buttonText,
                                                                const EncounterSquads::MemberList& members) {
  return CreateNodeEncounter(nodeId, squadId, buttonText,
                             squads.BuildEncounterEnemiesFromSquadMembers(members));
}

std::string MapEncounters::BuildEncounterId() {
  // Incremented before use: the first id after a build ends in _enc_0001. Four digits is a minimum
  // width, so the 10000th simply gets longer.
  return fmt::format("{}_enc_{:04}", run_.KeyPrefix(), ++run_.encounterSequence);
}

// Expects an encounter that isn't on the map yet. Adding one twice would leave a single entry by
// id but two in the node's list.
void MapEncounters::Add(EncounterPtr encounter) {
  run_.encounterById[encounter->encounterId] = encounter;
  run_.encountersByNodeId[encounter->nodeId].push_back(std::move(encounter));
}

const EncounterPtr& MapEncounters::TryGetEncounter(std::string_view encounterId) const {
  // A lasting empty pointer, so that a miss can also be returned by reference.
  static const EncounterPtr none;
  const auto found = run_.encounterById.find(encounterId);
  return found == run_.encounterById.end() ? none : found->second;
}

// Returns the live list, not a copy. Adding an encounter to the same node while looping over it
// can invalidate the loop.
const EncounterList& MapEncounters::GetNodeEncounters(std::string_view nodeId) const {
  static const EncounterList none;
  const auto found = run_.encountersByNodeId.find(nodeId);
  return found == run_.encountersByNodeId.end() ? none : found->second;
}

// One boss among the enemies is enough. Null counts as no boss.
bool MapEncounters::IsBossEncounter(const MapNodeEncounterRuntime* encounter) {
  return encounter && std::ranges::find(encounter->enemies, EnemyRank::Boss,
                                        &MapEncounterEnemyRuntime::rank) != encounter->enemies.end();
}

bool MapEncounters::CanAmbush(const MapNodeEncounterRuntime& encounter) {
  return !encounter.cleared && !IsBossEncounter(&encounter);
}

void MapEncounters::MarkEncounterCleared(std::string_view encounterId) {
  const EncounterPtr& encounter = TryGetEncounter(encounterId);
  if (!encounter) return;
  encounter->cleared = true;
  // A node counts as cleared only when its last open encounter is: with two squads, the first
  // victory leaves it uncleared. Unknown ids are ignored.
  if (std::ranges::all_of(GetNodeEncounters(encounter->nodeId), &MapNodeEncounterRuntime::cleared))
    run_.known.clearedNodeIds.insert(encounter->nodeId);
}
