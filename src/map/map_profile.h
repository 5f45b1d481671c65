#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "map/map_action_rule.h"
#include "map/map_definition.h"

// A map that can be entered by its id: a land, and what a run fills it with.
struct MapProfile : Definition {
  std::string mapId = "park";
  std::string displayName;
  const MapDefinitionSO* mapDefinition = nullptr;
  const MapActionRuleSO* actionRule = nullptr;  // none: the fallback
  Color backgroundTint;

  FIELDS(mapId, displayName, mapDefinition, actionRule, backgroundTint)
};

// A line about finds, shown where the rule has no drop table.
struct MapDropRateInfo {
  std::string itemType;
  float dropPercent = 0;

  FIELDS(itemType, dropPercent)
};

// Each difficulty is a map of its own. Blank fields take the destination's.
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

// A destination on the map of the land.
struct MapButtonEntry : Definition {
  std::string mapId = "park";
  std::string mapName = "公园";
  std::string description = "地图说明";
  std::string recommendedLevel = "1-5";
  int requiredGamePhase = 1;
  std::vector<MapDropRateInfo> drops;
  std::vector<MapDifficultyInfo> difficulties;  // none: the entry itself is the only one
  int defaultDifficultyIndex = 0;
  Picture picture;
  Vec2 place;  // of its field's upper left corner, as the drawing measures

  int RequiredGamePhase() const { return std::max(requiredGamePhase, 1); }

  FIELDS(mapId, mapName, description, recommendedLevel, requiredGamePhase, drops, difficulties,
         defaultDifficultyIndex, picture, place)
};
