/*
 * Registers the classes of skills, projectile styles, skill modules and traits with Definitions.
 * Modules that belong to neither the enemy nor the hero family are listed here by name; those two
 * families and the trait classes come in through their own functions. A new general module must be
 * added to the list here.
 */
#include "skills/skill_definitions.h"

#include "basics/trait_definition.h"
#include "characters/abilities/damage_type_module.h"
#include "characters/abilities/skill_definition.h"
#include "characters/abilities/skill_projectile_style.h"
#include "skills/modules/aim_line_module.h"
#include "skills/modules/enemy/enemy_modules.h"
#include "skills/modules/hero/hero_modules.h"
#include "skills/modules/shown_shot_module.h"
#include "skills/modules/target_armor_break_module.h"
#include "skills/traits/trait_classes.h"

void RegisterSkillDefinitions() {
  Definitions::Register<SkillDefinitionSO, SkillProjectileStyleSO>();

  Definitions::Register<AimLineModuleSO, PrimarySkillDamageTypeModuleSO, PrimarySkillTargetArmorBreakModuleSO,
                        ShownShotModuleSO>();
  RegisterEnemySkillModules();
  RegisterHeroSkillModules();

  Definitions::Register<CharacterTraitDefinitionSO>();
  RegisterTraitClasses();
}
