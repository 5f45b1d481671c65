#pragma once
#include "engine/core/object.h"
#include "engine/core/scene.h"

class Painter;

// The root of a part of the interface. An overlay covers the screen: 1080 units wide, as high as the screen's
// shape gives. One in the world is as large as its rectangle and is seen through the camera.
class Canvas : public Component {
 public:
  struct Options {
    int order = 0;       // overlays: higher is nearer
    bool world = false;  // then `order` is that of a sprite
    float referenceWidth = 1080;
  };
  Canvas() = default;
  explicit Canvas(Options options) : options(options) {}
  Options options;

  float ScaleFactor() const;                     // pixels a unit; of an overlay
  static Canvas* Of(const SceneObject& object);  // the nearest ancestor
  // Follows the screen's size. The interface's step calls it each frame.
  void Fit();

  void Paint(Painter& painter) const;

 private:
  void OnCreate() override { Fit(); }
};

SceneObject& AddOverlayCanvas(SceneObject& parent, std::string name, int order);

// Alpha and touch for everything below; groups multiply.
class CanvasGroup : public Component {
 public:
  struct Options {
    float alpha = 1;
    bool interactable = true;  // false: buttons below look and act disabled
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

// Hooks the interface into a scene: pointer and keys, layout. Once a scene.
void InstallInterface(Scene& scene);
void PaintInterface(Scene& scene, Painter& painter);
