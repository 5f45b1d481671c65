/*
 * Settles a hit in two steps. The roll decides dodge and critical and yields an incoming amount;
 * the apply step turns that into lost health through resistance and reduction. The hit pipeline
 * calls them in this order and may lower the rolled amount in between. Only the apply step changes
 * health.
 */
#include <algorithm>

#include "characters/character_runtime.h"
#include "characters/character_stats.h"
#include "engine/core/random.h"

DamageRollResult CharacterStats::ResolveDamageRoll(const DamageInfo& info) const {
  const float base = std::max(info.baseDamage, 0.0f);

  if (!info.isSharedDamage && base > 0 && info.type != DamageType::True) {
    float ignored = std::clamp(info.ignoreDodgeRatePercent, 0.0f, 1.0f);
    // The larger of the two shares counts, not their sum. A dodge rate of 0.4 with 0.25 ignored
    // leaves a chance of 0.3.
    if (info.isPrimarySkill) ignored = std::max(ignored, PrimarySkillDodgeRateIgnorePercent);
    const float dodge = GetEffectiveDodgeRate(info.targetBonusDodgeRate, info.targetDodgeRateCapBonus);
    if (Random::Chance(dodge * (1 - ignored))) {
      const float punishment = std::max(info.dodgeTriggeredDamageMultiplier, 0.0f);
      // With a punishment the dodge becomes a landed hit: isDodged stays unset, so damage is
      // applied, and the critical roll is skipped.
      if (punishment > 0) return {.incomingDamage = base * punishment, .dodgeTriggered = true};
      return {.incomingDamage = base, .isDodged = true, .dodgeTriggered = true};
    }
  }

  if (info.isSharedDamage || !info.canCrit) return {.incomingDamage = base};
  const CharacterRuntime* attacker = info.sourceRuntime.get();
  const float rateCap = GetCriticalRateCap(attacker ? attacker->GetCriticalRateCapBonus() : 0);
  // A forced critical skips the chance and its cap, but the cap on the multiplier still holds.
  if (!info.forceCritical && !Random::Chance(std::clamp(info.critChance, 0.0f, rateCap)))
    return {.incomingDamage = base};
  const float damageCap = GetCriticalDamageCap(attacker ? attacker->GetCriticalDamageCapBonus() : 0);
  return {.incomingDamage = base * std::clamp(info.critMultiplier, 1.0f, damageCap), .isCritical = true};
}

float CharacterStats::GetResistanceByDamageType(DamageType type) const {
  if (type == DamageType::Magical) return magicResist.GetValue();
  if (type == DamageType::Physical) return physicalResist.GetValue();
  return 0;
}

float CharacterStats::GetEffectiveResistance(const DamageInfo& info) const {
  const float resistance = GetResistanceByDamageType(info.type);
  if (resistance <= 0) return resistance;  // negative resistance is never ignored
  const float ignored =
      info.type == DamageType::Physical ? info.ignorePhysicalResistPercent : info.ignoreMagicalResistPercent;
  return resistance * (1 - std::clamp(ignored, 0.0f, 1.0f));
}

// A resistance of 100 halves the damage; a negative one adds its percentage.
static float Resist(float damage, float resistance) {
  return resistance >= 0 ? damage * (100 / (100 + resistance)) : damage * (1 - resistance / 100);
}

DamageResult CharacterStats::ApplyResolvedDamage(const DamageInfo& info, const DamageRollResult& roll) {
  DamageResult result{.incomingDamage = std::max(roll.incomingDamage, 0.0f),
                      .type = info.type,
                      .isDodged = roll.isDodged,
                      .dodgeTriggered = roll.dodgeTriggered,
                      .sourceId = info.sourceId};
  // A dodge ends here, before resistance and health are touched.
  if (roll.isDodged) return result;

  result.isCritical = roll.isCritical;
  result.appliedResistance = GetEffectiveResistance(info);
  if (result.incomingDamage > 0) {
    const float resisted = Resist(result.incomingDamage, result.appliedResistance);
    // Reduction acts on what resistance left: 100 damage against resistance 100 with a reduction
    // of 0.2 ends at 40.
    const float reduced = resisted * (1 - std::clamp(info.finalDamageReductionPercent, 0.0f, 1.0f));
    result.finalDamage = std::max(reduced, 1.0f);  // a landed hit deals at least 1
  }
  const float healthBefore = currentHealth;
  currentHealth = std::max(healthBefore - result.finalDamage, 0.0f);
  // Health actually lost, without overkill: 30 final damage on 10 health counts as 10.
  result.appliedDamage = std::max(healthBefore - currentHealth, 0.0f);
  return result;
}
