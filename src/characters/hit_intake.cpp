#include "characters/hit_intake.h"

#include "engine/core/unwritten.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

DamageResult HitIntake::TakeDamage(const DamageInfo& request) { Unwritten("HitIntake::TakeDamage"); }
HealingResult HitIntake::Heal(const HealingInfo& request) { Unwritten("HitIntake::Heal"); }
bool HitIntake::TryBlockSkillEffect(SkillEffectContext& context) {
  Unwritten("HitIntake::TryBlockSkillEffect");
}
void HitIntake::BlockSkillCast(int castId) { Unwritten("HitIntake::BlockSkillCast"); }
bool HitIntake::IsBlockedAsSkillEffect(const DamageInfo& request) {
  Unwritten("HitIntake::IsBlockedAsSkillEffect");
}
void HitIntake::ApplyCataclysmRules(DamageInfo& info) const { Unwritten("HitIntake::ApplyCataclysmRules"); }
void HitIntake::PassShareToGuardian(CharacterRuntime& guardian, const DamageInfo& request, float amount) {
  Unwritten("HitIntake::PassShareToGuardian");
}
