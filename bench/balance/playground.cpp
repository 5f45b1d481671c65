/*
 * Builds the game's managers and a battle scene without the rest of the game, so that maps and
 * fights can be simulated in bulk. A Visit prepares the state of one run, MapSquads and
 * MapsInOrder read the definitions, and Play fights an encounter by stepping the scene until the
 * battle ends. The managers are shared by all fights, so the party carries its condition from one
 * to the next.
 */
#include "balance/playground.h"

#include <algorithm>

#include "basics/resources.h"
#include "battle/battle_scene.h"
#include "characters/characters_scene.h"
#include "characters/enemy_database.h"
#include "characters/player_manager.h"
#include "economy/economy_scene.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "inventory/inventory_scene.h"
#include "map/map_party.h"
#include "map/map_scene.h"
#include "shell/modes/encounter_battles.h"
#include "skills/skills_scene.h"

// Maps.

Visit::Visit(const MapProfile& map) : map(map) {
  // The order counts: the graph needs the definition, and the start node can be read only from a
  // built graph. The run is marked as built last, when everything is in place.
  FillMapSettings(settings);
  run.mapId = map.mapId;
  run.definition = map.mapDefinition;
  run.rule = map.actionRule;
  run.currentMapOpenedTime = Clock::Now();
  CaptureExplorationParty(run);
  run.graph.BuildDataGraph(*run.definition);
  run.graph.SelectRuntimeSpecialNodes(*run.definition);
  encounters.BuildNodeEncounters();
  search.AssignRuntimeSearchRooms();
  run.currentNodeId = run.graph.StartNodeId();
  fog.DiscoverStartNodes();
  run.isBuilt = true;
}

MapSquads::MapSquads(const MapActionRuleSO& rule) {
  // Each squad is listed as often as its quota says, so quotas of 2 and 1 give A, A, B and an even
  // pick keeps the proportions. The counts must not be negative.
  for (const MapEnemySquadQuota& quota : rule.squadQuotas)
    regular.insert(regular.end(), size_t(quota.Count()), quota.squadId);
  const auto isFromHere = [&](const std::string& id) {
    return std::ranges::find(rule.enemyPool, id, &CharacterStatTemplateSO::characterID) !=
           rule.enemyPool.end();
  };
  for (const EnemySquadComposition* squad : EnemyDatabase::Require().squadCompositions)
    for (const EnemySquadRankRule& members : squad->rules)
      if (members.rank == EnemyRank::Boss && std::ranges::all_of(members.characterIds, isFromHere))
        bosses.push_back(squad->compositionId);
}

std::vector<const MapProfile*> MapsInOrder() {
  std::vector<const MapProfile*> maps;
  for (const MapButtonEntry* destination : Definitions::All<MapButtonEntry>())
    for (const MapDifficultyInfo& difficulty : destination->difficulties)
      for (const MapProfile* map : Definitions::All<MapProfile>())
        if (map->mapId == difficulty.mapId && map->actionRule) maps.push_back(map);
  // A stable sort keeps maps of equal level in the order of their destinations.
  std::ranges::stable_sort(maps, {}, [](const MapProfile* map) { return map->actionRule->MinEnemyLevel(); });
  return maps;
}

EncounterPtr MakeEncounter(Visit& visit, const std::string& squadId) {
  // The squad is placed where the party stands, so the visit must have its current node set.
  return visit.encounters.TryCreateEncounterFromComposition(visit.run.currentNodeId, squadId, {});
}

// Fights.

static BattleManager& BuildManagers(SceneObject& managers) {
  managers.AddChild("ResourceService")
      .Add<ResourceService>(Definitions::Find<ResourceConfigSO>("ResourceConfig"));
  BuildCharacterManagers(managers);
  BuildInventoryManager(managers);
  BuildEconomyManagers(managers);
  BuildSkillServices(managers);
  return BuildBattleManager(managers);
}

// The battle manager is created inside the initializer list, so managers must be declared before
// battle in the class.
Playground::Playground(uint64_t seed) : battle(BuildManagers(managers)) {
  // Seeded once the managers exist, so random numbers used in building them don't affect the
  // fights.
  Random::Seed(seed);
  battle.settings.verboseLog = false;
  BuildBattleScene(scene.Root().AddChild("BattleRoot"), battle);
  scene.Step();  // the managers start with an empty camp
}

Playground::Fight Playground::Play(const MapNodeEncounterRuntime& encounter, const MapProfile& map) {
  const Log::Capture quiet;
  PlayerManager& players = PlayerManager::Require();
  CharacterList party = players.GetActivePartyCharacters();
  if (map.mapDefinition->enableEightCharacterParty) {
    // On maps for eight, the reserve joins behind the active party.
    std::ranges::copy(players.GetReserveCharacters(), std::back_inserter(party));
    battle.SetPendingMapParty(party, 8);
  }
  const double start = Clock::Now();
  Fight fight;
  // Subscribed before the start, so that even a battle that ends at once is noticed. The callback
  // writes to a local variable, so the subscription must not outlive this call.
  const Subscription ended = battle.OnBattleEnded.Subscribe(
      [&](BattleOutcome outcome) { fight.won = outcome == BattleOutcome::PlayerWin; });
  // The rule and the enemies have to be set before the battle starts.
  battle.SetActiveMapActionRule(StartDamageOf(map.actionRule));
  battle.SetEnemyCharacterList(BuildEncounterEnemies(encounter, map.actionRule));
  battle.StartBattle();
  while (battle.IsBattleRunning()) scene.Step();
  // Measured on the game's clock, so the duration doesn't depend on how fast the simulation runs.
  fight.seconds = float(Clock::Now() - start);
  return fight;
}
