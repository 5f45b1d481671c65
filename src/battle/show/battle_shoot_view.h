#pragma once
#include <string>

#include "engine/core/object.h"

struct SkillProjectileStyleSO;

// A shot: sound, a tracer that flies to its target, a flash there. Its routine ends as the tracer arrives.
class BattleShootView : public Component {
 public:
  Vec2 muzzleOffset{0.4f, 0.1f};
  std::string tracerPoolTag = "BulletTracer", impactPoolTag = "HitImpact";
  std::string shotSfxId = "sfx_battle_shoot";
  float tracerUnitsPerSecond = 18;
  float minTracerFlightTime = 0.04f, maxTracerFlightTime = 0.18f;
  float impactLifetime = 0.12f;

  Vec2 GetShotOrigin() const;
  // A style replaces the tracer and the flash; the shot takes as long either way.
  Routine PlayShot(Vec2 target, const SkillProjectileStyleSO* style = nullptr);

 private:
  static constexpr float TracerLength = 1.5f;
  float FlightTime(float distance) const;
  void SpawnImpact(Vec2 target);
  Routine ReturnImpact(Ref<SceneObject> impact);
};
