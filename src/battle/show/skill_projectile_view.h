#pragma once
#include <functional>

#include "characters/abilities/skill_projectile_style.h"
#include "engine/core/object.h"

// A skill's projectile on its way, and the burst where it lands.
class SkillProjectileView : public Component {
 public:
  // `onImpact` comes once, on arrival; never when the battle ends before. Null without a style.
  static SkillProjectileView* Spawn(const SkillProjectileStyleSO* style, Vec2 start, Vec2 target,
                                    std::function<void()> onImpact = {}, float launchDelay = 0,
                                    bool spawnImpactOnArrival = true);
  static void SpawnImpactVisual(const SkillProjectileStyleSO* style, Vec2 place);

 private:
  void OnUpdate() override;
  void BuildLook();
  void Place(float t);
  void Arrive();

  const SkillProjectileStyleSO* style_ = nullptr;
  Vec2 start_, target_, lastPlace_;
  float flightDuration_ = 0, launchDelay_ = 0, elapsed_ = 0;
  bool launched_ = false, spawnImpactOnArrival_ = true;
  std::function<void()> onImpact_;
};
