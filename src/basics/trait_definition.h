#pragma once
#include <string>
#include <vector>

#include "basics/character_types.h"
#include "basics/damage.h"
#include "engine/data/definitions.h"

class BasicAttackTraitContext;
class SkillContext;
class SkillEffectContext;
struct StatModifier;

// A passive effect on a character. Shared by all carriers and immutable: a trait keeps its state in the
// carrier's timed states and stat modifiers, or in the cast's store. In every hook `runtime` is the carrier.
// The header is in basics because items name and describe traits.
struct CharacterTraitDefinitionSO : Definition {
  std::string traitId = "trait_default";
  std::string traitName = "特质";
  std::string description;
  bool restrictToClass = false;
  CharacterClass requiredClass = CharacterClass::None;
  std::vector<std::string> requiredCharacterIds;  // empty: any character

  // traitId, or the definition's own name when that is blank. Every key a trait builds begins with it.
  const std::string& KeyName() const;
  virtual bool ShowInSkillDescription() const { return true; }
  // Order of the after-damage hooks on one character, ascending.
  virtual int AfterTakeDamagePriority() const { return 0; }
  // Evaluated once, when a copy is attached.
  virtual bool IsAvailableFor(const CharacterRuntime& runtime) const;

  // Called when a copy is attached or detached; the source key identifies the copy.
  virtual void OnApplied(CharacterRuntime&, const std::string& /*sourceKey*/) const {}
  virtual void OnRemoved(CharacterRuntime&, const std::string& /*sourceKey*/) const {}

  virtual void OnBattleStarted(CharacterRuntime&) const {}
  virtual void OnBattleTick(CharacterRuntime&, float /*deltaTime*/) const {}
  virtual void OnBeforeBattleEscape(CharacterRuntime&) const {}
  virtual void OnBattleEnded(CharacterRuntime&) const {}

  // Runs for previews too, then without a target: change nothing but the context.
  virtual void OnBeforePrimarySkillCast(CharacterRuntime&, SkillContext&) const {}
  virtual void OnAfterPrimarySkillCast(CharacterRuntime&, SkillContext&, const DamageResult&) const {}

  // Summed over a character's active copies; the first four count as at least 0.
  virtual float GetBasicAttackManaCostFlatReduction(const CharacterRuntime&) const { return 0; }
  virtual float GetCriticalRateCapBonus(const CharacterRuntime&) const { return 0; }
  virtual float GetCriticalDamageCapBonus(const CharacterRuntime&) const { return 0; }
  virtual float GetDodgeRateCapBonus(const CharacterRuntime&) const { return 0; }
  virtual int GetSearchDropRarityTierOffsetBonus(const CharacterRuntime&) const { return 0; }

  virtual void OnBeforeBasicAttack(CharacterRuntime&, BasicAttackTraitContext&) const {}
  virtual void OnAfterBasicAttack(CharacterRuntime&, BasicAttackTraitContext&, const DamageResult&) const {}

  virtual void OnBeforeReceiveSkillEffect(CharacterRuntime&, SkillEffectContext&) const {}
  virtual void OnBeforeTakeDamage(CharacterRuntime&, DamageInfo&) const {}
  // result.targetDied is current: an earlier trait may have revived the carrier.
  virtual void OnAfterTakeDamage(CharacterRuntime&, const DamageInfo&, const DamageResult&) const {}
  virtual void OnDebuffApplied(CharacterRuntime&, StatType, const StatModifier&) const {}

  virtual void OnKilledTarget(CharacterRuntime&, CharacterRuntime& /*target*/, SkillContext&,
                              const DamageResult&) const {}
  virtual void OnKilledTargetByBasicAttack(CharacterRuntime&, CharacterRuntime& /*target*/,
                                           BasicAttackTraitContext&, const DamageResult&) const {}

  FIELDS(traitId, traitName, description, restrictToClass, requiredClass, requiredCharacterIds)
};

// One attached copy of a trait. An inactive copy is listed, but its hooks are never called.
struct CharacterTraitRuntimeEntry {
  const CharacterTraitDefinitionSO* definition = nullptr;
  std::string sourceId;   // where it came from
  std::string sourceKey;  // sourceId|index|traitId
  bool isActive = false;
};
