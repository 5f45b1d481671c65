#pragma once
#include "engine/ui/rect_transform.h"

// Children report sizes and groups position them. Changes are applied before the frame is drawn, or
// immediately by RebuildLayout.

void RebuildLayout(SceneObject& root);
// Call after changing a layout's options. Changes of texts, pictures, sizes and children call it already.
void LayoutChanged(SceneObject& object);
void SettleLayouts(Scene& scene);  // the scene's layout phase

class LayoutPart : public Component {
 protected:
  void OnEnable() override { LayoutChanged(Object()); }
  void OnDisable() override { LayoutChanged(Object()); }
};

class LayoutElement : public LayoutPart {
 public:
  struct Options {
    Vec2 minimum{-1, -1}, preferred{-1, -1}, flexible{-1, -1};  // negative: unset
    bool ignore = false;
  };
  LayoutElement() = default;
  explicit LayoutElement(Options options) : options(options) {}
  Options options;
};

struct Padding {
  float left = 0, top = 0, right = 0, bottom = 0;
};

class LayoutGroup : public LayoutPart {
 public:
  struct Extent {
    float minimum = 0, preferred = 0;
  };
  // Both sizes along one axis in a single pass, so that nested groups visit each descendant once.
  virtual Extent Measure(bool vertical) const = 0;
  virtual void Arrange() = 0;

 private:
  void OnChildrenChanged() override { LayoutChanged(Object()); }
};

// Places children in a row from the left, or in a column from the top.
class StackLayout : public LayoutGroup {
 public:
  struct Options {
    bool vertical = true;
    Padding padding;
    float spacing = 0;
    Vec2 align{0, 1};  // used when space is left over: (0, 1) is the upper left
    bool controlWidth = false, controlHeight = false;  // else children keep their own sizes
    bool expandWidth = false, expandHeight = false;    // distribute the remaining space
  };
  StackLayout() = default;
  explicit StackLayout(Options options) : options(options) {}
  Options options;
  Extent Measure(bool vertical) const override;
  void Arrange() override;
};

class GridLayout : public LayoutGroup {
 public:
  struct Options {
    Padding padding;
    Vec2 cell{100, 100}, spacing;
    int columns = 1;
    Vec2 align{0, 1};
  };
  GridLayout() = default;
  explicit GridLayout(Options options) : options(options) {}
  Options options;
  Extent Measure(bool vertical) const override;
  void Arrange() override;
};

// Resizes its rectangle around the pivot to the preferred size of its layout or graphic.
class SizeFitter : public LayoutPart {
 public:
  struct Options {
    bool width = false, height = true;
  };
  SizeFitter() = default;
  explicit SizeFitter(Options options) : options(options) {}
  Options options;
};
