/*
 * Heals the caster in ticks once its health is low. The same condition decides whether the skill
 * may be used and whether a target is found, and a timed state blocks another use while the
 * healing lasts.
 */
#include "skills/modules/enemy/boss_emergency_regen.h"

#include <algorithm>

#include "skills/timed_effects.h"
#include "skills/unit_choice.h"

bool BossEmergencyRegenSkillModuleSO::CanUseSkill(BattleUnitRuntime& caster, const SkillResolvedData&) const {
  const CharacterRuntime& boss = *caster.character;
  const float ratio = HealthRatio(boss);
  // Full health is excluded even with a threshold of 1.
  return boss.IsAlive() && ratio < 1 && ratio <= Clamp01(healthThreshold) &&
         !boss.HasTimedState(activeStateKey);
}

BattleUnitPtr BossEmergencyRegenSkillModuleSO::ChooseTarget(const BattleUnitPtr& caster) const {
  return CanUseSkill(*caster, {}) ? caster : nullptr;
}

bool BossEmergencyRegenSkillModuleSO::Act(SkillContext& context, const BattleUnitPtr&) const {
  const CharacterPtr boss = context.caster;
  const float total = boss->Stats().maxHealth.GetValue() * Clamp01(healPercentOfMaxHealth);
  if (total <= 0) return false;
  const float duration = std::max(healDuration, 0.1f);
  boss->AddTimedState(activeStateKey, duration);
  context.target = boss;
  TickWhileAlive(boss, duration, std::max(tickInterval, 0.05f), [boss, total, duration](float seconds) {
    // Each tick heals its share of the time. With 1000 maximum health and the defaults, 450 is
    // spread over 3 seconds, so a 0.25 second tick heals 37.5.
    boss->ReceiveHealing(
        {.baseHealing = total * seconds / duration, .sourceRuntime = boss, .sourceId = "Self"});
  });
  return true;
}
