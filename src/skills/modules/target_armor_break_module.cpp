#include "skills/modules/target_armor_break_module.h"

#include <algorithm>

#include "battle/battle_manager.h"
#include "characters/character_view.h"
#include "engine/core/text.h"

// The cast's target, or whom the caster's unit would choose by now.
static CharacterPtr FindTarget(const SkillContext& context) {
  if (context.target && context.target->IsAlive()) return context.target;
  const ICharacterView* view = context.caster ? context.caster->OwnerCharacter() : nullptr;
  const BattleUnitPtr unit = view ? view->ActiveBattleRuntime() : nullptr;
  const BattleManager* manager = BattleManager::Instance();
  if (!unit || !manager) return nullptr;
  const auto distance = [&](const BattleUnitRuntime& other) {
    return BattleGrid::GetGridDistance(unit.get(), &other);
  };
  const BattleUnitPtr found =
      unit->SelectTargetForRange(manager->GetOpposingUnits(unit->side), distance, unit->AttackRange(),
                                 context.caster->GetPrimarySkillTargetPolicy());
  return found ? found->character : nullptr;
}

bool PrimarySkillTargetArmorBreakModuleSO::ExecuteImpact(SkillContext& context, DamageResult& result) const {
  result = {};
  const CharacterPtr target = FindTarget(context);
  if (!target || !target->IsAlive()) return false;

  const std::string source =
      (context.SkillId().IsBlank() ? name : context.SkillId().Text()) + "|TargetArmorBreak";
  CharacterStat& armor = target->Stats().physicalResist;
  armor.RemoveAllModifiersFromSource(source);
  armor.AddModifier({.value = -std::clamp(armorBreakPercent, 0.0f, 1.0f),
                     .type = StatModType::Percent,
                     .duration = StatModDuration::Temporary,
                     .sourceType = StatModSourceType::Debuff,
                     .sourceID = source,
                     .remainingDuration = std::max(durationSeconds, 0.1f),
                     .cleanupPolicy = StatModCleanupPolicy::BattleEnd});
  if (ICharacterView* view = target->OwnerCharacter(); view && !IsBlank(popupText))
    view->ShowStatusPopup(popupText);

  context.target = context.damagedTarget = target;
  context.damagedPrimaryTarget = false;
  context.skipDefaultImpact = true;
  return true;
}
