#pragma once
#include <map>
#include <vector>

#include "engine/draw/line.h"
#include "map/map_fog.h"
#include "map/view/map_clouds.h"
#include "map/view/map_node_view.h"

// The line of one edge, with a dark outline. Both fade to a new colour together.
class LineRuntime : public Component {
 public:
  void Draw(Vec2 from, Vec2 to, float width, float edgeWidth);
  void SetColor(Color targetColor, float duration, bool instant);

 private:
  Ref<Line> line_, edge_;
  ColorFade color_;
};

// Shows the map: background, fog, nodes and edges, coloured by their exploration state.
class MapView {
 public:
  using NodeTest = std::function<bool(std::string_view nodeId)>;
  MapView(const MapRun& run, const MapFog& fog, NodeTest isBossNode)
      : run_(run), fog_(fog), isBossNode_(std::move(isBossNode)) {}

  // Filled by the scene.
  std::function<MapNodeView&(SceneObject& parent)> nodeViewTemplate;  // required to build a map
  Ref<SceneObject> nodeRoot, lineRoot, backgroundRoot;
  std::vector<Picture> cloudLayers;  // bottom first
  float fogRevealDuration = 0.25f;
  float lineWidth = 0.16f, lineEdgeWidth = 0;  // lineEdgeWidth: total outline width; 0: none
  Color lineLockedColor{0.35f, 0.35f, 0.35f, 1}, lineVisitedColor{0.4f, 0.9f, 1, 1};
  Color lineUnrevealedFogColor{0, 0, 0, 0};

  void BuildMapViews(std::function<void(const std::string& nodeId)> onNodeClicked);
  void ClearRuntimeViews();
  void RefreshAllVisuals(bool instant = false);

  MapNodeView* Find(std::string_view nodeId) const;
  bool TryGetNodeWorldPosition(std::string_view nodeId, Vec2& worldPosition) const;

  void ApplyMapBackground(Color tint);
  static void PreloadBackground(const MapDefinitionSO& definition);
  static bool IsBackgroundLoading(const MapDefinitionSO& definition);

 private:
  void BuildEdgeLine(const MapGraph::Edge& edge);
  void AddClouds();
  MapClouds::Sight CollectSight() const;

  const MapRun& run_;
  const MapFog& fog_;
  NodeTest isBossNode_;
  std::map<std::string, Ref<MapNodeView>, std::less<>> viewById_;
  struct EdgeLine {
    std::string key;
    Ref<LineRuntime> line;
  };
  std::vector<EdgeLine> edgeLines_;
  Ref<MapClouds> clouds_;
};
