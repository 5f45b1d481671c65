/*
 * Folds the carrier's counted rhythm traits into one set of totals, where some effects add up and
 * others keep the strongest.
 */
#include "skills/traits/tuning/focused_rhythm_trait.h"

FocusedRhythmTraitTotals FocusedRhythmTraitSO::ResolveTraitTotals(const CharacterRuntime& carrier) {
  using enum FocusedRhythmTraitEffect;
  FocusedRhythmTraitTotals totals;
  for (const FocusedRhythmTraitSO* trait : CountedTraits<FocusedRhythmTraitSO>(carrier)) {
    switch (trait->effect) {
      case ManaRestoreOnLightningHit:
        // Keeps the largest: amounts of 0.2 and 0.3 give 0.3, not 0.5.
        totals.manaRestorePerLightningHit = std::max(totals.manaRestorePerLightningHit, trait->Amount());
        break;
      case LightningTriggerHitReduction:
        totals.triggerHitReduction += trait->WholeAmount();
        break;
      case LightningDamageBonus:
        // Adds up, so the same two amounts give 0.5 here.
        totals.lightningDamageBonus += trait->Amount();
        break;
      case LightningRangeBonus:
        totals.lightningRangeBonus += trait->WholeAmount();
        break;
      case FocusedLightning:
        // The two halves of this effect are maximised separately, so the stack reduction may come
        // from one trait and the damage bonus from another.
        totals.maxStackReduction = std::max(totals.maxStackReduction, trait->WholeAmount());
        // A negative secondaryValue loses to the starting 0.
        totals.focusedLightningDamageBonus =
            std::max(totals.focusedLightningDamageBonus, trait->secondaryValue);
        break;
      case LightningJumpBonus:
        totals.lightningJumpBonus += trait->WholeAmount();
        break;
    }
  }
  return totals;
}
