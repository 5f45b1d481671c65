/*
 * Applies timed attack speed bonuses to the caster alone or to a group around it. Both skills go
 * through Haste, which adds the modifier and shows the status, and both make the caster the
 * context's target.
 */
#include "skills/modules/enemy/attack_speed_buff.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/clock.h"
#include "skills/timed_effects.h"
#include "skills/unit_choice.h"

static constexpr float MinimumHasteSeconds = 0.01f;

void EnemyHasteModuleSO::Haste(CharacterRuntime& character, std::string sourceId,
                               float minimumSeconds) const {
  // The minimum guards against a zero or negative duration: a baseDuration of 0 lasts 0.01
  // seconds.
  AddTimedModifier(character.Stats().attackSpeedMultiplier,
                   {.value = attackSpeedMultiplierBonus,
                    .sourceId = std::move(sourceId),
                    .seconds = std::max(baseDuration, minimumSeconds)});
  ShowStatus(character, buffPopupText);
}

CharacterList EnemyHasteModuleSO::HasteGroup(SkillContext& context, const BattleUnitPtr& caster, int count,
                                             float minimumSeconds) const {
  BattleUnitList units = NearestFirst(AlliesOf(*caster, false), *caster);
  // The caster goes first and the count is at least 1, so it is always included. A count of 2
  // gives the caster and its nearest ally.
  units.insert(units.begin(), caster);
  const CharacterList group = CharactersOf(Take(units, std::max(count, 1)));
  for (size_t i = 0; i < group.size(); ++i)
    Haste(*group[i],
          fmt::format("{}|AtkSpd|{}|{}|{}", context.SkillId().Text(), group[i]->CharacterId(), Clock::Frame(),
                      i),
          minimumSeconds);
  context.target = context.caster;
  return group;
}

bool EnemyAttackSpeedBuffSkillModuleSO::Act(SkillContext& context, const BattleUnitPtr&) const {
  // Helps to tell apart casts that fall in the same frame.
  const int number = RandomStackNumber();
  Haste(*context.caster, fmt::format("{}|AtkSpd|{}|{}", context.SkillId().Text(), Clock::Frame(), number),
        MinimumHasteSeconds);
  context.target = context.caster;
  return true;
}

bool EnemyMultiTargetAttackSpeedBuffSkillModuleSO::Act(SkillContext& context,
                                                       const BattleUnitPtr& caster) const {
  context.SetRuntime(RuntimeKeyBuffedTargets, std::make_shared<CharacterList>(HasteGroup(
                                                  context, caster, targetCount, MinimumHasteSeconds)));
  return true;
}
