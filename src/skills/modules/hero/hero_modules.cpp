/*
 * Registers the hero skill modules with Definitions in one call; a further module needs its header
 * here and its type in the template list, since including the header alone registers nothing.
 */
#include "skills/modules/hero/hero_modules.h"

#include "skills/modules/hero/acid_bomb_volley.h"
#include "skills/modules/hero/conditional_medic.h"
#include "skills/modules/hero/explosive_charge.h"
#include "skills/modules/hero/focused_rhythm.h"
#include "skills/modules/hero/guardian_protection.h"
#include "skills/modules/hero/heavy_fortify.h"
#include "skills/modules/hero/summon_drone.h"

void RegisterHeroSkillModules() {
  Definitions::Register<AcidBombVolleySkillModuleSO, ConditionalMedicSkillModuleSO,
                        ExplosiveChargeSkillModuleSO, FocusedRhythmSkillModuleSO,
                        GuardianProtectionSkillModuleSO, HeavyFortifySkillModuleSO,
                        SummonDroneSkillModuleSO>();
}
