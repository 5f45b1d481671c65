/*
 * Runs the effect of a skill's shot when its projectile lands, or at once when none can fly. A
 * Volley adds a shared count of flying shots: launches raise it, landings lower it, and the
 * landing that brings it to zero runs the closing callback and then lets the cast go on.
 */
#include "skills/volley.h"

#include <utility>

#include "battle/show/skill_projectile_view.h"
#include "characters/character_runtime.h"
#include "characters/character_view.h"

static bool CanFly(const SkillContext& context, const CharacterPtr& target, const SkillShot& shot) {
  return shot.style && context.caster->OwnerCharacter() && target->OwnerCharacter();
}

bool LaunchOrApply(SkillContext& context, const CharacterPtr& target, const SkillShot& shot,
                   SkillLanding onLanding) {
  if (!CanFly(context, target, shot)) {
    onLanding(context);
    return false;
  }
  SkillProjectileView::Spawn(
      shot.style, context.caster->OwnerCharacter()->WorldPosition() + shot.originOffset,
      target->OwnerCharacter()->WorldPosition() + shot.targetOffset,
      [cast = context.shared_from_this(), onLanding = std::move(onLanding)] { onLanding(*cast); },
      shot.launchDelay, shot.showsImpact);
  return true;
}

Volley::Volley(SkillContext& context, SkillLanding afterLastLanding)
    : context_(context), flight_(std::make_shared<Flight>(Flight{0, std::move(afterLastLanding)})) {}

bool Volley::Launch(const CharacterPtr& target, const SkillShot& shot, SkillLanding onLanding) {
  // A shot that can't fly is left out of the count, so its effect may run before those of shots
  // launched earlier.
  if (!CanFly(context_, target, shot)) return LaunchOrApply(context_, target, shot, std::move(onLanding));
  context_.BeginDeferredImpact();
  // Counted before the launch, so the landing finds its own shot in the count.
  ++flight_->pending;
  // The callback holds the shared flight instead of `this`, which may be gone by the landing.
  return LaunchOrApply(context_, target, shot,
                       [flight = flight_, onLanding = std::move(onLanding)](SkillContext& cast) {
                         // The effect comes before the count, so the closing callback sees the
                         // results of the last hit too. Two shots in flight count 2, 1, 0, and the
                         // closing part runs at 0.
                         onLanding(cast);
                         if (--flight->pending > 0) return;
                         if (flight->afterLastLanding) flight->afterLastLanding(cast);
                         cast.CompleteDeferredImpact();
                       });
}
