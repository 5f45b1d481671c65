/*
 * Builds the visible map of a run and keeps it in step with what the player knows. BuildMapViews
 * creates a view per node, a line per edge and the clouds; RefreshAllVisuals then reads the run's
 * knowledge and passes states, marks and colours to them, with the same fade duration for all.
 * ClearRuntimeViews has to come before another build, since building adds to the lists without
 * emptying them. The background is handled apart from this and can be preloaded from a definition
 * before it is applied.
 */
#include "map/view/map_view.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/preload_picture.h"
#include "kit/kit.h"
#include "map/events/map_events.h"
#include "map/loot/map_search.h"
#include "map/quests/map_quests.h"
#include "map/view/map_order.h"

// The points are relative to the object, not the world, so a line moves along when the content is
// panned.
static Line& AddLine(SceneObject& object, Vec2 from, Vec2 to, float width, int order) {
  auto& line = object.Add<Line>(
      Line::Options{.startWidth = width, .endWidth = width, .worldSpace = false, .order = order});
  line.points = {from, to};
  return line;
}

void LineRuntime::Draw(Vec2 from, Vec2 to, float width, float edgeWidth) {
  line_ = AddLine(Object(), from, to, width, MapOrder::Ways);
  // The wider line has the lower order and shows as a rim on both sides of the way. If the edge is
  // no wider, edge_ stays unset and SetColor skips it.
  if (edgeWidth > width) edge_ = AddLine(Object(), from, to, edgeWidth, MapOrder::WayEdges);
}

void LineRuntime::SetColor(Color targetColor, float duration, bool instant) {
  color_.To(*this, targetColor, duration, instant, [this](Color color) {
    if (line_) line_->look.startColor = line_->look.endColor = color;
    // The rim keeps its own colour and takes just the opacity, so it fades together with the way.
    if (edge_) edge_->look.startColor = edge_->look.endColor = kit::colors::Outline.WithAlpha(color.a);
  });
}

// Needs run_.definition, which AddClouds reads unchecked. The new views show no knowledge yet;
// RefreshAllVisuals has to follow.
void MapView::BuildMapViews(std::function<void(const std::string& nodeId)> onNodeClicked) {
  for (const MapNodeData* node : run_.graph.Nodes()) {
    MapNodeView& view = nodeViewTemplate(*nodeRoot);
    view.Setup(*node, run_.graph.GetRuntimeNodeType(node->nodeId),
               MapSearch::GetRuntimeSearchRoomType(run_, node->nodeId), onNodeClicked);
    view.SetBeastTrapPoint(MapBeastTraps::TryResolveNodeBeastTrapHabitat(run_, *node));
    viewById_[node->nodeId] = view;
  }
  for (const MapGraph::Edge& edge : run_.graph.Edges()) BuildEdgeLine(edge);
  AddClouds();
}

void MapView::AddClouds() {
  const MapDefinitionSO& land = *run_.definition;
  clouds_ = nodeRoot->AddChild("Clouds").Add<MapClouds>();
  // The offset is the centre of the canvas, while the rectangle starts at its corner: an offset of
  // 0 and a canvas of 20 by 12 give a corner at (-10, -6).
  clouds_->Cover({land.backgroundOffset - land.backgroundCanvasSize / 2, land.backgroundCanvasSize},
                 cloudLayers);
}

MapClouds::Sight MapView::CollectSight() const {
  MapClouds::Sight sight;
  for (const MapNodeData* node : run_.graph.Nodes())
    (run_.known.revealedNodeIds.contains(node->nodeId) ? sight.explored : sight.unexplored)
        .push_back(node->position);
  for (const MapGraph::Edge& edge : run_.graph.Edges()) {
    if (!run_.known.traversedEdgeKeys.contains(edge.key)) continue;
    const Vec2 from = run_.graph.Find(edge.from)->position, to = run_.graph.Find(edge.to)->position;
    // Points along the way keep clouds off a long edge whose middle is far from both nodes. An
    // edge from 0 to 8 adds 2, 4 and 6; its ends count through the nodes once these are revealed.
    for (float share : {0.25f, 0.5f, 0.75f}) sight.explored.push_back(from + (to - from) * share);
  }
  return sight;
}

void MapView::BuildEdgeLine(const MapGraph::Edge& edge) {
  auto& line = lineRoot->AddChild("Line_" + edge.from + "_" + edge.to).Add<LineRuntime>();
  line.Draw(run_.graph.Find(edge.from)->position, run_.graph.Find(edge.to)->position, lineWidth,
            lineEdgeWidth);
  edgeLines_.push_back({edge.key, line});
}

