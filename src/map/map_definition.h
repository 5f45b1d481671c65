#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/data/definitions.h"
#include "map/map_types.h"

// One button of a node's actions.
struct MapNodeActionConfig {
  static constexpr const char* EncounterLootPrefix = "encounterLoot:";
  static constexpr const char* EncounterLootText = "Search Loot";

  MapNodeActionType actionType = MapNodeActionType::Search;
  std::string buttonText = "行动";
  // KnownEnemy: an encounter's id. Search: empty, the prefix and such an id, or any text.
  std::string payload;
  bool enabledByDefault = true;
  bool openedOnce = false;  // shows the "searched" picture

  static MapNodeActionConfig Create(MapNodeActionType type, std::string text, std::string payload,
                                    bool enabled = true, bool opened = false) {
    return {type, std::move(text), std::move(payload), enabled, opened};
  }
  static MapNodeActionConfig EncounterLoot(const std::string& encounterId) {
    return Create(MapNodeActionType::Search, EncounterLootText, EncounterLootPrefix + encounterId);
  }

  FIELDS(actionType, buttonText, payload, enabledByDefault, openedOnce)
};
using MapNodeActionList = std::vector<MapNodeActionConfig>;

struct MapNodeData {
  std::string nodeId = "node_0";
  Vec2 position;
  MapNodeType nodeType = MapNodeType::Normal;
  bool startDiscovered = true;           // applies to hidden nodes only
  bool forceEnemyAmbushOnEnter = false;  // on every arrival, while a non-boss squad is there
  MapNodeActionList actions;             // listed after the generated actions

  MapNodeData() = default;
  // Trims the id; a blank one becomes the default.
  MapNodeData(std::string_view nodeId, Vec2 position, MapNodeType type = MapNodeType::Normal,
              bool startDiscovered = true, bool forceEnemyAmbushOnEnter = false,
              MapNodeActionList actions = {});

  FIELDS(nodeId, position, nodeType, startDiscovered, forceEnemyAmbushOnEnter, actions)
};

struct MapEdgeData {
  std::string fromNodeId = "node_0", toNodeId = "node_1";
  bool bidirectional = true;  // drawn the same either way

  MapEdgeData() = default;
  MapEdgeData(std::string_view fromNodeId, std::string_view toNodeId, bool bidirectional = true);

  FIELDS(fromNodeId, toNodeId, bidirectional)
};

// A map's layout: nodes, edges, background and time limit. Several profiles may share one.
struct MapDefinitionSO : Definition {
  std::string startNodeId = "node_0";            // used when no candidate is a node of the map
  std::vector<std::string> startNodeCandidates;  // each run picks one at random
  std::vector<std::string> evacNodeCandidates;   // likewise; empty: all Evac nodes
  int timeLimitSeconds = 0;                      // 0 or less: no limit
  bool enableEightCharacterParty = false;        // four reserve characters join the party
  Picture backgroundReferenceSprite;
  std::vector<Picture> backgroundOverlaySprites;  // drawn over the background, same size
  Vec2 backgroundCanvasSize{20, 12};
  Vec2 backgroundOffset;
  std::vector<MapNodeData> nodes;
  std::vector<MapEdgeData> edges;  // their order sets each node's neighbour order

  // Creates a definition at run time, without a time limit or evacuation candidates.
  static std::unique_ptr<MapDefinitionSO> CreateRuntime(std::string_view startNodeId,
                                                        std::vector<MapNodeData> nodes,
                                                        std::vector<MapEdgeData> edges, Picture background,
                                                        Vec2 backgroundCanvasSize = {20, 12},
                                                        Vec2 backgroundOffset = {});

  // Reports node ids that differ only in case, and edges to unknown nodes.
  void OnLoaded(const std::function<void(std::string complaint)>& complain) override;

  FIELDS(startNodeId, startNodeCandidates, evacNodeCandidates, timeLimitSeconds, enableEightCharacterParty,
         backgroundReferenceSprite, backgroundOverlaySprites, backgroundCanvasSize, backgroundOffset, nodes,
         edges)
};
