#include "characters/character_stats.h"

#include "characters/character_template.h"
#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

CharacterStat::CharacterStat(float baseValue, CharacterStatCalculationMode mode, StatType type,
                             std::shared_ptr<const ModifierAdded> onModifierAdded)
    : baseValue(baseValue), mode_(mode), type_(type), onModifierAdded_(std::move(onModifierAdded)) {}

namespace {
constexpr auto Whole = CharacterStatCalculationMode::PercentOnBaseOnly;
constexpr auto Fraction = CharacterStatCalculationMode::MultiplyAll;
}  // namespace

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

float CharacterStat::GetValue() const { Unwritten("CharacterStat::GetValue"); }
float CharacterStat::GetValueWithSourceType(StatModSourceType sourceType) const {
  Unwritten("CharacterStat::GetValueWithSourceType");
}
void CharacterStat::AddModifier(StatModifier modifier) { Unwritten("CharacterStat::AddModifier"); }
bool CharacterStat::RemoveModifier(const StatModifier& modifier) {
  Unwritten("CharacterStat::RemoveModifier");
}
bool CharacterStat::RemoveAllModifiersFromSource(std::string_view sourceID) {
  Unwritten("CharacterStat::RemoveAllModifiersFromSource");
}
bool CharacterStat::RemoveModifiersByCleanupPolicy(StatModCleanupPolicy policy) {
  Unwritten("CharacterStat::RemoveModifiersByCleanupPolicy");
}
bool CharacterStat::RemoveModifiersBySourceType(StatModSourceType sourceType) {
  Unwritten("CharacterStat::RemoveModifiersBySourceType");
}
void CharacterStat::UpdateTemporaryModifiers(float deltaTime) {
  Unwritten("CharacterStat::UpdateTemporaryModifiers");
}
CharacterStat* CharacterStats::GetStat(StatType type) { Unwritten("CharacterStats::GetStat"); }
const CharacterStat* CharacterStats::GetStat(StatType type) const { Unwritten("CharacterStats::GetStat"); }
float CharacterStats::GetCappedStatValue(StatType type) const {
  Unwritten("CharacterStats::GetCappedStatValue");
}
float CharacterStats::GetCriticalRateCap(float capBonus) { Unwritten("CharacterStats::GetCriticalRateCap"); }
float CharacterStats::GetCriticalDamageCap(float capBonus) {
  Unwritten("CharacterStats::GetCriticalDamageCap");
}
float CharacterStats::GetEffectiveCriticalRate(float capBonus) const {
  Unwritten("CharacterStats::GetEffectiveCriticalRate");
}
float CharacterStats::GetEffectiveCriticalDamageMultiplier(float capBonus) const {
  Unwritten("CharacterStats::GetEffectiveCriticalDamageMultiplier");
}
float CharacterStats::GetEffectiveDodgeRate(float bonusRate, float capBonus) const {
  Unwritten("CharacterStats::GetEffectiveDodgeRate");
}
void CharacterStats::Heal(float amount) { Unwritten("CharacterStats::Heal"); }
bool CharacterStats::ConsumeMana(float amount) { Unwritten("CharacterStats::ConsumeMana"); }
void CharacterStats::RestoreMana(float amount) { Unwritten("CharacterStats::RestoreMana"); }
void CharacterStats::Refill() { Unwritten("CharacterStats::Refill"); }
void CharacterStats::UpdateTemporaryModifiers(float deltaTime) {
  Unwritten("CharacterStats::UpdateTemporaryModifiers");
}
void CharacterStats::RemoveAllModifiersFromSource(std::string_view sourceID) {
  Unwritten("CharacterStats::RemoveAllModifiersFromSource");
}
void CharacterStats::RemoveModifiersByCleanupPolicy(StatModCleanupPolicy policy) {
  Unwritten("CharacterStats::RemoveModifiersByCleanupPolicy");
}
void CharacterStats::RemoveModifiersBySourceType(StatModSourceType sourceType) {
  Unwritten("CharacterStats::RemoveModifiersBySourceType");
}
void CharacterStats::ClampCurrentValues() { Unwritten("CharacterStats::ClampCurrentValues"); }
