/*
 * Draws a line from caster to target and removes it when the skill moves on. The wind-up creates a
 * temporary object and stores a reference in the skill's runtime data, through which Remove finds
 * it later. Meanwhile the follower updates the end points each frame and may destroy the object
 * first.
 */
#include "skills/modules/aim_line_module.h"

#include "battle/show/battle_order.h"
#include "battle/show/battle_show.h"
#include "battle/show/battle_temporary_objects.h"
#include "battle/units/character_base.h"
#include "engine/draw/line.h"
#include "skills/skill_targets.h"

static const Name RuntimeKeyAimLineInstance = "AimLineInstance";  // a Ref<SceneObject>

void AimLineModuleSO::OnWindup(SkillContext& context) const {
  CharacterBase *caster = BodyOf(context.caster), *target = BodyOf(context.target);
  if (!caster || !target || !BattleShow::Watched()) return;
  SceneObject& object = AddTemporaryBattleObject("AimLine");
  object.Add<Line>({.startWidth = width,
                    .endWidth = width,
                    .startColor = color,
                    .endColor = color,
                    .order = BattleOrder::Effects});
  object.Add<AimLineFollower>().Bind(*caster, *target, followTarget, offset);
  context.SetRuntime(RuntimeKeyAimLineInstance, Ref<SceneObject>(object));
}

void AimLineModuleSO::Remove(SkillContext& context) {
  Ref<SceneObject> line;
  if (!context.TryGetRuntime(RuntimeKeyAimLineInstance, line)) return;
  // The reference is empty if the follower has already destroyed the line; the key is cleared
  // either way.
  if (line) line->Destroy();
  context.ClearRuntime(RuntimeKeyAimLineInstance);
}

void AimLineFollower::Bind(CharacterBase& caster, CharacterBase& target, bool followTarget, Vec2 offset) {
  caster_ = caster;
  target_ = target;
  followTarget_ = followTarget;
  offset_ = offset;
}

void AimLineFollower::OnLateUpdate() {
  auto isGone = [](const Ref<CharacterBase>& body) {
    return !body || !body->Working() || !body->ShowsAlive();
  };
  // A lost target matters only while it is followed.
  if (isGone(caster_) || (followTarget_ && isGone(target_))) return Object().Destroy();
  const Vec2 from = caster_->Object().WorldPosition() + offset_;
  // Without following, the line runs 10 units along positive x from the caster's offset position.
  Get<Line>().points = {from,
                        followTarget_ ? target_->Object().WorldPosition() + offset_ : from + Vec2{10, 0}};
}
