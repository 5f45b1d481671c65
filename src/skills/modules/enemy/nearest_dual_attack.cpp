/*
 * Fires a volley at the chosen target and the opponents nearest to the caster, and lengthens the
 * primary skill cooldown of those it hits effectively. FireVolley runs the delaying callback once
 * for each such hit.
 */
#include "skills/modules/enemy/nearest_dual_attack.h"

#include "characters/character_runtime.h"
#include "characters/character_view.h"
#include "skills/skill_hits.h"
#include "skills/timed_effects.h"

bool EnemyNearestDualAttackSkillModuleSO::Act(SkillContext& context, const BattleUnitPtr& caster) const {
  const auto delaySkill = [this](SkillContext&, const CharacterPtr& target, const DamageResult&) {
    ICharacterView* view = target->OwnerCharacter();
    // A target without a view is left alone, and the popup appears only when the extension returns
    // true.
    if (view && view->ExtendPrimarySkillCooldownRemaining(targetPrimarySkillCooldownExtensionPercent))
      ShowStatus(*target, cooldownDelayPopupText);
  };
  const DamageInfo hit =
      BuildSkillHit(context, context.ComputeFinalDamage(), damageType, "EnemyNearestDualAttack");
  return FireVolley(context, VolleyTargets(context, *caster), hit, RuntimeKeyHitTargets, delaySkill);
}
