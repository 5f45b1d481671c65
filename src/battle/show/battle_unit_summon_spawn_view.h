#pragma once
#include "engine/anim/motion.h"
#include "engine/core/object.h"

// Lets a summon grow into the battle, on its cell or hopping there. The hop delays its first action.
class BattleUnitSummonSpawnView : public Component {
 public:
  float startScaleMultiplier = 0.05f;
  float duration = 0.22f;
  float jumpHeight = 0.45f;

  void PlaySpawnAnimation();
  float PlaySpawnAnimationFrom(Vec2 sourceWorldPosition, float durationMultiplier = 1);  // its seconds
  void ResetVisual();

 private:
  void OnDisable() override { ResetVisual(); }
  Motion motion_;
  Vec2 restScale_{1, 1};
  bool hasRestScale_ = false;
};
