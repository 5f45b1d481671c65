/*
 * Declares one trait type for five accessory effects, chosen by effectType. All settings sit side
 * by side, but only those of the chosen effect matter. The public hooks filter by effect and the
 * private helpers do the work, so a helper expects its caller to have checked the effect.
 */
#pragma once
#include <string>
#include "engine/core/name.h"
#include "skills/traits/equipment/exclusive_trait.h"

// Each hook tests for particular values, so a new one does nothing until a hook handles it.
enum class AccessoryExclusiveTraitType {
  LowManaRestoreOnce,
  KillAttackSpeedBoost,
  MissingHealthDamageBoost,
  CriticalDamageCapIncrease,
  CriticalRateCapIncrease
};
// Repeats the enum's names in the same order; keep the two in step.
ENUM_NAMES(AccessoryExclusiveTraitType, LowManaRestoreOnce, KillAttackSpeedBoost, MissingHealthDamageBoost,
           CriticalDamageCapIncrease, CriticalRateCapIncrease)

// Accessories restore mana once, reward kills and wounds, or raise a critical cap.
struct AccessoryExclusiveTraitSO : ExclusiveTraitSO {
  using enum AccessoryExclusiveTraitType;
  AccessoryExclusiveTraitType effectType = LowManaRestoreOnce;
  // A share of maximum mana; reaching it exactly is enough.
  float manaThreshold = 0.3f;
  float manaRestorePercent = 0.3f;
  float killAttackSpeedBonusPercent = 0.25f;
  float killAttackSpeedDurationSeconds = 5;
  // The bonus approached as health nears zero; at full health it is 0.
  float maxMissingHealthDamageBonusPercent = 0.3f;
  // Added to the cap on critical damage, not to the critical damage itself.
  float criticalDamageCapBonus = 0.5f;
  float criticalRateCapBonus = 0.1f;

  float GetCriticalDamageCapBonus(const CharacterRuntime&) const override;
  float GetCriticalRateCapBonus(const CharacterRuntime&) const override;
  void OnBattleTick(CharacterRuntime& runtime, float) const override;
  void OnBeforeBasicAttack(CharacterRuntime& runtime, BasicAttackTraitContext& context) const override;
  void OnBeforePrimarySkillCast(CharacterRuntime& runtime, SkillContext& context) const override;
  void OnKilledTarget(CharacterRuntime& runtime, CharacterRuntime&, SkillContext&,
                      const DamageResult&) const override;
  void OnKilledTargetByBasicAttack(CharacterRuntime& runtime, CharacterRuntime&, BasicAttackTraitContext&,
                                   const DamageResult&) const override;

  FIELDS_AFTER(ExclusiveTraitSO, effectType, manaThreshold, manaRestorePercent, killAttackSpeedBonusPercent,
               killAttackSpeedDurationSeconds, maxMissingHealthDamageBonusPercent, criticalDamageCapBonus,
               criticalRateCapBonus)

 private:
  void TryRestoreLowManaOnce(CharacterRuntime& runtime) const;
  void ApplyKillAttackSpeedBuff(CharacterRuntime& runtime) const;
  float GetMissingHealthDamageBonus(const CharacterRuntime& runtime) const;
  // Built from traitId alone, so two copies of one trait on a character share a single restore per
  // battle.
  Name GetLowManaRestoreConsumedStateKey() const { return traitId + "|LowManaRestoreConsumed"; }
  // Copies with the same traitId share this id as well, and so the same buff.
  std::string GetKillAttackSpeedBuffSourceId() const { return traitId + "|KillAttackSpeedBuff"; }
};
