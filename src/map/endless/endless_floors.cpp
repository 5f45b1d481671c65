/*
 * Turns a floor number into a playable map and its enemies. TrySelectFloor must come first: it
 * checks the enemy pool, creates the one-node definition and points the run at it.
 * BuildEndlessNodeEncounters then rolls a squad for each node in the run's order and adds it
 * through MapEncounters. This class owns the definition while the run holds a plain pointer to it,
 * so the two are always reset together.
 */
#include "map/endless/endless_floors.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/text.h"

static bool IsBossTemplate(const CharacterStatTemplateSO* enemy) {
  return enemy->enemyRank == EnemyRank::Boss;
}

bool EndlessFloors::TrySelectFloor(int floor, const MapActionRuleSO* fallbackRule) {
  if (!settings_.enabled) return false;
  const MapActionRuleSO* rule = settings_.actionRule ? settings_.actionRule : fallbackRule;
  // Asks for the unfiltered pool, which is enough for both kinds of floor: the boss filter for
  // normal nodes never empties a pool that had enemies.
  if (BuildEndlessEnemyPool(false, rule).empty()) {
    Log::Warning("MapController", "Endless mode cannot start because its enemy pool is empty.");
    return false;
  }
  std::unique_ptr<MapDefinitionSO> definition = BuildEndlessRuntimeMapDefinition(floor);
  // Has to come before the assignments below, since it wipes the whole run when an earlier floor
  // is still held.
  ReleaseRuntimeEndlessMapDefinition();
  run_.mapId = settings_.EndlessMapId();
  run_.definition = definition.get();
  run_.rule = rule;
  run_.currentEndlessFloor = floor;
  run_.endlessNodeOrder = {definition->startNodeId};
  // Moved last, because the lines above still read it. Moving the pointer doesn't move the map, so
  // run_.definition stays valid.
  runtimeEndlessMapDefinition_ = std::move(definition);
  return true;
}

void EndlessFloors::ReleaseRuntimeEndlessMapDefinition() {
  // Without a generated floor the run is left alone, so a run on an ordinary map survives this
  // call.
  if (!runtimeEndlessMapDefinition_) return;
  run_ = {};
  runtimeEndlessMapDefinition_.reset();
}

std::unique_ptr<MapDefinitionSO> EndlessFloors::BuildEndlessRuntimeMapDefinition(int floor) const {
  // Floor 7 becomes endless_floor_000007, so each floor has a node id of its own.
  const std::string nodeId = fmt::format("endless_floor_{:06}", floor);
  const MapNodeType type = settings_.IsEndlessBossFloor(floor) ? MapNodeType::Boss : MapNodeType::Normal;
  const Vec2 size{std::max(settings_.backgroundCanvasSize.x, 20.0f),
                  std::max(settings_.backgroundCanvasSize.y, 8.0f)};
  return MapDefinitionSO::CreateRuntime(nodeId, {MapNodeData(nodeId, {}, type)}, {},
                                        settings_.backgroundSprite, size, settings_.backgroundOffset);
}

void EndlessFloors::BuildEndlessNodeEncounters() {
  const bool isBossFloor = settings_.IsEndlessBossFloor(run_.currentEndlessFloor);
  std::string label = isBossFloor ? settings_.bossButtonText : settings_.enemyButtonText;
  if (IsBlank(label)) label = isBossFloor ? "挑战BOSS" : "挑战敌人";
  // The index feeds the enemy level and is stored in the encounter. With the single node that
  // TrySelectFloor sets, it is 0.
  for (int index = 0; index < int(run_.endlessNodeOrder.size()); ++index) {
    const std::string& nodeId = run_.endlessNodeOrder[size_t(index)];
    EncounterSquads::EnemyList enemies;
    for (const CharacterStatTemplateSO* enemy : RollEndlessEnemySquad(isBossFloor))
      enemies.push_back(CreateEnemy(*enemy, index));
    if (enemies.empty()) {
      Log::Warning("MapController", "Endless encounter has no valid enemies. nodeId={}", nodeId);
      continue;
    }
    EncounterPtr encounter =
        encounters_.CreateNodeEncounter(nodeId, "endless_random", label, std::move(enemies));
    encounter->isEndlessEncounter = true;
    encounter->endlessFloor = run_.currentEndlessFloor;
    encounter->endlessNodeIndex = index;
    encounters_.Add(std::move(encounter));
  }
}

