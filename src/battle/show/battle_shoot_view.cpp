/*
 * Runs a shot as a routine that moves the tracer once per frame. Sound, tracer and flash may each
 * be absent, but the flight time is counted regardless, so a battle without visuals keeps the same
 * timing.
 */
#include "battle/show/battle_shoot_view.h"

#include <algorithm>
#include <cmath>

#include "battle/show/battle_show.h"
#include "battle/show/battle_temporary_objects.h"
#include "battle/show/skill_projectile_view.h"
#include "battle/units/character_base.h"
#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "kit/obj_pools.h"
#include "kit/sound/audio_manager.h"

Vec2 BattleShootView::GetShotOrigin() const { return Object().ToWorld(muzzleOffset); }

// At 18 units per second, 1.8 units take 0.1 seconds, while 9 units would take 0.5 and are cut to
// 0.18. The lower limit is applied last, so it wins if the two cross. The floor on the speed
// prevents a division by zero.
float BattleShootView::FlightTime(float distance) const {
  const float seconds = distance / std::max(tracerUnitsPerSecond, 0.01f);
  return std::max(std::min(seconds, maxTracerFlightTime), minTracerFlightTime);
}

Routine BattleShootView::PlayShot(Vec2 target, const SkillProjectileStyleSO* style) {
  const Vec2 origin = GetShotOrigin(), way = target - origin;
  if (AudioManager* audio = BattleShow::Audio(); audio && !IsBlank(shotSfxId)) audio->PlaySfx(shotSfxId);

  if (BattleShow::Watched()) SkillProjectileView::Spawn(style, origin, target);
  const Ref<SceneObject> tracer = style ? nullptr : TakePooledBattleEffect(tracerPoolTag, origin);
  // A way this short gives no usable direction.
  if (tracer && way.Length() > 0.01f) tracer->SetLocalRotation(way.AngleInDegrees());
  // Uses the shooter's rest place: its picture moves only in a watched battle.
  const float seconds = FlightTime(Distance(Get<CharacterBase>().WorldPosition() + muzzleOffset, target));
  for (float elapsed = 0; elapsed < seconds;) {
    elapsed += Clock::Delta();
    const float share = Clamp01(elapsed / seconds);
    // Tested again each frame, as the object may be destroyed while the routine waits.
    if (tracer) {
      tracer->SetWorldPosition(Lerp(origin, target, share));
      // It grows out of the muzzle.
      tracer->SetLocalScale({std::min(way.Length() * share / TracerLength, 1.0f), 1});
    }
    co_await NextFrame();
  }
  if (tracer) ObjPools::Release(tracerPoolTag, *tracer);
  if (!style) SpawnImpact(target);
}

void BattleShootView::SpawnImpact(Vec2 target) {
  // The flash is returned by a routine of its own, so PlayShot ends without waiting for it.
  if (SceneObject* impact = TakePooledBattleEffect(impactPoolTag, target)) StartRoutine(ReturnImpact(impact));
}

Routine BattleShootView::ReturnImpact(Ref<SceneObject> impact) {
  co_await Wait(std::max(impactLifetime, 0.01f));
  if (impact) ObjPools::Release(impactPoolTag, *impact);
}
