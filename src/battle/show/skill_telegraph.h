#pragma once
#include "engine/core/color.h"
#include "engine/core/object.h"

class CharacterBase;
class Sprite;

// Announces a skill: a light sweeps up the character, which is scaled up slightly.
class SkillTelegraph {
 public:
  explicit SkillTelegraph(CharacterBase& character) : character_(character) {}

  bool enabled = true;
  Color sweepColor{0.7f, 0.95f, 1, 0.8f};
  float duration = 0.28f;
  float scaleBoost = 0.05f;
  float sweepHeight = 0.26f, sweepWidth = 1.12f;  // shares of the picture

  float GetDuration() const;  // never outlasts the wind-up
  void Play(float seconds);
  void Reset();

 private:
  Routine Run(float seconds);
  Sprite* EnsureSweep();

  CharacterBase& character_;
  Ref<Sprite> sweep_;
  RoutineHandle routine_;
};