// The objects are destroyed before the lists are cleared, because the lists hold the references
// through which they are reached.
void MapView::ClearRuntimeViews() {
  for (const auto& [id, view] : viewById_)
    if (view) view->Object().Destroy();
  for (const EdgeLine& edgeLine : edgeLines_)
    if (edgeLine.line) edgeLine.line->Object().Destroy();
  if (clouds_) clouds_->Object().Destroy();
  viewById_.clear();
  edgeLines_.clear();
}

void MapView::RefreshAllVisuals(bool instant) {
  const MapKnowledge& known = run_.known;
  for (const auto& [id, view] : viewById_) {
    if (!view) continue;
    // The marks go first: SetVisualState picks the tint with the boss mark already in place.
    view->SetQuestBossNode(isBossNode_(id));
    view->SetHasPendingEvent(MapEvents::FindPending(run_, id) != nullptr);
    view->SetHasPendingQuest(MapQuests::HasPendingQuest(run_, id));
    view->SetVisualState(fog_.CalculateNodeVisualState(id), known.revealedNodeIds.contains(id),
                         fogRevealDuration, instant);
  }
  for (const EdgeLine& edgeLine : edgeLines_) {
    if (!edgeLine.line) continue;
    // Revealing is tested first, so a traversed edge that isn't revealed still gets the fog
    // colour.
    const Color& color = !known.revealedEdgeKeys.contains(edgeLine.key)   ? lineUnrevealedFogColor
                         : known.traversedEdgeKeys.contains(edgeLine.key) ? lineVisitedColor
                                                                          : lineLockedColor;
    edgeLine.line->SetColor(color, fogRevealDuration, instant);
  }
  if (clouds_) clouds_->Refresh(CollectSight(), fogRevealDuration, instant);
}

// Null both for an unknown id and for an entry whose view is gone, so callers need one check.
MapNodeView* MapView::Find(std::string_view nodeId) const {
  const auto found = viewById_.find(nodeId);
  return found == viewById_.end() ? nullptr : found->second.Get();
}

bool MapView::TryGetNodeWorldPosition(std::string_view nodeId, Vec2& worldPosition) const {
  const MapNodeView* view = Find(nodeId);
  // Without a view the output is reset to zero, so a caller that ignores the result doesn't keep
  // an older position.
  worldPosition = view ? view->Object().WorldPosition() : Vec2{};
  return view;
}

// The reference picture goes in front of the overlays. Empty pictures are dropped here, so
// preloading, the loading check and drawing work on the same list.
static std::vector<Picture> BackgroundLayersOf(const MapDefinitionSO& definition) {
  std::vector<Picture> layers = definition.backgroundOverlaySprites;
  layers.insert(layers.begin(), definition.backgroundReferenceSprite);
  std::erase_if(layers, [](const Picture& layer) { return !layer; });
  return layers;
}

void MapView::PreloadBackground(const MapDefinitionSO& definition) {
  for (const Picture& layer : BackgroundLayersOf(definition))
    PreloadPicture(layer, std::abs(definition.backgroundCanvasSize.x) * 100);
}

// False when the definition has no pictures at all, so waiting on it ends at once.
bool MapView::IsBackgroundLoading(const MapDefinitionSO& definition) {
  return std::ranges::any_of(BackgroundLayersOf(definition), IsPictureLoading);
}

void MapView::ApplyMapBackground(Color tint) {
  if (!backgroundRoot) return;
  // Old sheets go first, so a repeated call, for instance with another tint, replaces the
  // background instead of stacking a second one. Without a definition the background stays empty.
  backgroundRoot->DestroyChildren();
  if (!run_.definition) return;
  const MapDefinitionSO& definition = *run_.definition;
  // A negative canvas size counts by its magnitude. If either axis is zero, the sprite gets no
  // size on both axes: 20 by 0 is treated like 0 by 0.
  const Vec2 canvas{std::abs(definition.backgroundCanvasSize.x), std::abs(definition.backgroundCanvasSize.y)};
  backgroundRoot->SetLocalPosition(definition.backgroundOffset);

  for (const Picture& layer : BackgroundLayersOf(definition))
    backgroundRoot->AddChild("Sheet").Add<Sprite>(
        {.picture = layer,
         .tint = tint,
         .order = MapOrder::Land,
         .size = canvas.x > 0 && canvas.y > 0 ? canvas : Vec2{}});  // zero: the picture's own size
}
