#pragma once
#include "engine/core/name.h"

// Keys of the SkillContext store that a skill module shares with traits. The module derives from its struct;
// traits need only this header. A "list" is a std::shared_ptr<CharacterList>: it keeps filling once stored.

struct ExplosiveChargeKeys {
  static inline const Name RuntimeKeyCrossRangeBonus = "ExplosiveCharge.CrossRangeBonus";    // int
  static inline const Name RuntimeKeyIncludeDiagonals = "ExplosiveCharge.IncludeDiagonals";  // bool
  static inline const Name RuntimeKeyCenterDamageMultiplierAdd =
      "ExplosiveCharge.CenterDamageMultiplierAdd";  // float
  static inline const Name RuntimeKeySplashDamageMultiplierAdd =
      "ExplosiveCharge.SplashDamageMultiplierAdd";                               // float
  static inline const Name RuntimeKeyHitTargets = "ExplosiveCharge.HitTargets";  // list
};

struct AcidBombVolleyKeys {
  static inline const Name RuntimeKeyAdditionalProjectileCount =
      "AcidBombVolley.AdditionalProjectileCount";                               // int
  static inline const Name RuntimeKeyHitTargets = "AcidBombVolley.HitTargets";  // list
};

struct HeavyFortifyKeys {
  static inline const Name DurationBonusRuntimeKey = "HeavyFortify.DurationBonus";  // float
  static inline const Name RuntimeKeyActive = "HeavyFortify.Active";                // float
};

struct GuardianProtectionKeys {
  static inline const Name RuntimeKeyActive = "GuardianProtection.Active";  // float
};

struct SummonDroneKeys {
  static inline const Name RuntimeKeySummonCount = "SummonDrone.Count";                              // int
  static inline const Name RuntimeKeyMaxLivingSummonCount = "SummonDrone.MaxLivingCount";            // int
  static inline const Name RuntimeKeyAttackScaleMultiplier = "SummonDrone.AttackScaleMultiplier";    // float
  static inline const Name RuntimeKeyAttackScaleAdd = "SummonDrone.AttackScaleAdd";                  // float
  static inline const Name RuntimeKeyHealthScaleAdd = "SummonDrone.HealthScaleAdd";                  // float
  static inline const Name RuntimeKeyPhysicalResistBonus = "SummonDrone.PhysicalResistBonus";        // float
  static inline const Name RuntimeKeyMagicResistBonus = "SummonDrone.MagicResistBonus";              // float
  static inline const Name RuntimeKeyHitDodgeDebuffPercent = "SummonDrone.HitDodgeDebuffPercent";    // float
  static inline const Name RuntimeKeyHitDodgeDebuffDuration = "SummonDrone.HitDodgeDebuffDuration";  // float
  static inline const Name RuntimeKeyOwnerManaRestoreOnHit = "SummonDrone.OwnerManaRestoreOnHit";    // float
  static inline const Name RuntimeKeySpawnedCount = "SummonDrone.SpawnedCount";                      // int
};
