/*
 * Gives the painter calls empty bodies, so that drawing code can run in a test without a screen. A
 * derived class overrides just the calls it wants to note.
 */
#pragma once
#include "engine/draw/painter.h"

// Paints nothing. Derive from it to note what is painted.
class NoPainter : public Painter {
 public:
  void PushPlace(const Affine&) override {}
  void PopPlace() override {}
  void PushClip(const Rect&) override {}
  void PopClip() override {}
  void PushAlpha(float) override {}
  void PopAlpha() override {}
  void Image(const Picture&, const Rect&, const Style&) override {}
  void Filled(const Picture&, const Rect&, float, const Style&) override {}
  void Sliced(const Picture&, const Rect&, const Border&, float, const Style&) override {}
  void Tiled(const Picture&, const Rect&, Vec2, const Style&) override {}
  void Text(const TextLayout&, Vec2, float) override {}
  void Quads(std::span<const Vertex>) override {}
};
