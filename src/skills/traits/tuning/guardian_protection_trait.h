/*
 * Declares a guardian trait that has two roles: its value feeds the totals, and its hooks maintain
 * a buff on allies if its effect is ProtectedOffenseBonus. For the other effects the hooks do
 * nothing.
 */
#pragma once
#include <string>

#include "skills/traits/tuning/totalled_trait.h"

// A new effect needs an entry here, in the name list below, in the totals and in the switch that
// fills them.
enum class GuardianProtectionTraitEffect {
  SharedDamageReduction,
  ShareRatioBonus,
  DurationBonus,
  AdditionalProtectedTarget,
  ActiveHealBonus,
  ProtectedOffenseBonus
};
ENUM_NAMES(GuardianProtectionTraitEffect, SharedDamageReduction, ShareRatioBonus, DurationBonus,
           AdditionalProtectedTarget, ActiveHealBonus, ProtectedOffenseBonus)

// None is negative.
struct GuardianTraitTotals {
  // Starts at 0, so a guardian without such traits gets no bonus.
  float sharedDamageReduction = 0, shareRatioBonus = 0, durationBonus = 0;
  float activeHealBonus = 0, protectedOffenseBonus = 0;
  int additionalProtectedTargets = 0;
};

// Tunes a guardian's protection. The hooks keep the allies' offense buff current.
struct GuardianProtectionTraitSO : TotalledTraitSO {
  // Overrides the inherited default of value.
  GuardianProtectionTraitSO() { value = 0.15f; }

  GuardianProtectionTraitEffect effect = GuardianProtectionTraitEffect::SharedDamageReduction;

  static GuardianTraitTotals ResolveTraitTotals(const CharacterRuntime& carrier);

  void OnBattleTick(CharacterRuntime& runtime, float deltaTime) const override;
  void OnAfterTakeDamage(CharacterRuntime& runtime, const DamageInfo&, const DamageResult&) const override;
  // Without this the allies could keep the buff after the trait is gone.
  void OnRemoved(CharacterRuntime& runtime, const std::string&) const override { ClearOffenseBuffs(runtime); }
  // Runs even if the guardian survived, a case the damage hook doesn't cover.
  void OnBattleEnded(CharacterRuntime& runtime) const override { ClearOffenseBuffs(runtime); }

  FIELDS_AFTER(TotalledTraitSO, effect)

 private:
  // The one test that both the refresh and the clearing use, so they stay paired.
  bool GrantsOffenseBuff() const { return effect == GuardianProtectionTraitEffect::ProtectedOffenseBonus; }
  void ClearOffenseBuffs(const CharacterRuntime& runtime) const;
};
