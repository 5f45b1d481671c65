/*
 * Sums up the carrier's guardian traits for the protection skill and keeps the allies' offense
 * buff in step with the guardian's life. The tick refreshes the buff; death, removal and the end
 * of battle withdraw it. The skill module does the actual buff work.
 */
#include "skills/traits/tuning/guardian_protection_trait.h"

#include "skills/modules/hero/guardian_protection.h"

GuardianTraitTotals GuardianProtectionTraitSO::ResolveTraitTotals(const CharacterRuntime& carrier) {
  using enum GuardianProtectionTraitEffect;
  GuardianTraitTotals totals;
  for (const GuardianProtectionTraitSO* trait : CountedTraits<GuardianProtectionTraitSO>(carrier)) {
    switch (trait->effect) {
      case SharedDamageReduction:
        totals.sharedDamageReduction += trait->Amount();
        break;
      case ShareRatioBonus:
        // Ratios add up without a cap here: two traits of 0.15 give 0.3.
        totals.shareRatioBonus += trait->Amount();
        break;
      case DurationBonus:
        totals.durationBonus += trait->Amount();
        break;
      case AdditionalProtectedTarget:
        // Targets are counted in whole numbers, so this uses WholeAmount.
        totals.additionalProtectedTargets += trait->WholeAmount();
        break;
      case ActiveHealBonus:
        totals.activeHealBonus += trait->Amount();
        break;
      case ProtectedOffenseBonus:
        // Unlike the others, this bonus doesn't stack; the strongest trait wins.
        totals.protectedOffenseBonus = std::max(totals.protectedOffenseBonus, trait->Amount());
        break;
    }
  }
  return totals;
}

// Traits with another effect skip the refresh.
void GuardianProtectionTraitSO::OnBattleTick(CharacterRuntime& runtime, float) const {
  if (GrantsOffenseBuff()) GuardianProtectionSkillModuleSO::RefreshProtectedOffenseBuffs(runtime);
}

// A dead guardian isn't ticked, so its buff is withdrawn here. After a revive the tick restores it.
void GuardianProtectionTraitSO::OnAfterTakeDamage(CharacterRuntime& runtime, const DamageInfo&,
                                                  const DamageResult&) const {
  if (!runtime.IsAlive()) ClearOffenseBuffs(runtime);
}

// The effect test keeps the removal of, say, a duration trait from taking away a buff that another
// trait still grants.
void GuardianProtectionTraitSO::ClearOffenseBuffs(const CharacterRuntime& runtime) const {
  if (GrantsOffenseBuff()) GuardianProtectionSkillModuleSO::ClearProtectedOffenseBuffs(runtime);
}
