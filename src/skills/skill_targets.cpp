/*
 * Leads from a character to its scene component and its battle unit, and finds a target for a
 * cast. Each step passes a missing link on as null, so callers need only check the final result.
 */
#include "skills/skill_targets.h"

#include "battle/units/battle_unit_runtime.h"
#include "battle/units/character_base.h"
#include "characters/abilities/skill_context.h"
#include "skills/unit_choice.h"

CharacterBase* BodyOf(const CharacterPtr& character) {
  // The cast also gives null when the view is of another class.
  return character ? dynamic_cast<CharacterBase*>(character->OwnerCharacter()) : nullptr;
}

BattleUnitPtr UnitOf(const CharacterPtr& character) {
  const ICharacterView* view = character ? character->OwnerCharacter() : nullptr;
  return view ? view->ActiveBattleRuntime() : nullptr;
}

CharacterPtr FindTarget(const SkillContext& context) {
  if (context.target && context.target->IsAlive()) return context.target;
  const BattleUnitPtr unit = UnitOf(context.caster);
  if (!unit) return nullptr;
  // A unit was found, so the caster can't be null here.
  const BattleUnitPtr found =
      SelectOpponent(*unit, unit->AttackRange(), context.caster->GetPrimarySkillTargetPolicy());
  return found ? found->character : nullptr;
}
