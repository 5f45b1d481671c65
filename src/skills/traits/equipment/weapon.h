/*
 * Defines the settings of a weapon trait and its hooks before and after a basic attack. Both hooks
 * receive the same kind of context, through which the selected effect passes its requests back to
 * the attack. The after-hook also gets the damage result, for effects that depend on how the hit
 * went.
 */
#pragma once
#include <string>
#include "skills/traits/equipment/exclusive_trait.h"

enum class WeaponExclusiveTraitType {
  ReduceManaCost,
  DoubleShot,
  ArmorBreak,
  ChainShot,
  BonusEliteBossDamage,
  Knockback
};
ENUM_NAMES(WeaponExclusiveTraitType, ReduceManaCost, DoubleShot, ArmorBreak, ChainShot, BonusEliteBossDamage,
           Knockback)

// Weapons change the wearer's basic attacks.
struct WeaponExclusiveTraitSO : ExclusiveTraitSO {
  using enum WeaponExclusiveTraitType;
  WeaponExclusiveTraitType effectType = ReduceManaCost;
  float procChance = 0.1f;  // of DoubleShot, ArmorBreak and Knockback
  // A flat amount of mana; a negative setting answers as 0 and cannot make attacks dearer.
  float manaCostReduction = 2;
  // One end of the range for a random draw made on each successful break. The order of the two
  // ends does not matter.
  float physicalResistReductionPercentMin = 0.1f;
  float physicalResistReductionPercentMax = 0.2f;
  float armorBreakDurationSeconds = 3;
  // Scales chain shots only; the repeated shot of DoubleShot ignores it.
  float followUpDamageMultiplier = 0.5f;
  // Added to 1 to form a factor, so 0.1 gives 1.1 times the damage.
  float eliteBossDamageBonusPercent = 0.1f;
  int knockbackDistance = 1;

  float GetBasicAttackManaCostFlatReduction(const CharacterRuntime&) const override;
  void OnBeforeBasicAttack(CharacterRuntime&, BasicAttackTraitContext& context) const override;
  void OnAfterBasicAttack(CharacterRuntime&, BasicAttackTraitContext& context,
                          const DamageResult& result) const override;

  FIELDS_AFTER(ExclusiveTraitSO, effectType, procChance, manaCostReduction, physicalResistReductionPercentMin,
               physicalResistReductionPercentMax, armorBreakDurationSeconds, followUpDamageMultiplier,
               eliteBossDamageBonusPercent, knockbackDistance)

 private:
  void TryRequestDoubleShot(BasicAttackTraitContext& context) const;
  void TryRequestChainShot(BasicAttackTraitContext& context) const;
  void ApplyEliteBossDamageBonus(BasicAttackTraitContext& context) const;
  void TryApplyArmorBreak(const BasicAttackTraitContext& context, const DamageResult& result) const;
  void TryRequestKnockback(BasicAttackTraitContext& context, const DamageResult& result) const;
  // Names the attacker: its own breaks replace each other, those of different attackers stack.
  std::string BuildArmorBreakSourceId(const BasicAttackTraitContext& context) const;
};
