#pragma once
#include <string>

#include "skills/modules/enemy/attack_speed_buff.h"

// Breaks the armour of the nearest unbroken opponent. When all are broken it speeds up the caster and its
// nearest allies instead.
struct EnemyJdDualCommandSkillModuleSO : EnemyHasteModuleSO {
  static constexpr const char* ArmorBreakSourcePrefix = "EnemyJdDualCommand.ArmorBreak";

  EnemyJdDualCommandSkillModuleSO() { attackSpeedMultiplierBonus = 0.5f; }

  bool affectAllAllies = false;
  int targetCount = 3;  // with the caster
  bool enableArmorBreak = true;
  float armorBreakPercent = 0.3f, armorBreakDuration = 4;
  int armorBreakRange = 99;
  std::string armorBreakPopupText;

  FIELDS_AFTER(EnemyHasteModuleSO, affectAllAllies, targetCount, enableArmorBreak, armorBreakPercent,
               armorBreakDuration, armorBreakRange, armorBreakPopupText)

 protected:
  BattleUnitPtr ChooseTarget(const BattleUnitPtr& caster) const override;
  int RangeTo(const BattleUnitRuntime& caster, const BattleUnitRuntime& target) const override;
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;

 private:
  bool CanBreak(const BattleUnitRuntime& unit) const;
  void BreakArmor(CharacterRuntime& target) const;
};
