/*
 * Calculates a character's stats from base values and modifiers and keeps current health and mana
 * within their maxima. A stat stores its modifiers in a list and works out its value anew at each
 * read, so there is no cached result to refresh. CharacterStats applies expiry and bulk removal to
 * its stats through ForEachStat, and several of these operations clamp the current values
 * afterwards. The caps on critical and dodge values are applied in separate getters, so GetValue
 * can exceed them.
 */
#include "characters/character_stats.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "characters/character_template.h"
#include "engine/core/text.h"

// remainingDuration is left out on purpose of matching: a temporary modifier that has already run
// for a while still equals the one it was added from, and RemoveModifier can find it.
bool StatModifier::operator==(const StatModifier& other) const {
  return value == other.value && type == other.type && duration == other.duration &&
         sourceType == other.sourceType && sourceID == other.sourceID && cleanupPolicy == other.cleanupPolicy;
}

CharacterStat::CharacterStat(float baseValue, CharacterStatCalculationMode mode, StatType type,
                             std::shared_ptr<const ModifierAdded> onModifierAdded)
    : baseValue(baseValue), mode_(mode), type_(type), onModifierAdded_(std::move(onModifierAdded)) {}

namespace {
// Whole stats are rounded to integers and apply percentages to the base alone. Fraction stats
// apply them to base plus flat and keep decimals.
constexpr auto Whole = CharacterStatCalculationMode::PercentOnBaseOnly;
constexpr auto Fraction = CharacterStatCalculationMode::MultiplyAll;
}  // namespace

// The listener is wrapped once and shared by the stats; an empty one becomes a null pointer, which
// AddModifier tests. Members are initialised in the order the class declares them, so
// onModifierAdded_ has to be declared ahead of the stats that receive it.
CharacterStats::CharacterStats(const CharacterStatTemplateSO& base,
                               CharacterStat::ModifierAdded onModifierAdded)
    : onModifierAdded_(onModifierAdded
                           ? std::make_shared<const CharacterStat::ModifierAdded>(std::move(onModifierAdded))
                           : nullptr),
      maxHealth(base.baseMaxHealth, Whole, StatType::MaxHealth, onModifierAdded_),
      maxMana(base.baseMaxMana, Whole, StatType::MaxMana, onModifierAdded_),
      attack(base.baseAttack, Whole, StatType::Attack, onModifierAdded_),
      intelligence(base.baseIntelligence, Whole, StatType::Intelligence, onModifierAdded_),
      attackSpeed(base.baseAttackInterval, Whole, StatType::AttackInterval, onModifierAdded_),
      attackSpeedMultiplier(base.baseAttackSpeedMultiplier, Fraction, StatType::AttackSpeedMultiplier,
                            onModifierAdded_),
      speed(base.baseSpeed, Whole, StatType::AttackInterval, onModifierAdded_),
      criticalRate(base.baseCriticalRate, Fraction, StatType::CriticalRate, onModifierAdded_),
      criticalDamage(base.baseCriticalDamage, Fraction, StatType::CriticalDamage, onModifierAdded_),
      lifeSteal(base.baseLifeSteal, Fraction, StatType::LifeSteal, onModifierAdded_),
      magicResist(base.baseMagicResist, Whole, StatType::MagicResist, onModifierAdded_),
      physicalResist(base.basePhysicalResist, Whole, StatType::PhysicalResist, onModifierAdded_),
      dodgeRate(base.baseDodgeRate, Fraction, StatType::DodgeRate, onModifierAdded_),
      attackRange(float(base.baseAttackRange), Whole, StatType::AttackRange, onModifierAdded_),
      moveRange(float(base.baseMoveRange), Whole, StatType::MoveRange, onModifierAdded_) {
  Refill();
}

// The base with the modifiers that pass the filter.
template <class Filter>
static float CalculateValue(const CharacterStat& stat, Filter counts) {
  float flat = 0, percent = 0;
  for (const StatModifier& modifier : stat.StatModifiers()) {
    if (!counts(modifier)) continue;
    if (modifier.type == StatModType::Flat) flat += modifier.value;
    if (modifier.type == StatModType::Percent) percent += modifier.value;
  }
  // Percentages add up first and then scale the flat part as well: base 0.2, flat 0.1 and percent
  // 0.5 give 0.3 * 1.5 = 0.45.
  if (stat.CalculationMode() == Fraction) return RoundTo((stat.baseValue + flat) * (1 + percent), 4);
  // Here the flat part is not scaled: base 100, flat 10 and percent 0.25 give 10 + 100 + 25 = 135.
  // A half goes to the even neighbour, so 12.5 becomes 12.
  return std::nearbyint(flat + stat.baseValue + percent * stat.baseValue);  // halves to even
}

