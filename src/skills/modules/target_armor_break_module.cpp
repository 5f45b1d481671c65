#include "skills/modules/target_armor_break_module.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

bool PrimarySkillTargetArmorBreakModuleSO::ExecuteImpact(SkillContext& context, DamageResult& result) const {
  Unwritten("PrimarySkillTargetArmorBreakModuleSO::ExecuteImpact");
}
