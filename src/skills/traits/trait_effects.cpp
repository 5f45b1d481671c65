/*
 * Implements the shared checks and effects that trait hooks call, from target tests to capped
 * stacks of timed modifiers.
 */
#include "skills/traits/trait_effects.h"

#include <string>
#include <utility>

#include "characters/abilities/basic_attack_trait_context.h"
#include "characters/abilities/trait_mechanisms.h"
#include "characters/character_runtime.h"

// Compares addresses, so the carrier is excluded by identity; a null pointer gives false.
bool IsLivingOther(const CharacterPtr& character, const CharacterRuntime& carrier) {
  return character && character.get() != &carrier && character->IsAlive();
}

bool IsRangedShot(const BasicAttackTraitContext& context) {
  return context.useRangedShot && !context.isOutOfEnergyMeleeFallback;
}

// With a multiplier of 2 and a remaining share of 0.7 the result is 1.7. A multiplier of 1 stays
// 1.
void SoftenCriticalBonus(DamageInfo& info, float reduction) {
  info.critMultiplier = (info.critMultiplier - 1) * TraitMechanisms::RemainingShare(reduction) + 1;
}

void RestoreManaShare(CharacterRuntime& character, float shareOfMaximum) {
  CharacterStats& stats = character.Stats();
  // A character without mana is skipped, and a negative share restores nothing.
  if (stats.maxMana.GetValue() > 0)
    stats.RestoreMana(stats.maxMana.GetValue() * std::max(shareOfMaximum, 0.0f));
}

void AddStack(const CharacterTraitDefinitionSO& trait, CharacterStat* stat, const TraitStack& stack,
              TimedModifier modifier) {
  const std::string prefix = TraitMechanisms::BuildModifierSourcePrefix(trait);
  // The cap counts modifiers by the trait's prefix, whatever their tag. At the cap the new stack
  // is dropped and the old ones aren't refreshed.
  if (!stat || (stack.cap > 0 && TraitMechanisms::CountActiveStacks(stat, prefix) >= stack.cap)) return;
  modifier.sourceId = TraitMechanisms::BuildStackSourceId(prefix, stack.tag, stack.number);
  AddTimedModifier(*stat, std::move(modifier));
}
