/*
 * Holds the settings of a bag trait and the hooks that read them. The hooks are const and get the
 * character or cast they act on as an argument, so battle changes go there and not into these
 * settings. effectType decides which amount counts, and both after-hooks feed the private restore
 * method.
 */
#pragma once
#include "skills/traits/equipment/exclusive_trait.h"

enum class BagExclusiveTraitType {
  SearchDropRarityBoost,
  PrimarySkillManaCostReduction,
  CriticalRateCapIncrease,
  RestoreManaOnCritical
};
ENUM_NAMES(BagExclusiveTraitType, SearchDropRarityBoost, PrimarySkillManaCostReduction,
           CriticalRateCapIncrease, RestoreManaOnCritical)

// Bags improve search drops, save or restore mana, or raise the critical rate's cap.
struct BagExclusiveTraitSO : ExclusiveTraitSO {
  using enum BagExclusiveTraitType;
  BagExclusiveTraitType effectType = SearchDropRarityBoost;
  // Read through BonusIf, so a negative offset counts as 0.
  int searchDropRarityTierOffsetBonus = 1;
  // Acts as a share of the current cost, unlike the flat restoreManaOnCritical.
  float primarySkillManaCostReductionPercent = 0.15f;
  // A negative value answers as 0, so this trait cannot lower the cap.
  float criticalRateCapBonus = 0.1f;
  float restoreManaOnCritical = 4;  // a flat amount

  int GetSearchDropRarityTierOffsetBonus(const CharacterRuntime&) const override;
  float GetCriticalRateCapBonus(const CharacterRuntime&) const override;
  void OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext& context) const override;
  void OnAfterBasicAttack(CharacterRuntime& runtime, BasicAttackTraitContext&,
                          const DamageResult& result) const override;
  void OnAfterPrimarySkillCast(CharacterRuntime& runtime, SkillContext&,
                               const DamageResult& result) const override;

  FIELDS_AFTER(ExclusiveTraitSO, effectType, searchDropRarityTierOffsetBonus,
               primarySkillManaCostReductionPercent, criticalRateCapBonus, restoreManaOnCritical)

 private:
  void TryRestoreManaOnCritical(CharacterRuntime& runtime, const DamageResult& result) const;
};
