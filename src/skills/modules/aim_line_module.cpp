#include "skills/modules/aim_line_module.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

void AimLineModuleSO::OnWindup(SkillContext& context) const { Unwritten("AimLineModuleSO::OnWindup"); }
void AimLineFollower::Bind(SceneObject& caster, SceneObject& target, bool followTarget, Vec2 offset) {
  Unwritten("AimLineFollower::Bind");
}
void AimLineFollower::OnLateUpdate() { Unwritten("AimLineFollower::OnLateUpdate"); }
void AimLineModuleSO::Remove(SkillContext& context) { Unwritten("AimLineModuleSO::Remove"); }
