/*
 * Condenses a hero's figures into one number and chooses gear by it. IsBetter puts the piece on,
 * measures and restores what was worn, so the hero changes for a moment; PutOnIfBetter then equips
 * it for good if it won.
 */
#include "balance/strength.h"

#include <algorithm>
#include <cmath>

#include "characters/character_runtime.h"

namespace {

float Offence(const CharacterRuntime& hero) {
  const CharacterStats& stats = hero.Stats();
  // The average gain from criticals: a rate of 0.2 with a multiplier of 1.5 adds 0.1.
  const float criticals = hero.GetEffectiveCriticalRate() * (hero.GetEffectiveCriticalDamageMultiplier() - 1);
  return (stats.attack.GetValue() + 0.3f * stats.intelligence.GetValue()) * (1 + criticals) /
         hero.GetEffectiveActionInterval(0.05f) * (1 + 0.05f * float(hero.CurrentAttackRange()));
}

// Per point of health.
float Toughness(const CharacterRuntime& hero) {
  const CharacterStats& stats = hero.Stats();
  const float resistance = (stats.physicalResist.GetValue() + stats.magicResist.GetValue()) / 2;
  // A dodge rate of 0.5 doubles the toughness. The limit of 0.9 keeps the divisor away from 0.
  return (1 + resistance / 100) / (1 - std::min(hero.GetEffectiveDodgeRate(), 0.9f));
}

float StrengthWith(CharacterRuntime& hero, const EquipItemPtr& piece) {
  // Must be looked up before the new piece goes on, or there would be nothing to put back.
  const EquipItemPtr worn = WornInPlaceOf(hero, *piece);
  hero.AddEquipment(piece);
  const float strength = Strength(hero);
  hero.RemoveEquipmentWithSameType(*piece);
  if (worn) hero.AddEquipment(worn);
  return strength;
}

}  // namespace

float Strength(const CharacterRuntime& hero) {
  // The root makes twice the offence and twice the health together count as twice the strength,
  // not four times.
  return std::sqrt(Offence(hero) * Toughness(hero) * hero.Stats().maxHealth.GetValue());
}

float Health(const CharacterList& party) {
  float health = 0, whole = 0;
  for (const CharacterPtr& member : party) {
    whole += member->Stats().maxHealth.GetValue();
    if (member->IsAlive()) health += member->Stats().currentHealth;
  }
  return whole > 0 ? health / whole : 0;
}

float AverageLevel(const CharacterList& party) {
  float sum = 0;
  for (const CharacterPtr& member : party) sum += float(member->Level());
  return party.empty() ? 1 : sum / float(party.size());
}

// Gear.

EquipItemPtr WornInPlaceOf(const CharacterRuntime& hero, const EquipItemRuntime& piece) {
  for (const EquipItemPtr& worn : hero.Equipments())
    if (worn->EquipData()->itemSubType == piece.EquipData()->itemSubType) return worn;
  return nullptr;
}

bool IsBetter(CharacterRuntime& hero, const EquipItemPtr& piece) {
  constexpr float MinImprovement = 1.01f;
  // A piece must gain more than one percent, so near equals aren't swapped.
  return StrengthWith(hero, piece) > MinImprovement * Strength(hero);
}

bool PutOnIfBetter(CharacterRuntime& hero, const EquipItemPtr& piece) {
  const bool isBetter = IsBetter(hero, piece);
  if (isBetter) hero.AddEquipment(piece);
  return isBetter;
}
