/*
 * One cast either lowers an opponent's physical resistance for a time or hastes the caster's side.
 * Aiming and impact both ask CanBreak, so a target that died or was broken in between turns the
 * cast into haste. ChooseTarget returns the caster when nobody can be broken, and Act takes the
 * haste branch for a target on the caster's own side.
 */
#include "skills/modules/enemy/dual_command.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <limits>

#include "skills/skill_targets.h"
#include "skills/timed_effects.h"
#include "skills/unit_choice.h"

// A break by any caster of this module counts.
bool EnemyJdDualCommandSkillModuleSO::CanBreak(const BattleUnitRuntime& unit) const {
  // The modifiers on the resistance are themselves the record of a break, so no separate state is
  // kept. Only the prefix is compared, because BreakArmor appends the character's id to it.
  const auto isBreak = [](const StatModifier& modifier) {
    return modifier.sourceID.starts_with(ArmorBreakSourcePrefix);
  };
  return enableArmorBreak && unit.IsAlive() &&
         std::ranges::none_of(unit.character->Stats().physicalResist.StatModifiers(), isBreak);
}

BattleUnitPtr EnemyJdDualCommandSkillModuleSO::ChooseTarget(const BattleUnitPtr& caster) const {
  for (const BattleUnitPtr& opponent : NearestFirst(OpponentsOf(*caster), *caster))
    if (CanBreak(*opponent)) return opponent;
  return caster;
}

int EnemyJdDualCommandSkillModuleSO::RangeTo(const BattleUnitRuntime& caster,
                                             const BattleUnitRuntime& target) const {
  // Aiming at oneself needs no reach; a break range of 0 or less counts as 1.
  return &target == &caster ? 0 : std::max(armorBreakRange, 1);
}

bool EnemyJdDualCommandSkillModuleSO::Act(SkillContext& context, const BattleUnitPtr& caster) const {
  const BattleUnitPtr target = UnitOf(context.target);
  if (target && target->side != caster->side && CanBreak(*target))
    BreakArmor(*target->character);
  else
    HasteGroup(context, caster, affectAllAllies ? std::numeric_limits<int>::max() : targetCount, 0.1f);
  return true;
}

void EnemyJdDualCommandSkillModuleSO::BreakArmor(CharacterRuntime& target) const {
  // The sign of the setting doesn't matter: 0.3 and -0.3 both lower the resistance by 30 percent.
  RefreshTimedModifier(target.Stats().physicalResist,
                       {.value = -std::abs(armorBreakPercent),
                        .type = StatModType::Percent,
                        .sourceType = StatModSourceType::Debuff,
                        .sourceId = fmt::format("{}|{}", ArmorBreakSourcePrefix, target.CharacterId()),
                        .seconds = std::max(armorBreakDuration, 0.1f)});
  ShowStatus(target, armorBreakPopupText);
}
