/*
 * Adds a timed modifier to each of the two resistances of the character the cast healed, and does
 * nothing if it healed nobody.
 */
#include "skills/traits/after_cast/heal_resist_buff.h"

#include <algorithm>
#include <string>
#include "characters/abilities/skill_context.h"
#include "characters/abilities/trait_mechanisms.h"
#include "characters/character_runtime.h"
#include "skills/timed_effects.h"
#include "skills/traits/trait_effects.h"

void PrimarySkillHealResistBuffTraitSO::OnAfterPrimarySkillCast(CharacterRuntime&, SkillContext& context,
                                                                const DamageResult&) const {
  if (!context.healedTarget) return;
  CharacterStats& stats = context.healedTarget->Stats();
  // The random number keeps this cast's pair apart from earlier ones, and the suffixes below keep
  // its two halves apart.
  const std::string id = TraitMechanisms::BuildStackSourceId(traitId, "|HealBuff", RandomStackNumber());
  // A zero or negative setting becomes 0.01 seconds, so the duration stays positive.
  const float seconds = std::max(durationSeconds, 0.01f);
  AddTimedModifier(stats.physicalResist,
                   {.value = physicalResistBonus, .sourceId = id + "_PRes", .seconds = seconds});
  AddTimedModifier(stats.magicResist,
                   {.value = magicResistBonus, .sourceId = id + "_MRes", .seconds = seconds});
}
