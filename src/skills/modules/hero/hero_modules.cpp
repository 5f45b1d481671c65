#include "skills/modules/hero/hero_modules.h"

#include "skills/modules/hero/acid_bomb_volley.h"
#include "skills/modules/hero/conditional_medic.h"
#include "skills/modules/hero/explosive_charge.h"
#include "skills/modules/hero/focused_rhythm.h"
#include "skills/modules/hero/guardian_protection.h"
#include "skills/modules/hero/heavy_fortify.h"
#include "skills/modules/hero/summon_drone.h"
#include "skills/traits/tuning/cast_parameter_traits.h"
#include "skills/traits/tuning/focused_rhythm_trait.h"
#include "skills/traits/tuning/guardian_protection_trait.h"
#include "skills/traits/tuning/summon_traits.h"

void RegisterHeroSkillModules() {
  Definitions::Register<AcidBombVolleySkillModuleSO, ConditionalMedicSkillModuleSO,
                        ExplosiveChargeSkillModuleSO, FocusedRhythmSkillModuleSO,
                        GuardianProtectionSkillModuleSO, HeavyFortifySkillModuleSO,
                        SummonDroneSkillModuleSO>();
  Definitions::Register<AcidBombProjectileCountTraitSO, ExplosiveChargeCenterDamageTraitSO,
                        ExplosiveChargeCrossRangeTraitSO, ExplosiveChargeDiagonalTraitSO,
                        ExplosiveChargeSplashDamageTraitSO, PrimarySkillDurationBonusTraitSO,
                        FocusedRhythmTraitSO, GuardianProtectionTraitSO>();
  Definitions::Register<PrimarySkillSummonCountTraitSO, PrimarySkillSummonEntryResistTraitSO,
                        PrimarySkillSummonHitDodgeDebuffTraitSO, PrimarySkillSummonOwnerManaRestoreTraitSO,
                        PrimarySkillSummonStatScaleTraitSO>();
}
