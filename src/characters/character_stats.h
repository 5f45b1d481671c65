#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "basics/character_types.h"
#include "basics/damage.h"

struct CharacterStatTemplateSO;

// One change to one stat. Percent values are fractions of the base: 0.1 is +10 %.
struct StatModifier {
  float value = 0;
  StatModType type = StatModType::Flat;
  StatModDuration duration = StatModDuration::Permanent;
  StatModSourceType sourceType = StatModSourceType::Equipment;
  std::string sourceID;  // modifiers of one source are removed together
  float remainingDuration = 0;
  StatModCleanupPolicy cleanupPolicy = StatModCleanupPolicy::None;

  // Ignores the remaining duration, so that a modifier can still be found after counting down.
  bool operator==(const StatModifier& other) const;
};

// A base value and its modifiers. The value is recomputed on every read.
class CharacterStat {
 public:
  // Called for every added modifier, with a copy that stays valid if the listener changes the stat.
  using ModifierAdded = std::function<void(StatType, const StatModifier&)>;

  CharacterStat(float baseValue, CharacterStatCalculationMode mode, StatType type,
                std::shared_ptr<const ModifierAdded> onModifierAdded = nullptr);

  float baseValue = 0;

  float GetValue() const;
  // The base with the modifiers of one kind of source only.
  float GetValueWithSourceType(StatModSourceType sourceType) const;
  StatType Type() const { return type_; }
  CharacterStatCalculationMode CalculationMode() const { return mode_; }
  const std::vector<StatModifier>& StatModifiers() const { return modifiers_; }

  void AddModifier(StatModifier modifier);
  bool RemoveModifier(const StatModifier& modifier);  // the first equal one
  bool RemoveAllModifiersFromSource(std::string_view sourceID);
  bool RemoveModifiersByCleanupPolicy(StatModCleanupPolicy policy);
  bool RemoveModifiersBySourceType(StatModSourceType sourceType);
  void UpdateTemporaryModifiers(float deltaTime);

 private:
  CharacterStatCalculationMode mode_;
  StatType type_;
  std::vector<StatModifier> modifiers_;
  std::shared_ptr<const ModifierAdded> onModifierAdded_;
};

// A character's fifteen stats with its current health and mana.
class CharacterStats {
 public:
  static constexpr float MaxCriticalRate = 0.7f;
  static constexpr float MaxDodgeRate = 0.45f;
  static constexpr float MaxCriticalDamageMultiplier = 3.0f;
  static constexpr int MinAttackRange = 1;
  static constexpr float PrimarySkillDodgeRateIgnorePercent = 0.8f;

  explicit CharacterStats(const CharacterStatTemplateSO& characterTemplate,
                          CharacterStat::ModifierAdded onModifierAdded = {});

 private:
  std::shared_ptr<const CharacterStat::ModifierAdded> onModifierAdded_;  // all stats below share it

 public:
  CharacterStat maxHealth, maxMana, attack, intelligence;
  CharacterStat attackSpeed;  // whole seconds between attacks; the multiplier fine-tunes it
  CharacterStat attackSpeedMultiplier;
  CharacterStat speed;  // no StatType selects it
  CharacterStat criticalRate, criticalDamage, lifeSteal;
  CharacterStat magicResist, physicalResist, dodgeRate;
  CharacterStat attackRange, moveRange;
  float currentHealth = 0, currentMana = 0;

  CharacterStat* GetStat(StatType type);  // null outside the enumeration
  const CharacterStat* GetStat(StatType type) const;
  float GetCappedStatValue(StatType type) const;  // with the base caps only

  // Rates within their caps; negative bonuses to a cap count as none.
  static float GetCriticalRateCap(float capBonus);
  static float GetCriticalDamageCap(float capBonus);
  float GetEffectiveCriticalRate(float capBonus) const;
  float GetEffectiveCriticalDamageMultiplier(float capBonus) const;
  float GetEffectiveDodgeRate(float bonusRate, float capBonus) const;

  void Heal(float amount);
  bool ConsumeMana(float amount);
  void RestoreMana(float amount);
  void Refill();  // health and mana to their maxima

  // Health and mana are clamped to a lowered maximum. RemoveAllModifiersFromSource and the Unclamped variant
  // leave that to the caller, which keeps their ratio.
  void UpdateTemporaryModifiers(float deltaTime);
  void RemoveAllModifiersFromSource(std::string_view sourceID);
  void RemoveModifiersByCleanupPolicy(StatModCleanupPolicy policy);
  void RemoveModifiersBySourceType(StatModSourceType sourceType);
  void RemoveModifiersBySourceTypeUnclamped(StatModSourceType sourceType);

  // The two steps of a hit. Between them a guardian may take its share of the rolled amount.
  DamageRollResult ResolveDamageRoll(const DamageInfo& info) const;  // dodge, then critical
  DamageResult ApplyResolvedDamage(const DamageInfo& info, const DamageRollResult& roll);
  float GetResistanceByDamageType(DamageType type) const;
  float GetEffectiveResistance(const DamageInfo& info) const;

 private:
  void ClampCurrentValues();
  template <class Stats, class Action>
  static void ForEachStat(Stats& stats, Action action);
};
