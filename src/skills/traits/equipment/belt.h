/*
 * Describes a belt trait whose settings cover dodging, the opening of a battle and two stat caps.
 * The start hook handles the boost, while the hooks around a hit first raise its dodge cap bonus
 * and later read whether it was dodged. Only the settings of the selected effect matter.
 */
#pragma once
#include <string>
#include "skills/traits/equipment/exclusive_trait.h"

enum class BeltExclusiveTraitType {
  RestoreManaOnDodge,
  OpeningAttackBoost,
  CriticalDamageCapIncrease,
  DodgeCapIncrease
};
ENUM_NAMES(BeltExclusiveTraitType, RestoreManaOnDodge, OpeningAttackBoost, CriticalDamageCapIncrease,
           DodgeCapIncrease)

// Belts reward dodges, strengthen the first seconds of a battle, or raise a cap.
struct BeltExclusiveTraitSO : ExclusiveTraitSO {
  using enum BeltExclusiveTraitType;
  BeltExclusiveTraitType effectType = RestoreManaOnDodge;
  // A share of mana rather than a flat amount, restored for each dodged hit.
  float dodgeManaRestorePercent = 0.03f;
  float openingAttackBoostPercent = 0.2f;
  // Has no effect on how often the boost comes: it is started only by OnBattleStarted.
  float openingAttackBoostDurationSeconds = 3;
  float criticalDamageCapBonus = 0.5f;
  float dodgeCapBonus = 0.1f;

  float GetDodgeRateCapBonus(const CharacterRuntime&) const override;
  float GetCriticalDamageCapBonus(const CharacterRuntime&) const override;
  void OnBattleStarted(CharacterRuntime& runtime) const override;
  void OnBeforeTakeDamage(CharacterRuntime& runtime, DamageInfo& info) const override;
  void OnAfterTakeDamage(CharacterRuntime& runtime, const DamageInfo&,
                         const DamageResult& result) const override;

  FIELDS_AFTER(ExclusiveTraitSO, effectType, dodgeManaRestorePercent, openingAttackBoostPercent,
               openingAttackBoostDurationSeconds, criticalDamageCapBonus, dodgeCapBonus)

 private:
  // Includes traitId so that boosts from belts with different trait ids keep separate modifiers.
  std::string GetOpeningAttackBoostSourceId() const { return traitId + "|OpeningAttackBoost"; }
};
