/*
 * Describes a trait that turns a cast's hit or kill into a timed stat change. It overrides both
 * the after-cast hook and the kill hook, because the trigger is a setting of each trait object and
 * not part of its type. The defaults make a debuff-style target choice but mark the modifier as a
 * buff.
 */
#pragma once
#include <string_view>
#include "basics/trait_definition.h"

enum class PrimarySkillStatModifierTrigger { OnHit, OnKill };
ENUM_NAMES(PrimarySkillStatModifierTrigger, OnHit, OnKill)
enum class PrimarySkillTraitTarget { Caster, Target };
ENUM_NAMES(PrimarySkillTraitTarget, Caster, Target)

// Puts a timed modifier on the caster or its living target when the cast hits or kills.
struct PrimarySkillApplyStatModifierTraitSO : CharacterTraitDefinitionSO {
  PrimarySkillStatModifierTrigger trigger = PrimarySkillStatModifierTrigger::OnHit;
  PrimarySkillTraitTarget target = PrimarySkillTraitTarget::Target;
  StatType statType = StatType::Attack;
  // A fraction while modType is Percent, so 0.2 means 20 percent.
  float value = 0.2f;
  StatModType modType = StatModType::Percent;
  float durationSeconds = 3;
  StatModSourceType sourceType = StatModSourceType::Buff;
  int maxSimultaneousStacksPerTarget = 0;  // 0 or less: no cap

  void OnAfterPrimarySkillCast(CharacterRuntime& runtime, SkillContext& context,
                               const DamageResult& result) const override;
  void OnKilledTarget(CharacterRuntime& runtime, CharacterRuntime&, SkillContext& context,
                      const DamageResult&) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, trigger, target, statType, value, modType, durationSeconds,
               sourceType, maxSimultaneousStacksPerTarget)

 private:
  // The plain pointer doesn't keep the character alive, so use it within the call and don't store
  // it.
  CharacterRuntime* ResolveTargetRuntime(CharacterRuntime& caster, const SkillContext& context) const;
  void ApplyModifier(CharacterRuntime& caster, const SkillContext& context, std::string_view eventTag) const;
};
