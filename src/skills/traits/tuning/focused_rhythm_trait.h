/*
 * Declares one trait class whose effect field selects what its value means, and the totals that
 * the lightning code can ask for.
 */
#pragma once
#include "skills/traits/tuning/totalled_trait.h"

enum class FocusedRhythmTraitEffect {
  ManaRestoreOnLightningHit,
  LightningTriggerHitReduction,
  LightningDamageBonus,
  LightningRangeBonus,
  FocusedLightning,
  LightningJumpBonus
};
// Must list the same names as the enum; a new effect also needs a case in ResolveTraitTotals.
ENUM_NAMES(FocusedRhythmTraitEffect, ManaRestoreOnLightningHit, LightningTriggerHitReduction,
           LightningDamageBonus, LightningRangeBonus, FocusedLightning, LightningJumpBonus)

// None is negative.
struct FocusedRhythmTraitTotals {
  float manaRestorePerLightningHit = 0, lightningDamageBonus = 0, focusedLightningDamageBonus = 0;
  int triggerHitReduction = 0, lightningRangeBonus = 0, maxStackReduction = 0, lightningJumpBonus = 0;
};

// Tunes the chain lightning. FocusedLightning trades `value` speed stacks for `secondaryValue` more damage.
struct FocusedRhythmTraitSO : TotalledTraitSO {
  // Sets the inherited value, which therefore isn't a field here.
  FocusedRhythmTraitSO() { value = 0.2f; }

  FocusedRhythmTraitEffect effect = FocusedRhythmTraitEffect::LightningDamageBonus;
  // Read only for FocusedLightning.
  float secondaryValue = 0;

  // Computes the totals anew on each call and stores nothing.
  static FocusedRhythmTraitTotals ResolveTraitTotals(const CharacterRuntime& carrier);

  FIELDS_AFTER(TotalledTraitSO, effect, secondaryValue)
};
