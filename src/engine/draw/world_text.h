#pragma once
#include <string>

#include "engine/draw/renderable.h"
#include "engine/draw/text_layout.h"

// Text in the world, unwrapped, its middle on the object's place. One unit of its style's size is one world
// unit before the object's scale: size 4 at scale 0.08 is about 0.3 units high.
class WorldText : public Renderable {
 public:
  struct Options {
    std::string text;
    TextStyle style;
    int order = 0;
  };
  WorldText() = default;
  explicit WorldText(Options look)
      : Renderable(look.order), text_(std::move(look.text)), style_(look.style) {}

  const std::string& Text() const { return text_; }
  void SetText(std::string text);
  const TextStyle& Style() const { return style_; }
  void SetColor(Color color);
  void SetAlpha(float alpha) { alpha_ = alpha; }

  Rect WorldBounds() const;
  void Paint(Painter& painter) const override;

 private:
  const TextLayout& Layout() const;
  std::string text_;
  TextStyle style_;
  float alpha_ = 1;
  mutable TextLayout layout_;
  mutable bool stale_ = true;
};
