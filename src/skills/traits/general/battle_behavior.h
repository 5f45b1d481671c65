#pragma once
#include <string>
#include "basics/trait_definition.h"

// Changes the carrier's cast chance and target policy. A trait rebuild resets both, so there is no OnRemoved.
struct BattleBehaviorTraitSO : CharacterTraitDefinitionSO {
  float addSkillCastChance = 0;
  bool overrideTargetPolicy = false;
  BattleTargetPolicy targetPolicy = BattleTargetPolicy::FrontlineFirst;

  void OnApplied(CharacterRuntime& runtime, const std::string&) const override;

  FIELDS_AFTER(CharacterTraitDefinitionSO, addSkillCastChance, overrideTargetPolicy, targetPolicy)
};
