/*
 * Registers a target policy on the character while the trait is applied, and clears it on removal.
 */
#include "skills/traits/before_cast/target_policy.h"

#include <string>
#include "characters/character_runtime.h"

void PrimarySkillTargetPolicyTraitSO::OnApplied(CharacterRuntime& runtime,
                                                const std::string& sourceKey) const {
  runtime.SetPrimarySkillTargetPolicyOverride(ResolveSourceKey(sourceKey), targetPolicy);
}

void PrimarySkillTargetPolicyTraitSO::OnRemoved(CharacterRuntime& runtime,
                                                const std::string& sourceKey) const {
  runtime.ClearPrimarySkillTargetPolicyOverride(ResolveSourceKey(sourceKey));
}

// Setting and clearing must both go through here, or removal would look for a different key from
// the one that was set.
std::string PrimarySkillTargetPolicyTraitSO::ResolveSourceKey(const std::string& sourceKey) const {
  return allowDuplicateTraitStacking ? sourceKey : KeyName();
}
