#pragma once
#include <span>
#include <string>
#include <vector>

class SkillContext;

// One change that a modifier made to a field of a SkillContext.
struct SkillModifierResult {
  std::string sourceId;
  std::string field;
  float before = 0, after = 0, delta = 0;
  std::string description;
};

// Changes a cast's numbers and appends a result for each change. Unused: nothing implements or applies it.
class ISkillModifier {
 public:
  virtual ~ISkillModifier() = default;
  virtual void Apply(SkillContext& context, std::vector<SkillModifierResult>& results) const = 0;
};

namespace SkillModifierPipeline {

// Applies the modifiers in order; null entries are skipped.
inline void ApplySkillModifiers(SkillContext& context, std::span<const ISkillModifier* const> modifiers,
                                std::vector<SkillModifierResult>& results) {
  for (const ISkillModifier* modifier : modifiers)
    if (modifier) modifier->Apply(context, results);
}

}  // namespace SkillModifierPipeline
