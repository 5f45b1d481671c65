#pragma once
#include <memory>
#include <optional>

#include "characters/abilities/skill_context.h"

// The skill's id, or the module's label for a cast without a definition.
Name SkillSourceId(const SkillContext& context, Name fallback);

// A hit of the cast that can be critical, with the caster's present critical values. Deliver it with
// ReceiveDamage. Negative amounts count as 0.
DamageInfo BuildSkillHit(const SkillContext& context, float amount, DamageType type, Name fallbackSourceId);

inline bool IsEffectiveHit(const DamageResult& result) { return !result.isDodged && result.finalDamage > 0; }

// The hits of one cast on several targets. The cast reports the primary target's first result, else the last.
struct HitReport {
  CharacterPtr primaryTarget, lastTarget;
  std::optional<DamageResult> primaryResult, lastResult;

  DamageResult Deal(const CharacterPtr& target, const DamageInfo& hit);  // delivers and records it
  // Writes target, damage type and result into the context, and skips the default hit.
  void Publish(SkillContext& context, DamageType type) const;
};
