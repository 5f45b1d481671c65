#pragma once
#include "engine/draw/camera.h"
#include "map/map_run.h"
#include "map/map_settings.h"

// Pans the map content under a fixed camera, by dragging or to focus on a position.
class MapPan {
 public:
  MapPan(const MapRun& run, const MapSettings& settings) : run_(run), settings_(settings) {}

  // Filled by the scene.
  Ref<SceneObject> mapContentRoot;  // parent of all map objects, including the party token
  Ref<Camera> mapCamera;            // unset: the main camera
  bool allowMapDrag = true;
  float mapDragThresholdPixels = 12;  // on a screen 1080 wide
  float mapBoundsPadding = 2;
  Vec2 mapEdgeOutsideViewport{2.5f, 2.5f};
  float testHigh = 0;  // the fraction of the view's height that the map must cover

  void RebuildMapLocalBounds();
  void FocusMapOnWorldPosition(Vec2 worldPosition);
  void KeepInView(Vec2 worldPosition);                     // once a frame, for a moving or new object
  void HandleMapDragInput();                               // once a frame
  void CancelDrag() { isPressed_ = isDragging_ = false; }  // no drag until the next press
  bool HasJustDragged() const;                             // the release must not count as a tap

  // Keeps the map covering the view; centres it on an axis where it is too small.
  struct View {
    Vec2 camera, halfSize;  // halfSize.y is already scaled by testHigh
    Vec2 margin;
  };
  static Vec2 ClampContentPosition(const View& view, const Rect& mapBounds, Vec2 desired);

 private:
  const Camera* ResolveMapCamera() const;
  bool MayDrag() const;
  void MoveContentTo(const Camera& camera, Vec2 desired);
  void LogDrag(const char* phase, const Camera& camera) const;  // only with verboseLog
  std::string BuildDragDebugInfo(const Camera& camera) const;

  const MapRun& run_;
  const MapSettings& settings_;
  Rect bounds_;
  bool hasBounds_ = false;
  bool isPressed_ = false, isDragging_ = false;  // isPressed_: on the map, not on the interface
  Vec2 pressedAt_, lastWorldPoint_;
  double suppressNodeClickUntil_ = 0;  // real time
};