MapEncounterEnemyRuntime EndlessFloors::CreateEnemy(const CharacterStatTemplateSO& source,
                                                    int nodeIndex) const {
  const int floor = run_.currentEndlessFloor;
  MapEncounterEnemyRuntime enemy{.characterId = source.characterID,
                                 .characterName = source.characterName,
                                 .rank = source.enemyRank,
                                 .level = settings_.GetEndlessEnemyLevel(floor, source.enemyRank, nodeIndex)};
  if (settings_.EnemiesRideOn(floor))
    encounters_.squads.AssignEnemyVehicleFromEndlessSettings(enemy,
                                                             settings_.GetEndlessEnemyVehicleLevel(floor));
  return enemy;
}

EndlessFloors::TemplateList EndlessFloors::BuildEndlessEnemyPool(bool normalNode,
                                                                 const MapActionRuleSO* rule) const {
  TemplateList pool;
  const auto addOnce = [&pool](const TemplateList& source) {
    // Compares pointers, so a template listed twice enters once and gets no better odds. Nulls are
    // dropped, and a pool of nothing but nulls counts as empty for the fallback.
    for (const CharacterStatTemplateSO* enemy : source)
      if (enemy && std::ranges::count(pool, enemy) == 0) pool.push_back(enemy);
  };
  addOnce(settings_.enemyPool);
  if (pool.empty() && settings_.useActionRuleEnemyPoolAsFallback && rule) addOnce(rule->enemyPool);
  // A pool made up only of bosses is kept whole, as filtering it would leave a normal floor
  // without enemies.
  if (normalNode && !settings_.allowBossEnemiesInNormalNodes && !std::ranges::all_of(pool, IsBossTemplate))
    std::erase_if(pool, IsBossTemplate);
  return pool;
}

EndlessFloors::TemplateList EndlessFloors::RollEndlessEnemySquad(bool isBossFloor) const {
  TemplateList pool = BuildEndlessEnemyPool(!isBossFloor, run_.rule), squad;
  const int fewest = std::max(settings_.minEnemyCount, 1);
  // One is added so that maxEnemyCount itself can be rolled. A maximum below the minimum is raised
  // to it.
  int size = Random::Range(fewest, std::max(settings_.maxEnemyCount, fewest) + 1);
  if (isBossFloor) size += std::max(settings_.lastNodeExtraEnemyCount, 0);
  // Bosses are drawn first and leave the pool, so the other places go to lesser ranks. If the pool
  // holds only bosses, those places stay empty. Without the switch, bosses are drawn like any
  // other enemy.
  if (isBossFloor && settings_.forceBossEnemyOnLastNode) {
    TemplateList bosses;
    std::ranges::copy_if(pool, std::back_inserter(bosses), IsBossTemplate);
    std::erase_if(pool, IsBossTemplate);
    DrawInto(squad, std::min(settings_.GetEndlessBossCount(run_.currentEndlessFloor), int(bosses.size())),
             bosses);
  }
  // The size is a total that includes the bosses already drawn: with size 4 and one boss, three
  // more are added.
  DrawInto(squad, size, pool);
  return squad;
}

// Stops short of `size` when the candidates run out.
void EndlessFloors::DrawInto(TemplateList& squad, int size, TemplateList candidates) const {
  while (int(squad.size()) < size && !candidates.empty()) {
    squad.push_back(Random::Pick(candidates));
    if (!settings_.allowDuplicateEnemies) std::erase(candidates, squad.back());
  }
}

bool EndlessFloors::AreAllEndlessNodesCleared() const {
  // Without this test an empty order would count as cleared, since all_of is true for an empty
  // range.
  return !run_.endlessNodeOrder.empty() &&
         std::ranges::all_of(run_.endlessNodeOrder, [this](const std::string& id) {
           return run_.known.clearedNodeIds.contains(id);
         });
}

EncounterPtr EndlessFloors::TryGetCurrentEndlessEncounter() const {
  for (const std::string& nodeId : run_.endlessNodeOrder)
    for (const EncounterPtr& encounter : encounters_.GetNodeEncounters(nodeId))
      if (encounter->isEndlessEncounter && !encounter->cleared) return encounter;
  return nullptr;
}
