#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>

#include "basics/trait_definition.h"
#include "engine/core/vec.h"

class CharacterStat;

// Helpers shared by several trait families.
namespace TraitMechanisms {

// Limits how many copies of one trait may act on one cast; all copies share the count. A limit of 0 or less
// means unlimited.
bool TryMarkTraitApplication(SkillContext* context, const CharacterTraitDefinitionSO& trait,
                             bool allowDuplicateTraitStacking, int maxDuplicateApplicationsPerCast);
// The same as a plain flag: true for every copy while duplicates are allowed.
bool TryMarkAppliedOnce(SkillContext& context, const CharacterTraitDefinitionSO& trait,
                        bool allowDuplicateTraitStacking);

// "traitId|": the beginning of the source id of every modifier that the trait adds.
std::string BuildModifierSourcePrefix(const CharacterTraitDefinitionSO& trait);
int CountActiveStacks(const CharacterStat* stat, std::string_view sourcePrefix);
// A unique source id, for modifiers that expire independently: prefix + tag|frame|number.
std::string BuildStackSourceId(std::string_view sourcePrefix, std::string_view tag, int number);

// Draws, and succeeds when the number is at most the chance.
bool Roll(float chance);
// The multiplier left after a reduction.
constexpr float RemainingShare(float reduction) { return 1 - Clamp01(reduction); }

}  // namespace TraitMechanisms

// Limits how many copies of one trait may act on one received hit. One per trait class; resets every frame.
class DamageEventGuard {
 public:
  bool TryMark(const std::string& eventKey, bool allowDuplicateTraitStacking,
               int maxApplicationsPerDamageEvent);

 private:
  int64_t lastCleanupFrame_ = -1;
  std::unordered_map<std::string, int> counts_;
};
