#pragma once
#include <vector>

#include "engine/core/object.h"
#include "engine/core/scene.h"

class CanvasGroup;
class Graphic;
class Painter;
class RectMask;
class RectTransform;

// The root of a part of the interface. It covers the screen: 1080 units wide, as high as the screen's shape
// gives. A canvas inside another keeps its rectangle, but is drawn and hit by its own order, unmasked by what
// is around it.
class Canvas : public Component {
 public:
  struct Options {
    int order = 0;  // higher is on top
    float referenceWidth = 1080;
  };
  Canvas() = default;
  explicit Canvas(Options options) : options_(options) {}

  int Order() const { return options_.order; }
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

  void Paint(Painter& painter) const;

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
// The working ones, the topmost last.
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
};
bool InteractableInTree(const SceneObject& object);

// Cuts its children off at its rectangle; hits outside of it don't reach them.
class RectMask : public Component {
 public:
};

// Adds the interface's steps (pointer, keys, layout) to a scene. Call once per scene.
void InstallInterface(Scene& scene);
void PaintInterface(Scene& scene, Painter& painter);
