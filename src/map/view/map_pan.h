#pragma once
#include "engine/draw/camera.h"
#include "map/map_run.h"
#include "map/map_settings.h"

// Moves the land under the camera, which stays: by dragging, and to where the party is.
class MapPan {
 public:
  MapPan(const MapRun& run, const MapSettings& settings) : run_(run), settings_(settings) {}

  // Filled by the scene.
  Ref<SceneObject> mapContentRoot;  // carries everything that belongs to the land, the party too
  Ref<Camera> mapCamera;            // none: the main one
  bool allowMapDrag = true;
  float mapDragThresholdPixels = 12;
  float mapBoundsPadding = 2;
  Vec2 mapEdgeOutsideViewport{2.5f, 2.5f};
  float testHigh = 0;  // how much of the view's height the land must cover

  void RebuildMapLocalBounds();
  void FocusMapOnWorldPosition(Vec2 worldPosition);
  void HandleMapDragInput();                               // once a frame
  void CancelDrag() { isPressed_ = isDragging_ = false; }  // until the next press
  bool HasJustDragged() const;                             // the release was no tap

  // Where the content may be. A land smaller than the view lies in its middle.
  struct View {
    Vec2 camera, halfSize;  // its height already counts as much as it should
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
  bool isPressed_ = false, isDragging_ = false;  // pressed: on the land, and not on something before it
  Vec2 pressedAt_, lastWorldPoint_;
  double suppressNodeClickUntil_ = 0;  // real time
};