float CharacterStat::GetValue() const {
  return CalculateValue(*this, [](const StatModifier&) { return true; });
}

// The base value is included, so the result is not the source type's share alone. Subtract
// baseValue to get that, allowing for the rounding.
float CharacterStat::GetValueWithSourceType(StatModSourceType sourceType) const {
  return CalculateValue(*this, [&](const StatModifier& m) { return m.sourceType == sourceType; });
}

void CharacterStat::AddModifier(StatModifier modifier) {
  // The listener may rebuild the stats, and this one with them.
  const auto listener = onModifierAdded_;
  const StatType type = type_;
  modifiers_.push_back(modifier);
  // The modifier is stored by now, so the listener sees the new value. It is handed local copies,
  // and no member is touched after the call, since this stat may have been replaced by then.
  if (listener) (*listener)(type, modifier);
}

// Removes the first equal modifier. Of two identical ones the second stays in force until it is
// removed by a call of its own.
bool CharacterStat::RemoveModifier(const StatModifier& modifier) {
  const auto found = std::ranges::find(modifiers_, modifier);
  if (found == modifiers_.end()) return false;
  modifiers_.erase(found);
  return true;
}

bool CharacterStat::RemoveAllModifiersFromSource(std::string_view sourceID) {
  return std::erase_if(modifiers_, [&](const StatModifier& m) { return m.sourceID == sourceID; }) > 0;
}

bool CharacterStat::RemoveModifiersByCleanupPolicy(StatModCleanupPolicy policy) {
  return std::erase_if(modifiers_, [&](const StatModifier& m) { return m.cleanupPolicy == policy; }) > 0;
}

bool CharacterStat::RemoveModifiersBySourceType(StatModSourceType sourceType) {
  return std::erase_if(modifiers_, [&](const StatModifier& m) { return m.sourceType == sourceType; }) > 0;
}

void CharacterStat::UpdateTemporaryModifiers(float deltaTime) {
  std::erase_if(modifiers_, [&](StatModifier& modifier) {
    if (modifier.duration != StatModDuration::Temporary) return false;
    modifier.remainingDuration -= deltaTime;
    // A modifier ends on reaching zero: with 0.5 seconds left, a tick of 0.5 removes it.
    return modifier.remainingDuration <= 0;
  });
}

// The one list of stats that the bulk operations walk through. A stat missing here would keep its
// temporary modifiers for good and ignore removal by source, type or policy.
template <class Stats, class Action>
void CharacterStats::ForEachStat(Stats& stats, Action action) {
  using S = CharacterStats;
  for (CharacterStat S::*stat :
       {&S::maxHealth, &S::maxMana, &S::attack, &S::intelligence, &S::attackSpeed, &S::attackSpeedMultiplier,
        &S::speed, &S::criticalRate, &S::criticalDamage, &S::lifeSteal, &S::magicResist, &S::physicalResist,
        &S::dodgeRate, &S::attackRange, &S::moveRange})
    action(stats.*stat);
}

const CharacterStat* CharacterStats::GetStat(StatType type) const {
  switch (type) {
    case StatType::MaxHealth:
      return &maxHealth;
    case StatType::MaxMana:
      return &maxMana;
    case StatType::Attack:
      return &attack;
    // Defense is a second name for physical resistance, so a modifier added under either type
    // lands in the same stat.
    case StatType::Defense:
      return &physicalResist;
    case StatType::AttackSpeedMultiplier:
      return &attackSpeedMultiplier;
    case StatType::AttackInterval:
      return &attackSpeed;
    case StatType::CriticalRate:
      return &criticalRate;
    case StatType::CriticalDamage:
      return &criticalDamage;
    case StatType::LifeSteal:
      return &lifeSteal;
    case StatType::MagicResist:
      return &magicResist;
    case StatType::PhysicalResist:
      return &physicalResist;
    case StatType::DodgeRate:
      return &dodgeRate;
    case StatType::Intelligence:
      return &intelligence;
    case StatType::AttackRange:
      return &attackRange;
    case StatType::MoveRange:
      return &moveRange;
  }
  // Reached for a value outside the cases above, so callers have to be ready for null.
  return nullptr;
}

CharacterStat* CharacterStats::GetStat(StatType type) {
  // Casting const away is fine because this overload runs on a non-const object; it saves a second
  // copy of the switch.
  return const_cast<CharacterStat*>(std::as_const(*this).GetStat(type));
}

