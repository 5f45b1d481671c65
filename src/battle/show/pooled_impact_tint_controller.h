/*
 * Declares a component that keeps the first seen colours of an effect's parts and derives each new
 * tint from them.
 */
#pragma once
#include <vector>

#include "engine/core/object.h"
#include "engine/draw/particles.h"

class Sprite;
class Trail;

// Recolours a pooled effect, always starting from its original colours.
class PooledImpactTintController : public Component {
 public:
  void ApplyTint(Color tint);
  static Color RetintColor(Color source, Color tint);
  static StartColor Retint(const StartColor& source, Color tint);

 private:
  void CacheOriginalState();
  struct TrailColors {
    Color start, end;
  };
  std::vector<std::pair<Ref<Particles>, StartColor>> particles_;
  std::vector<std::pair<Ref<Sprite>, Color>> sprites_;
  std::vector<std::pair<Ref<Trail>, TrailColors>> trails_;
  // Set by the first ApplyTint; a second caching would store tinted colours as originals and add
  // each part twice.
  bool cached_ = false;
};
