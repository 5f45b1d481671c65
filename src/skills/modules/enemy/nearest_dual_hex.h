#pragma once
#include <string>

#include "skills/modules/enemy/enemy_skill_module.h"

// Magical hits on the target and the nearest other opponents, which lower both their resistances.
struct EnemyNearestDualHexSkillModuleSO : EnemyNearestVolleyModuleSO {
  static inline const Name RuntimeKeyHitTargets = "EnemyNearestDualHex.HitTargets";

  float resistReductionPercent = 0.25f;
  float debuffDurationSeconds = 4;
  std::string debuffPopupText = "破防";

  FIELDS_AFTER(EnemyNearestVolleyModuleSO, resistReductionPercent, debuffDurationSeconds, debuffPopupText)

 protected:
  bool Act(SkillContext& context, const BattleUnitPtr& caster) const override;

 private:
  void ApplyHex(const SkillContext& context, CharacterRuntime& target) const;
};
