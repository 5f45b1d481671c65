/*
 * Launches staggered bombs at a list of different opponents and gathers their hits in one report.
 * Act picks the targets and launches; Land runs for a bomb that arrives and adds its damage to the
 * report; Publish copies the report into the context. The bombs share one Progress object, held by
 * the callbacks because they can run after Act has returned.
 */
#include "skills/modules/hero/acid_bomb_volley.h"

#include <algorithm>
#include <memory>

#include "battle/show/battle_show.h"
#include "skills/skill_hits.h"
#include "skills/skill_targets.h"
#include "skills/unit_choice.h"
#include "skills/volley.h"

struct AcidBombVolleySkillModuleSO::Progress {
  HitReport report;
  bool soundPlayed = false;
};

bool AcidBombVolleySkillModuleSO::Act(SkillContext& context, const BattleUnitPtr& caster) const {
  const CharacterList targets = BuildProjectileTargets(context, *caster);
  if (targets.empty()) return false;
  const auto progress = std::make_shared<Progress>();
  // The cast's own target if there is one, otherwise the opponent nearest to the caster.
  progress->report.primaryTarget = targets[0];
  AddToRuntimeList(context, RuntimeKeyHitTargets);
  Volley volley(context, [this, progress](SkillContext& cast) { Publish(cast, *progress); });
  for (size_t i = 0; i < targets.size(); ++i)
    volley.Launch(
        targets[i],
        {projectileStyle, projectileOriginOffset, projectileTargetOffset,
         StaggeredDelay(i, projectileLaunchDelayStep)},
        [this, progress, target = targets[i]](SkillContext& cast) { Land(cast, *progress, target); });
  Publish(context, *progress);
  return true;
}

CharacterList AcidBombVolleySkillModuleSO::BuildProjectileTargets(const SkillContext& context,
                                                                  const BattleUnitRuntime& caster) const {
  const BattleUnitPtr primary = UnitOf(FindTarget(context));
  BattleUnitList ordered = NearestFirst(Without(OpponentsOf(caster), primary), caster);
  // The cast's target goes first whatever its distance, so the cut to the projectile count can't
  // drop it.
  if (primary) ordered.insert(ordered.begin(), primary);
  // A negative stored bonus counts as 0. With 3 projectiles and a bonus of 2, up to 5 opponents
  // are taken; fewer opponents mean fewer bombs.
  const int additional = std::max(StoredOr(context, RuntimeKeyAdditionalProjectileCount, 0), 0);
  return CharactersOf(Take(ordered, std::max(projectileCount + additional, 1)));
}

void AcidBombVolleySkillModuleSO::Land(SkillContext& context, Progress& progress,
                                       const CharacterPtr& target) const {
  // The flag takes the call's result, so if no sound was played the next bomb tries again. This
  // comes before the check for life: a bomb that reaches a dead target can still be heard.
  if (!progress.soundPlayed) progress.soundPlayed = BattleShow::PlayOptionalSfx(impactSfxId);
  if (!target->IsAlive()) return;
  const DamageInfo hit = BuildSkillHit(context, context.ComputeFinalDamage(), damageType, "AcidBombVolley");
  context.RecordPrimaryImpactTarget(target, progress.report.Deal(target, hit));
  AddToRuntimeList(context, RuntimeKeyHitTargets, target);
}

void AcidBombVolleySkillModuleSO::Publish(SkillContext& context, const Progress& progress) const {
  progress.report.Publish(context, damageType);
  // When the primary target took no damage, the context is pointed at the report's last target
  // instead.
  if (!context.damagedPrimaryTarget) context.target = context.damagedTarget = progress.report.lastTarget;
}
