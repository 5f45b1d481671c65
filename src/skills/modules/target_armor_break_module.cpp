#include "skills/modules/target_armor_break_module.h"

#include <algorithm>

#include "characters/character_runtime.h"
#include "characters/character_view.h"
#include "engine/core/text.h"
#include "skills/skill_targets.h"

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
