#pragma once
#include <set>
#include <string>

#include "characters/formation_layout.h"
#include "engine/core/text.h"
#include "map/encounters/map_encounter.h"
#include "map/loot/map_search_record.h"
#include "map/map_action_rule.h"
#include "map/map_graph.h"
#include "map/quests/map_quest_state.h"
#include "map/traps/map_beast_traps.h"

using NodeIdSet = std::set<std::string, std::less<>>;

// The party's exploration progress.
struct MapKnowledge {
  NodeIdSet visitedNodeIds, clearedNodeIds;
  NodeIdSet discoveredHiddenNodeIds;                   // Hidden and Boss nodes
  NodeIdSet revealedNodeIds, currentlyVisibleNodeIds;  // ever visible; visible now
  NodeIdSet traversedEdgeKeys, revealedEdgeKeys, currentlyVisibleEdgeKeys;
};

// Bonuses from events, which last until the run ends.
struct MapRunModifiers {
  int runtimeSearchRevealRadiusBonus = 0, runtimeSearchLuckTierOffsetBonus = 0;
  float runtimeMapMoveSpeedPercentBonus = 0, runtimeEscapeCooldownRefreshSpeedPercentBonus = 0;

  static float Factor(float percentBonus) { return std::max(1 + percentBonus, 0.1f); }
};

// The state of one expedition, shared by MapController's collaborators. Never saved.
struct MapRun {
  // The open map; Reset keeps these.
  std::string mapId;
  const MapDefinitionSO* definition = nullptr;
  const MapActionRuleSO* rule = nullptr;                      // may be null
  const MapBeastTrapTableSO* activeBeastTrapTable = nullptr;  // may be null
  double currentMapOpenedTime = 0;
  int currentEndlessFloor = 0;  // 0 on other maps
  std::vector<std::string> endlessNodeOrder;
  QuestDefinitionList activeQuestDefinitions;

  // Reset clears everything below.
  bool isBuilt = false;
  bool isMoving = false;
  bool isPaused = false;
  bool isResolvingResult = false;  // frozen after evacuation, defeat or time-out
  bool nodeInputBlocked = false;

  MapGraph graph;
  std::string currentNodeId;
  MapKnowledge known;

  std::map<std::string, EncounterList, std::less<>> encountersByNodeId;
  std::map<std::string, EncounterPtr, std::less<>> encounterById;
  int encounterSequence = 0;
  float enemyAmbushStayTimer = 0;  // seconds on this node since the last ambush roll

  std::map<std::string, SearchRecordPtr, std::less<>> searchLootByActionKey;
  std::map<std::string, MapSearchRoomType, std::less<>> searchRoomTypeByNodeId;

  std::map<std::string, MapNodeEventRuntime, std::less<>> eventByNodeId;
  MapRunModifiers modifiers;

  std::vector<MapQuestRuntime> activeQuestRuntimes;
  QuestPickupList mapQuestSessionPickups;
  int mapQuestSessionPickupSequence = 0;

  MapBeastTrapSession traps;
  std::vector<MapBeastTrapCapturedVehicle> claimedBeastTrapVehicles;

  float remainingTimeSeconds = 0;
  bool hasActiveTimeLimit = false, timeExpired = false;

  std::vector<std::string> explorationPartyCharacterIds;  // eight-character maps only
  BattleFormationLayout explorationPlayerFormation;

  std::string KeyPrefix() const { return IsBlank(mapId) ? "map" : mapId; }  // of encounter and loot ids

  void Reset() {
    *this = MapRun{.mapId = mapId,
                   .definition = definition,
                   .rule = rule,
                   .activeBeastTrapTable = activeBeastTrapTable,
                   .currentMapOpenedTime = currentMapOpenedTime,
                   .currentEndlessFloor = currentEndlessFloor,
                   .endlessNodeOrder = endlessNodeOrder,
                   .activeQuestDefinitions = activeQuestDefinitions};
  }
};
