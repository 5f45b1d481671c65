/*
 * Hands the concrete trait classes to the definition registry, in one function with a statement
 * for each trait folder. The includes above it follow the same folders, because a class must be
 * fully declared before it can be registered as a template argument. A new trait therefore needs
 * two edits here: its header among the includes and its class name in the statement of its folder.
 */
#include "skills/traits/trait_classes.h"

#include "skills/traits/after_cast/acid_attack_debuff.h"
#include "skills/traits/after_cast/acid_damage_over_time.h"
#include "skills/traits/after_cast/apply_stat_modifier.h"
#include "skills/traits/after_cast/charge_attack_speed_debuff.h"
#include "skills/traits/after_cast/charge_physical_resist_debuff.h"
#include "skills/traits/after_cast/cooldown_reduce_on_critical_heal.h"
#include "skills/traits/after_cast/execute_threshold.h"
#include "skills/traits/after_cast/heal_resist_buff.h"
#include "skills/traits/after_cast/refresh_cooldown_on_kill.h"
#include "skills/traits/before_cast/cooldown_multiplier.h"
#include "skills/traits/before_cast/dual_cast.h"
#include "skills/traits/before_cast/ignore_magical_resist.h"
#include "skills/traits/before_cast/ignore_physical_resist.h"
#include "skills/traits/before_cast/low_health_heal_bonus.h"
#include "skills/traits/before_cast/mana_cost_multiplier.h"
#include "skills/traits/before_cast/target_policy.h"
#include "skills/traits/death/death_spawn.h"
#include "skills/traits/death/delayed_revive.h"
#include "skills/traits/equipment/accessory.h"
#include "skills/traits/equipment/bag.h"
#include "skills/traits/equipment/belt.h"
#include "skills/traits/equipment/helmet.h"
#include "skills/traits/equipment/vest.h"
#include "skills/traits/equipment/weapon.h"
#include "skills/traits/fortify/area_attack_speed_debuff.h"
#include "skills/traits/fortify/buff_caster_stat.h"
#include "skills/traits/fortify/crit_damage_resist.h"
#include "skills/traits/fortify/emergency_heal.h"
#include "skills/traits/fortify/reflect_damage.h"
#include "skills/traits/general/basic_attack_stun.h"
#include "skills/traits/general/battle_behavior.h"
#include "skills/traits/general/character_stat.h"
#include "skills/traits/general/nearest_dual_shot.h"
#include "skills/traits/general/retaliate_stun.h"
#include "skills/traits/general/target_max_health_damage.h"
#include "skills/traits/tuning/cast_parameter_traits.h"
#include "skills/traits/tuning/focused_rhythm_trait.h"
#include "skills/traits/tuning/guardian_protection_trait.h"
#include "skills/traits/tuning/summon_traits.h"

// One statement for each folder.
void RegisterTraitClasses() {
  // The after_cast folder: nine headers and nine classes. The names begin with the skill they
  // belong to or with PrimarySkill, so their order differs from that of the includes.
  Definitions::Register<AcidBombAttackDebuffTraitSO, AcidBombDamageOverTimeTraitSO,
                        ExplosiveChargeAttackSpeedDebuffTraitSO, ExplosiveChargePhysicalResistDebuffTraitSO,
                        PrimarySkillApplyStatModifierTraitSO, PrimarySkillCooldownReduceOnCriticalHealTraitSO,
                        PrimarySkillExecuteThresholdTraitSO, PrimarySkillHealResistBuffTraitSO,
                        PrimarySkillRefreshCooldownOnKillTraitSO>();
  // The before_cast folder, with seven headers and seven classes.
  Definitions::Register<PrimarySkillCooldownMultiplierTraitSO, PrimarySkillDualCastTraitSO,
                        PrimarySkillIgnoreMagicalResistTraitSO, PrimarySkillIgnorePhysicalResistTraitSO,
                        PrimarySkillLowHealthHealBonusTraitSO, PrimarySkillManaCostMultiplierTraitSO,
                        PrimarySkillTargetPolicyTraitSO>();
  // The death folder. Both classes react to a death, one with a revive and the other with a spawn.
  Definitions::Register<DelayedReviveOnDeathTraitSO, EnemyDeathSpawnTraitSO>();
  // The equipment folder, with one class for each of the six kinds of item.
  Definitions::Register<AccessoryExclusiveTraitSO, BagExclusiveTraitSO, BeltExclusiveTraitSO,
                        HelmetExclusiveTraitSO, VestExclusiveTraitSO, WeaponExclusiveTraitSO>();
  // The fortify folder. WhileStateHitTraitSO and the template under it are bases for other traits
  // and aren't listed, while PrimarySkillReflectDamageWhileStateTraitSO, which derives from them,
  // is.
  Definitions::Register<PrimarySkillAreaAttackSpeedDebuffTraitSO, PrimarySkillBuffCasterStatWhileStateTraitSO,
                        PrimarySkillCritDamageResistTraitSO, PrimarySkillEmergencyHealOnLowHealthTraitSO,
                        PrimarySkillReflectDamageWhileStateTraitSO>();
  // The general folder. Two names differ from their headers:
  // BasicAttackTargetMaxHealthDamageTraitSO comes from target_max_health_damage.h and
  // NearestDualBasicAttackTraitSO from nearest_dual_shot.h.
  Definitions::Register<BasicAttackStunTraitSO, BasicAttackTargetMaxHealthDamageTraitSO,
                        BattleBehaviorTraitSO, CharacterStatTraitSO, NearestDualBasicAttackTraitSO,
                        RetaliateStunTraitSO>();
  // The tuning folder. Its headers can hold several classes, so four includes yield thirteen
  // names: six from cast_parameter_traits.h, five from summon_traits.h and one from each of the
  // other two. Check the list, not just the includes, after adding a class to such a header.
  Definitions::Register<AcidBombProjectileCountTraitSO, ExplosiveChargeCenterDamageTraitSO,
                        ExplosiveChargeCrossRangeTraitSO, ExplosiveChargeDiagonalTraitSO,
                        ExplosiveChargeSplashDamageTraitSO, PrimarySkillDurationBonusTraitSO,
                        FocusedRhythmTraitSO, GuardianProtectionTraitSO, PrimarySkillSummonCountTraitSO,
                        PrimarySkillSummonEntryResistTraitSO, PrimarySkillSummonHitDodgeDebuffTraitSO,
                        PrimarySkillSummonOwnerManaRestoreTraitSO, PrimarySkillSummonStatScaleTraitSO>();
}
