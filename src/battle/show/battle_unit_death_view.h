#pragma once
#include <vector>

#include "engine/core/color.h"
#include "engine/core/object.h"

class Sprite;

// Dissolves a dead unit. Meanwhile the unit holds its cell, and the battle's end waits.
class BattleUnitDeathView : public Component {
 public:
  std::vector<Ref<Sprite>> dissolveRenderers;
  float dissolveDelay = 0.06f, dissolveDuration = 0.38f;
  float dissolveEdgeWidth = 0.08f;
  Color dissolveEdgeColor = Color::Hex(0xffb84d);
  float dissolveNoiseScale = 14;

  bool IsPlaying() const { return isPlaying_; }
  void PlayDeathSequence(bool snapToOrigin = true);
  void ResetToAliveState();

 private:
  void OnDisable() override { ResetToAliveState(); }
  Routine Dissolve();
  void Apply(float amount);
  bool isPlaying_ = false;
  RoutineHandle routine_;
};
