#pragma once
#include "engine/core/color.h"

// What the shader does to one sprite or image beyond its tint. Each effect owns its fields, so a flash and a
// dissolve on the same picture don't overwrite each other.
struct Effects {
  float flashStrength = 0;
  Color flashColor;
  float dissolveAmount = 0;  // 1 is fully dissolved
  float dissolveEdgeWidth = 0.06f;
  Color dissolveEdgeColor = Color::Hex(0xf2b650);
  float dissolveNoiseScale = 24;

  bool Plain() const { return flashStrength <= 0 && dissolveAmount <= 0; }
  bool operator==(const Effects&) const = default;
};
