/*
 * Keeps the bookkeeping that stops copies of a trait from acting too often, and builds and counts
 * the source ids of its modifiers. Limits for a cast are kept in the SkillContext under keys made
 * from the trait's KeyName, so they last as long as that context. Limits for received hits are
 * kept in DamageEventGuard, whose counts are dropped when the frame changes. Both kinds of limit
 * use the same rule, MayApply.
 */
#include "characters/abilities/trait_mechanisms.h"

#include <fmt/format.h>

#include <algorithm>

#include "characters/abilities/skill_context.h"
#include "characters/character_stats.h"
#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "engine/core/text.h"

// Whether one more copy may act. A limit of 0 or less means unlimited.
static bool MayApply(int appliedCount, bool allowDuplicates, int limit) {
  // Without duplicates the limit is ignored: even with a limit of 3, only the first copy acts.
  if (!allowDuplicates) return appliedCount == 0;
  return limit <= 0 || appliedCount < limit;
}

bool TraitMechanisms::TryMarkTraitApplication(SkillContext* context, const CharacterTraitDefinitionSO& trait,
                                              bool allowDuplicateTraitStacking,
                                              int maxDuplicateApplicationsPerCast) {
  if (!context) return false;
  const Name key = "Trait." + trait.KeyName() + ".AppliedCount";
  int count = 0;
  context->TryGetRuntimeValue(key, count);
  if (!MayApply(count, allowDuplicateTraitStacking, maxDuplicateApplicationsPerCast)) return false;
  // Counted only after the check passes, so refused copies do not raise the count.
  context->SetRuntime(key, count + 1);
  return true;
}

bool TraitMechanisms::TryMarkAppliedOnce(SkillContext& context, const CharacterTraitDefinitionSO& trait,
                                         bool allowDuplicateTraitStacking) {
  // Returns before the flag is stored, so a copy that allows duplicates does not block a later one
  // that forbids them.
  if (allowDuplicateTraitStacking) return true;
  const Name key = "Trait." + trait.KeyName() + ".Applied";
  bool applied = false;
  context.TryGetRuntimeValue(key, applied);
  context.SetRuntime(key, true);
  return !applied;
}

std::string TraitMechanisms::BuildModifierSourcePrefix(const CharacterTraitDefinitionSO& trait) {
  // The closing bar keeps one trait's prefix from matching a longer key: "Burn|" does not match
  // "Burn2|".
  return trait.KeyName() + "|";
}

int TraitMechanisms::CountActiveStacks(const CharacterStat* stat, std::string_view sourcePrefix) {
  // Every string starts with an empty prefix, so without this check all modifiers of the stat
  // would be counted.
  if (!stat || IsBlank(sourcePrefix)) return 0;
  return int(std::ranges::count_if(
      stat->StatModifiers(), [&](const StatModifier& m) { return m.sourceID.starts_with(sourcePrefix); }));
}

std::string TraitMechanisms::BuildStackSourceId(std::string_view sourcePrefix, std::string_view tag,
                                                int number) {
  // Prefix "Burn|", tag "hit", frame 120 and number 2 give "Burn|hit|120|2". Within one frame the
  // caller must vary the tag or the number to keep ids apart.
  return fmt::format("{}{}|{}|{}", sourcePrefix, tag, Clock::Frame(), number);
}

bool TraitMechanisms::Roll(float chance) { return Random::Chance(Clamp01(chance)); }

bool DamageEventGuard::TryMark(const std::string& eventKey, bool allowDuplicateTraitStacking,
                               int maxApplicationsPerDamageEvent) {
  if (lastCleanupFrame_ != Clock::Frame()) {
    lastCleanupFrame_ = Clock::Frame();
    counts_.clear();
  }
  // Taken after the cleanup, because clearing the map would leave this reference dangling. A new
  // key starts at 0.
  int& count = counts_[eventKey];
  if (!MayApply(count, allowDuplicateTraitStacking, maxApplicationsPerDamageEvent)) return false;
  ++count;
  return true;
}
