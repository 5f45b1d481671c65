#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "map/map_action_rule.h"
#include "map/map_definition.h"
#include "map/quests/map_quest_definition.h"
#include "map/traps/beast_trap_table.h"

// A map that can be opened by id: a layout and an action rule.
struct MapProfile : Definition {
  std::string mapId = "park";
  std::string displayName;
  const MapDefinitionSO* mapDefinition = nullptr;
  const MapActionRuleSO* actionRule = nullptr;          // null: the fallback rule
  const MapBeastTrapTableSO* beastTrapTable = nullptr;  // null: the fallback table
  const MapQuestDefinitionSO* questDefinition = nullptr;
  QuestDefinitionList questDefinitions;  // further quests
  Color backgroundTint;

  FIELDS(mapId, displayName, mapDefinition, actionRule, beastTrapTable, questDefinition, questDefinitions,
         backgroundTint)
};

// A drop-rate line, shown when the rule has no drop table.
struct MapDropRateInfo {
  std::string itemType;
  float dropPercent = 0;

  FIELDS(itemType, dropPercent)
};

// Each difficulty is a separate map. Blank fields fall back to the destination's.
struct MapDifficultyInfo {
  std::string difficultyName;
  std::string mapId;
  std::string description;
  std::string recommendedLevel;
  std::vector<MapDropRateInfo> drops;
  int requiredGamePhase = 1;

  int RequiredGamePhase() const { return std::max(requiredGamePhase, 1); }

  FIELDS(difficultyName, mapId, description, recommendedLevel, drops, requiredGamePhase)
};

// A destination in the maps panel.
struct MapButtonEntry : Definition {
  std::string mapId = "park";
  std::string mapName = "公园";
  std::string description = "地图说明";  // {0} is the health lost at each battle's start: "5%"
  std::string recommendedLevel = "1-5";
  int requiredGamePhase = 1;
  std::vector<MapDropRateInfo> drops;
  std::vector<MapDifficultyInfo> difficulties;  // empty: the entry is the only difficulty
  int defaultDifficultyIndex = 0;
  Picture picture;
  Vec2 place;  // the button's upper left corner, in canvas units from the top left

  int RequiredGamePhase() const { return std::max(requiredGamePhase, 1); }

  FIELDS(mapId, mapName, description, recommendedLevel, requiredGamePhase, drops, difficulties,
         defaultDifficultyIndex, picture, place)
};
