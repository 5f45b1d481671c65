#pragma once
#include <span>
#include <string>
#include <vector>

#include "basics/character_types.h"
#include "basics/damage.h"
#include "basics/trait_definition.h"

struct StatModifier;

// The trait copies attached to one character, and the dispatch of their hooks. A hook may register or rebuild
// traits.
class CharacterTraits {
 public:
  explicit CharacterTraits(CharacterRuntime& owner) : owner_(owner) {}

  const std::vector<CharacterTraitRuntimeEntry>& Entries() const { return entries_; }

  // Detaches every copy, then attaches the traits of the template, default weapon and equipment.
  void Rebuild();
  // Until the next rebuild.
  void RegisterTemporary(const std::vector<const CharacterTraitDefinitionSO*>& traits,
                         const std::string& sourceId);

  void BattleStarted();
  void BattleTick(float deltaTime);
  void BeforeBattleEscape();
  void BattleEnded();
  void BeforePrimarySkillCast(SkillContext& context);
  void AfterPrimarySkillCast(SkillContext& context, const DamageResult& result);
  void KilledTarget(CharacterRuntime& target, SkillContext& context, const DamageResult& result);
  void BeforeBasicAttack(BasicAttackTraitContext& context);
  void AfterBasicAttack(BasicAttackTraitContext& context, const DamageResult& result);
  void KilledTargetByBasicAttack(CharacterRuntime& target, BasicAttackTraitContext& context,
                                 const DamageResult& result);
  void BeforeReceiveSkillEffect(SkillEffectContext& context);  // until one blocks
  void BeforeTakeDamage(DamageInfo& info);
  // In priority order; result.targetDied is refreshed before each trait.
  void AfterTakeDamage(const DamageInfo& info, DamageResult& result);
  void DebuffApplied(StatType type, const StatModifier& modifier);

  // Sums over the active copies.
  float BasicAttackManaCostFlatReduction() const;
  float CriticalRateCapBonus() const;
  float CriticalDamageCapBonus() const;
  float DodgeRateCapBonus() const;
  int SearchDropRarityTierOffsetBonus() const;

 private:
  void Register(const std::vector<const CharacterTraitDefinitionSO*>& traits, const std::string& sourceId);
  template <class Hook>
  void ForEachActive(Hook hook);
  template <class Query>
  float SumOfPositive(Query query) const;

  CharacterRuntime& owner_;
  std::vector<CharacterTraitRuntimeEntry> entries_;
  // Only the active copies, for the hooks that run on every hit.
  std::vector<const CharacterTraitDefinitionSO*> active_;
  std::vector<const CharacterTraitDefinitionSO*> activeByAfterDamagePriority_;
};
