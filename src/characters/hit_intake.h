#pragma once
#include <unordered_set>

#include "basics/damage.h"

class SkillEffectContext;

// The pipeline of hits and heals on one character. Re-entrant: hooks and effects may start further hits.
class HitIntake {
 public:
  explicit HitIntake(CharacterRuntime& owner) : owner_(owner) {}

  DamageResult TakeDamage(const DamageInfo& request);
  HealingResult Heal(const HealingInfo& request);

  // Whether this character blocks a primary skill's effect.
  bool TryBlockSkillEffect(SkillEffectContext& context);
  bool IsSkillCastBlocked(int castId) const { return castId > 0 && blockedSkillCastIds_.contains(castId); }
  void BlockSkillCast(int castId);
  void ForgetBlockedCasts() { blockedSkillCastIds_.clear(); }

 private:
  bool IsBlockedAsSkillEffect(const DamageInfo& request);
  void ApplyCataclysmRules(DamageInfo& info) const;  // relation, weathering, ossification
  void PassShareToGuardian(CharacterRuntime& guardian, const DamageInfo& request, float amount);

  CharacterRuntime& owner_;
  std::unordered_set<int> blockedSkillCastIds_;
};
