#pragma once
#include <vector>

#include "engine/core/object.h"
#include "engine/core/scene.h"
#include "engine/draw/renderable.h"

class CanvasGroup;
class Graphic;
class Painter;
class RectMask;
class RectTransform;

// The root of a part of the interface. An overlay covers the screen: 1080 units wide, as high as the screen's
// shape gives. One in the world is as large as its rectangle and is seen through the camera, among the
// sprites. A canvas inside another keeps its rectangle, but is drawn and hit by its own order, unmasked by
// what is around it.
class Canvas : public Renderable {
 public:
  struct Options {
    int order = 0;       // overlays: higher is on top
    bool world = false;  // then `order` is that of a sprite
    float referenceWidth = 1080;
  };
  Canvas() : Canvas(Options{}) {}
  explicit Canvas(Options options) : options_(options) {
    order_ = options.order;
    visible_ = options.world;  // overlays are not part of the world pass
  }

  bool InWorld() const { return options_.world; }
  float ScaleFactor() const;                     // pixels a unit; of an overlay
  static Canvas* Of(const SceneObject& object);  // the nearest ancestor
  // Follows the screen's size. The interface's step calls it each frame.
  void Fit();

  // The elements in drawing order, parents first. Cached until the tree changes.
  struct Element {
    SceneObject* object;
    RectTransform* rect;  // these may be missing
    Graphic* graphic;
    CanvasGroup* group;
    RectMask* mask;
    int end;  // index after the last element below it
  };
  const std::vector<Element>& Elements() const;
  // The elements that catch hits at a point of the screen, the topmost first.
  std::vector<SceneObject*> HitsAt(Vec2 screen) const;

  Rect WorldBounds() const override;
  void Paint(Painter& painter) const override;
  std::unique_ptr<Component> Copy() const override;

 private:
  void OnCreate() override { Fit(); }
  void OnEnable() override;
  void List(SceneObject& object) const;
  Options options_;
  Vec2Int fittedTo_;
  mutable std::vector<Element> elements_;
  mutable uint32_t listedVersion_ = 0;
};

SceneObject& AddOverlayCanvas(SceneObject& parent, std::string name, int order);
// The working overlays, the topmost last.
std::vector<Canvas*> OverlayCanvases();

// Alpha and touch for everything below; groups multiply.
class CanvasGroup : public Component {
 public:
  struct Options {
    float alpha = 1;
    bool interactable = true;  // false: nothing below can be pressed; it looks the same
    bool blocksHits = true;    // false: the pointer falls through
  };
  CanvasGroup() = default;
  explicit CanvasGroup(Options options) : options(options) {}
  Options options;

  std::unique_ptr<Component> Copy() const override { return std::make_unique<CanvasGroup>(options); }
};
bool InteractableInTree(const SceneObject& object);

// Cuts its children off at its rectangle; hits outside of it don't reach them.
class RectMask : public Component {
 public:
  std::unique_ptr<Component> Copy() const override { return std::make_unique<RectMask>(); }
};

// Adds the interface's steps (pointer, keys, layout) to a scene. Call once per scene.
void InstallInterface(Scene& scene);
void PaintInterface(Scene& scene, Painter& painter);
