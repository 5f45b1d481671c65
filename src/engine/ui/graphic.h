#pragma once
#include <string>

#include "engine/data/fields.h"
#include "engine/draw/painter.h"
#include "engine/ui/rect_transform.h"

// Something seen in the interface, as large as its object's rectangle.
class Graphic : public Component {
 public:
  virtual void Paint(Painter& painter, const Rect& area) const = 0;
  virtual Vec2 PreferredSize() const { return {}; }
  // A transparent graphic still catches hits unless told not to.
  virtual bool CatchesHits() const = 0;
};

// A picture or a plain area.
class Image : public Graphic {
 public:
  enum class Mode { Simple, Sliced, Filled, Tiled };
  struct Options {
    Picture picture;
    Color color;
    bool catchesHits = true;
    Mode mode = Mode::Simple;
    Painter::Border border;  // for Sliced
    float borderScale = 1;
    float amount = 1;  // for Filled: from the left
    Vec2 tile{100, 100};
    bool keepAspect = false;
    float outline = 0;  // a rim of this width around the picture's shape
    Color outlineColor = Color::Hex(0x15171b);
  };
  Image() = default;
  explicit Image(Options look) : look(std::move(look)) {}
  Options look;  // may be changed at any time
  Effects effects;

  void SetPicture(Picture picture);
  void SetAmount(float amount) { look.amount = amount; }

  void Paint(Painter& painter, const Rect& area) const override;
  Vec2 PreferredSize() const override;
  bool CatchesHits() const override { return look.catchesHits; }
  void SetColor(Color color) { look.color = color; }

 private:
  void PaintAt(Painter& painter, const Rect& place, const Painter::Style& style) const;
};

// A text in its rectangle. Texts don't catch hits unless asked to.
class Label : public Graphic {
 public:
  struct Options {
    std::string text;
    TextStyle style;
    bool catchesHits = false;
  };
  Label() = default;
  explicit Label(Options look) : look_(std::move(look)) {}

  const std::string& Text() const { return look_.text; }
  void SetText(std::string text);
  const TextStyle& Style() const { return look_.style; }
  void SetStyle(const TextStyle& style);
  std::string VisibleText() const;  // without tags, as far as it is shown
  bool Cut() const { return Layout().cut; }
  float ShownSize() const { return Layout().style.size; }  // after shrinking to fit

  void Paint(Painter& painter, const Rect& area) const override;
  // As wide as the text is unwrapped, and as high as it is when wrapped in the present width.
  Vec2 PreferredSize() const override;
  bool CatchesHits() const override { return look_.catchesHits; }
  void SetColor(Color color);

 private:
  const TextLayout& Layout() const;
  void InvalidateLayout();
  Options look_;
  mutable TextLayout layout_;
  mutable Vec2 laidOutFor_{-1, -1}, preferred_;
  mutable float measuredFor_ = -1;
};
