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
  std::string sourceID;  // all modifiers of one source leave together
  float remainingDuration = 0;
  StatModCleanupPolicy cleanupPolicy = StatModCleanupPolicy::None;

  // The time left is no part of it: whoever granted a modifier finds it again later.
  bool operator==(const StatModifier& other) const;
};

// A base value and the modifiers on it. Values are computed anew at every read.
class CharacterStat {
 public:
  // Hears of every added modifier; its copy stays valid whatever the listener does to the stat.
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
  static constexpr float PrimarySkillDodgeRateIgnorePercent = 0.8f;

  explicit CharacterStats(const CharacterStatTemplateSO& characterTemplate,
                          CharacterStat::ModifierAdded onModifierAdded = {});

 private:
  std::shared_ptr<const CharacterStat::ModifierAdded> onModifierAdded_;  // all stats below share it

 public:
  CharacterStat maxHealth, maxMana, attack, intelligence;
  CharacterStat attackSpeed;  // seconds between attacks, in whole numbers; fine tuning is the multiplier's
  CharacterStat attackSpeedMultiplier;
  CharacterStat speed;  // no StatType selects it
  CharacterStat criticalRate, criticalDamage, lifeSteal;
  CharacterStat magicResist, physicalResist, dodgeRate;
  CharacterStat attackRange, moveRange;
  float currentHealth = 0, currentMana = 0;

  CharacterStat* GetStat(StatType type);  // nothing outside the enumeration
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

  // Where a maximum falls, health and mana fall with it; only removal by source leaves them to the caller,
  // who keeps their share.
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
