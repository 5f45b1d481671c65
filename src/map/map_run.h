#pragma once
#include <set>
#include <string>

#include "characters/formation_layout.h"
#include "map/encounters/map_encounter.h"
#include "map/loot/map_search_record.h"
#include "map/map_action_rule.h"
#include "map/map_graph.h"

using NodeIdSet = std::set<std::string, std::less<>>;

// What the party has seen and done.
struct MapKnowledge {
  NodeIdSet visitedNodeIds, clearedNodeIds;
  NodeIdSet discoveredHiddenNodeIds;                   // hidden ones and bosses
  NodeIdSet revealedNodeIds, currentlyVisibleNodeIds;  // ever in sight, and now
  NodeIdSet traversedEdgeKeys, revealedEdgeKeys, currentlyVisibleEdgeKeys;
};

// One expedition: everything that its rooms share. Lives only in memory; a new build begins with a new one.
struct MapRun {
  // What is open.
  std::string mapId;
  const MapDefinitionSO* definition = nullptr;
  const MapActionRuleSO* rule = nullptr;  // may be missing
  double currentMapOpenedTime = 0;

  // The rest begins anew with each build.
  bool isBuilt = false;
  bool isMoving = false;
  bool isPaused = false;
  bool isResolvingResult = false;  // frozen until the next build: out, beaten or too late
  bool nodeInputBlocked = false;

  MapGraph graph;
  std::string currentNodeId;
  MapKnowledge known;

  std::map<std::string, EncounterList, std::less<>> encountersByNodeId;
  std::map<std::string, EncounterPtr, std::less<>> encounterById;
  int encounterSequence = 0;
  float enemyAmbushStayTimer = 0;  // since somebody might have attacked the last time

  std::map<std::string, SearchRecordPtr, std::less<>> searchLootByActionKey;
  std::map<std::string, MapSearchRoomType, std::less<>> searchRoomTypeByNodeId;

  float remainingTimeSeconds = 0;
  bool hasActiveTimeLimit = false, timeExpired = false;

  std::vector<std::string> explorationPartyCharacterIds;  // only where eight explore
  BattleFormationLayout explorationPlayerFormation;

  void Reset() {
    *this = MapRun{
        .mapId = mapId, .definition = definition, .rule = rule, .currentMapOpenedTime = currentMapOpenedTime};
  }
};
