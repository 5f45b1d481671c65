#include "skills/skill_definitions.h"

#include "skills/damage_type_module.h"
#include "skills/modules/aim_line_module.h"
#include "skills/modules/target_armor_break_module.h"
#include "skills/skill_definition.h"
#include "skills/skill_projectile_style.h"
#include "skills/trait_definition.h"

void RegisterSkillDefinitions() {
  Definitions::Register<SkillDefinitionSO>("SkillDefinitionSO");
  Definitions::Register<SkillProjectileStyleSO>("SkillProjectileStyleSO");

  Definitions::Register<AimLineModuleSO>("AimLineModuleSO");
  Definitions::Register<PrimarySkillDamageTypeModuleSO>("PrimarySkillDamageTypeModuleSO");
  Definitions::Register<PrimarySkillTargetArmorBreakModuleSO>("PrimarySkillTargetArmorBreakModuleSO");

  Definitions::Register<CharacterTraitDefinitionSO>("CharacterTraitDefinitionSO");
}
