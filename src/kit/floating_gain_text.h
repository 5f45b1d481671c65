#pragma once
#include <string>

#include "engine/anim/motion.h"
#include "engine/core/curve.h"
#include "engine/core/vec.h"
#include "kit/obj_pools.h"

// "+120" where something was sold: rises, fades out and returns to its pool, in real time. Take it from the
// pool, place and activate it, then play it.
class FloatingGainText : public Component, public IPooledObjectResettable {
 public:
  static constexpr const char* PoolTag = "FloatingGainText";

  void Play(const std::string& text, std::string returnPoolTag = PoolTag);

  float duration = 0.85f;
  Vec2 moveOffset{0, 48};
  Curve alphaCurve = Curve::EaseInOut(0, 1, 1, 0);

 private:
  void ResetForPool() override { play_.Stop(); }
  void RestoreFromPool() override {}
  void Show(Vec2 start, float time);
  Motion play_;
};

SceneObject& BuildFloatingGainText(SceneObject& parent);
