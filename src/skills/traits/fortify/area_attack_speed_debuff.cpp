/*
 * After a primary skill cast in the required state, walks through the opponents and adds a timed
 * attack speed debuff to those near the caster.
 */
#include "skills/traits/fortify/area_attack_speed_debuff.h"

#include <algorithm>
#include "characters/abilities/skill_context.h"
#include "characters/character_runtime.h"
#include "skills/skill_targets.h"
#include "skills/traits/trait_effects.h"
#include "skills/unit_choice.h"

void PrimarySkillAreaAttackSpeedDebuffTraitSO::OnAfterPrimarySkillCast(CharacterRuntime& runtime,
                                                                       SkillContext& context,
                                                                       const DamageResult&) const {
  const BattleUnitPtr unit = UnitOf(runtime.shared_from_this());
  // The mark is tried last, so a cast outside the state does not claim it.
  if (!unit || !IsInState(runtime) || !TryMarkTraitApplication(context)) return;
  const BattleUnitList enemies = OpponentsOf(*unit);
  for (size_t i = 0; i < enemies.size(); ++i) {
    // A radius of 1 reaches a neighbor in the same row or column, but not a diagonal one at
    // distance 2. A negative radius counts as 0.
    if (GridDistance(*unit, *enemies[i]) > std::max(radius, 0)) continue;
    // The loop index goes into the stack description of each enemy. The duration is kept at 0.01
    // seconds or more.
    AddStack(*this, &enemies[i]->character->Stats().attackSpeedMultiplier,
             {"ASDown", int(i), maxSimultaneousStacksPerTarget},
             {.value = attackSpeedMultiplierPenalty,
              .type = StatModType::Percent,
              .sourceType = StatModSourceType::Debuff,
              .seconds = std::max(durationSeconds, 0.01f)});
  }
}
