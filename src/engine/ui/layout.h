#pragma once
#include "engine/ui/rect_transform.h"

// Children wish for sizes, groups place them. A change is settled before the frame is drawn, or at once by
// RebuildLayout; in the same frame in which children were destroyed and made.

void RebuildLayout(SceneObject& root);
// Texts, pictures, sizes and children report by themselves. Call it after changing a layout's options.
void LayoutChanged(SceneObject& object);
void SettleLayouts(Scene& scene);  // the scene's layout phase
Vec2 PreferredSizeOf(const SceneObject& object);

class LayoutPart : public Component {
 protected:
  void OnEnable() override { LayoutChanged(Object()); }
  void OnDisable() override { LayoutChanged(Object()); }
};

class LayoutElement : public LayoutPart {
 public:
  struct Options {
    Vec2 minimum{-1, -1}, preferred{-1, -1}, flexible{-1, -1};  // negative: not said
    bool ignore = false;
  };
  LayoutElement() = default;
  explicit LayoutElement(Options options) : options(options) {}
  Options options;
  std::unique_ptr<Component> Copy() const override { return std::make_unique<LayoutElement>(options); }
};

struct Padding {
  float left = 0, top = 0, right = 0, bottom = 0;
};

class LayoutGroup : public LayoutPart {
 public:
  virtual Vec2 MinimumSize() const = 0;
  virtual Vec2 PreferredSize() const = 0;
  virtual void Arrange() = 0;

 private:
  void OnChildrenChanged() override { LayoutChanged(Object()); }
};

// One after the other, from the left or from the top.
class StackLayout : public LayoutGroup {
 public:
  struct Options {
    bool vertical = true;
    Padding padding;
    float spacing = 0;
    Vec2 align{0, 1};  // where the children stand when there is room left: (0, 1) is the upper left
    bool controlWidth = false, controlHeight = false;  // else children keep their own sizes
    bool expandWidth = false, expandHeight = false;    // share the room that is left
    bool reversed = false;
  };
  StackLayout() = default;
  explicit StackLayout(Options options) : options(options) {}
  Options options;
  Vec2 MinimumSize() const override;
  Vec2 PreferredSize() const override;
  void Arrange() override;
  std::unique_ptr<Component> Copy() const override { return std::make_unique<StackLayout>(options); }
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
  Vec2 MinimumSize() const override { return PreferredSize(); }
  Vec2 PreferredSize() const override;
  void Arrange() override;
  std::unique_ptr<Component> Copy() const override { return std::make_unique<GridLayout>(options); }
};

// Makes its rectangle as large as its layout or graphic wishes; it grows away from its pivot.
class SizeFitter : public LayoutPart {
 public:
  struct Options {
    bool width = false, height = true;
  };
  SizeFitter() = default;
  explicit SizeFitter(Options options) : options(options) {}
  Options options;
  std::unique_ptr<Component> Copy() const override { return std::make_unique<SizeFitter>(options); }
};
