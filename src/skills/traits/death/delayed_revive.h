#pragma once
#include <string>
#include "basics/trait_definition.h"
#include "engine/core/name.h"
#include "engine/core/object.h"

// The carrier stands up again a moment after its death. Meanwhile its side is not defeated.
struct DelayedReviveOnDeathTraitSO : CharacterTraitDefinitionSO {
  float reviveDelaySeconds = 1.5f;
  float reviveHealthPercent = 0.6f;
  bool oncePerBattle = true;
  std::string popupText = "复活";
  std::string pendingPopupText = "复活中";

  int AfterTakeDamagePriority() const override { return 100; }  // after the traits that prevent a death
  void OnAfterTakeDamage(CharacterRuntime& runtime, const DamageInfo&, const DamageResult&) const override;
  void OnBeforeBattleEscape(CharacterRuntime& runtime) const override { TryCompletePendingRevive(runtime); }

  FIELDS_AFTER(CharacterTraitDefinitionSO, reviveDelaySeconds, reviveHealthPercent, oncePerBattle, popupText,
               pendingPopupText)

 private:
  Routine ReviveAfterDelay(CharacterPtr carrier) const;
  bool TryCompletePendingRevive(CharacterRuntime& runtime) const;
  Name GetConsumedStateKey() const { return "DelayedReviveOnDeath.Consumed." + traitId; }
};
