#pragma once
#include <algorithm>
#include <string_view>

#include "basics/trait_definition.h"
#include "skills/timed_effects.h"

// Conditions and small effects that several trait families share.

// The duration of a trait's modifier or state: at least 0.1 s.
constexpr float TraitDuration(float seconds) { return std::max(seconds, 0.1f); }

bool IsLivingOther(const CharacterPtr& character, const CharacterRuntime& carrier);
bool IsRangedShot(const BasicAttackTraitContext& context);  // not the melee fallback without mana
inline bool CanBeCritical(const DamageInfo& info) { return info.canCrit && info.critMultiplier > 1; }

// Reduces the part of the critical multiplier that lies above 1.
void SoftenCriticalBonus(DamageInfo& info, float reduction);
void RestoreManaShare(CharacterRuntime& character, float shareOfMaximum);

// One of a trait's modifiers that expire independently.
struct TraitStack {
  std::string_view tag;
  int number = 0;  // tells apart the stacks of one frame
  int cap = 0;     // of this trait's modifiers on the stat; 0 or less: none
};
// Adds the modifier under a source id of its own, unless the stat is null or the cap is reached.
void AddStack(const CharacterTraitDefinitionSO& trait, CharacterStat* stat, const TraitStack& stack,
              TimedModifier modifier);
