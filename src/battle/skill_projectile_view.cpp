/*
 * Every member function here passes its qualified name to Unwritten and does nothing else.
 * Arguments go unused, which is why that warning is switched off. Spawn has no return statement
 * although it has a result, so it relies on Unwritten not coming back.
 */
#include "battle/skill_projectile_view.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

SkillProjectileView* SkillProjectileView::Spawn(const SkillProjectileStyleSO* style, Vec2 start, Vec2 target,
                                                std::function<void()> onImpact, float launchDelay,
                                                bool spawnImpactOnArrival) {
  Unwritten("SkillProjectileView::Spawn");
}
void SkillProjectileView::SpawnImpactVisual(const SkillProjectileStyleSO* style, Vec2 place) {
  Unwritten("SkillProjectileView::SpawnImpactVisual");
}
void SkillProjectileView::OnUpdate() { Unwritten("SkillProjectileView::OnUpdate"); }
void SkillProjectileView::BuildLook() { Unwritten("SkillProjectileView::BuildLook"); }
void SkillProjectileView::Place(float t) { Unwritten("SkillProjectileView::Place"); }
void SkillProjectileView::Arrive() { Unwritten("SkillProjectileView::Arrive"); }
