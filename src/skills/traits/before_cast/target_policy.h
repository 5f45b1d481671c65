#pragma once
#include <string>
#include "basics/trait_definition.h"

// Changes which enemy the primary skill aims at; basic attacks keep their policy.
struct PrimarySkillTargetPolicyTraitSO : CharacterTraitDefinitionSO {
  BattleTargetPolicy targetPolicy = BattleTargetPolicy::LowestHealthPercent;
  bool allowDuplicateTraitStacking = true;  // otherwise all copies share one override

  void OnApplied(CharacterRuntime& runtime, const std::string& sourceKey) const override;
  void OnRemoved(CharacterRuntime& runtime, const std::string& sourceKey) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, targetPolicy, allowDuplicateTraitStacking)

 private:
  std::string ResolveSourceKey(const std::string& sourceKey) const;
};