// The three capped types use the standard caps with no bonus. Bonuses that belong to a particular
// character are not known here, so its own getters may return more.
float CharacterStats::GetCappedStatValue(StatType type) const {
  switch (type) {
    case StatType::CriticalRate:
      return GetEffectiveCriticalRate(0);
    case StatType::CriticalDamage:
      return GetEffectiveCriticalDamageMultiplier(0);
    case StatType::DodgeRate:
      return GetEffectiveDodgeRate(0, 0);
    default:
      break;
  }
  const CharacterStat* stat = GetStat(type);
  return stat ? stat->GetValue() : 0;
}

float CharacterStats::GetCriticalRateCap(float capBonus) {
  // A negative bonus counts as 0, so it can't push the cap below the standard one.
  return MaxCriticalRate + std::max(capBonus, 0.0f);
}

float CharacterStats::GetCriticalDamageCap(float capBonus) {
  return MaxCriticalDamageMultiplier + std::max(capBonus, 0.0f);
}

float CharacterStats::GetEffectiveCriticalRate(float capBonus) const {
  return std::clamp(criticalRate.GetValue(), 0.0f, GetCriticalRateCap(capBonus));
}

float CharacterStats::GetEffectiveCriticalDamageMultiplier(float capBonus) const {
  // The floor of 1 keeps a critical hit from being weaker than a normal one, however large the
  // reductions are.
  return std::clamp(criticalDamage.GetValue(), 1.0f, GetCriticalDamageCap(capBonus));
}

float CharacterStats::GetEffectiveDodgeRate(float bonusRate, float capBonus) const {
  // bonusRate is added before clamping and so can't lift the rate over the cap; that takes
  // capBonus. A rate of 0.3 with a bonus of -0.5 ends at 0.
  return std::clamp(dodgeRate.GetValue() + bonusRate, 0.0f, MaxDodgeRate + std::max(capBonus, 0.0f));
}

void CharacterStats::Heal(float amount) {
  // Overflow is lost: 90 of 100 healed by 25 gives 100. The life flag is kept elsewhere, so this
  // doesn't revive.
  currentHealth = std::min(maxHealth.GetValue(), currentHealth + amount);
}

// All or nothing: with 30 mana a cost of 30 succeeds and leaves 0, while a cost of 31 fails and
// takes nothing.
bool CharacterStats::ConsumeMana(float amount) {
  if (amount > currentMana) return false;
  currentMana -= amount;
  return true;
}

void CharacterStats::RestoreMana(float amount) {
  currentMana = std::min(maxMana.GetValue(), currentMana + amount);
}

void CharacterStats::Refill() {
  currentHealth = maxHealth.GetValue();
  currentMana = maxMana.GetValue();
}

void CharacterStats::UpdateTemporaryModifiers(float deltaTime) {
  ForEachStat(*this, [&](CharacterStat& stat) { stat.UpdateTemporaryModifiers(deltaTime); });
  // An expired bonus may have lowered a maximum below the current value.
  ClampCurrentValues();
}

void CharacterStats::RemoveAllModifiersFromSource(std::string_view sourceID) {
  ForEachStat(*this, [&](CharacterStat& stat) { stat.RemoveAllModifiersFromSource(sourceID); });
}

void CharacterStats::RemoveModifiersByCleanupPolicy(StatModCleanupPolicy policy) {
  ForEachStat(*this, [&](CharacterStat& stat) { stat.RemoveModifiersByCleanupPolicy(policy); });
  ClampCurrentValues();
}

void CharacterStats::RemoveModifiersBySourceType(StatModSourceType sourceType) {
  RemoveModifiersBySourceTypeUnclamped(sourceType);
  ClampCurrentValues();
}

// For callers that remove modifiers and add them again in one go. At 120 of 120 health with 20
// from the removed source, clamping in between would cut health to 100 and it would stay there
// after the bonus returned.
void CharacterStats::RemoveModifiersBySourceTypeUnclamped(StatModSourceType sourceType) {
  ForEachStat(*this, [&](CharacterStat& stat) { stat.RemoveModifiersBySourceType(sourceType); });
}

// Lowers values that exceed their maximum and leaves the others alone; a raised maximum doesn't
// fill them up.
void CharacterStats::ClampCurrentValues() {
  currentHealth = std::min(currentHealth, maxHealth.GetValue());
  currentMana = std::min(currentMana, maxMana.GetValue());
}
