/*
 * Declares a skill that is never cast and works only through battle and basic attack callbacks.
 * Its public fields are tuning values, while the progress of each character is kept apart in
 * rhythms_. The two attack callbacks advance separate counters: one follows results and feeds
 * attack speed, the other follows shots and starts the lightning. Both battle callbacks clear that
 * progress, so nothing carries over from one battle to the next.
 */
#pragma once
#include <string>

#include "battle/battle_types.h"
#include "characters/abilities/skill_module.h"
#include "engine/core/color.h"
#include "engine/core/object.h"
#include "skills/per_caster.h"

struct FocusedRhythmTraitTotals;

// A passive skill: basic attacks stack attack speed, and every few shots start a chain lightning. The level's
// `baseDamage` is the speed of one stack, its `attackRatio` the lightning's share of the attack.
struct FocusedRhythmSkillModuleSO : SkillModuleSO,
                                    ISkillCastCondition,
                                    ISkillBattleSessionListener,
                                    ISkillBasicAttackListener,
                                    ISkillBasicAttackFireListener {
  // Adding and removing the speed modifier must use this same id, or old bonuses would stay on the
  // stat.
  static constexpr const char* AttackSpeedSourceId = "Skill.FocusedRhythm.AttackSpeed";
  static inline const Name ChainLightningSourceId = "Skill.FocusedRhythm.ChainLightning";

  float attackSpeedBonusPerStack = 0.05f;  // used when the skill's level gives none
  // Traits can lower this. At 0.05 a stack, 20 stacks add a flat 1.0 to the attack speed
  // multiplier.
  int maxStacks = 20;
  bool requireHit = true;
  bool enableDebugLog = false;
  bool requireWeaponAttackForLightning = true, lightningCanCrit = true;
  // Traits can lower the trigger count and raise the other two. The range is in grid distance from
  // the unit last reached.
  int lightningTriggerHitCount = 6, maxLightningTargets = 4, lightningSearchRange = 2;
  float lightningAttackDamageMultiplier = 0.35f;  // used when the skill's level gives none
  float lightningJumpDelay = 0.04f;
  // The width is that of the bolt's start; its end is 0.4 times as wide, so 0.045 narrows to
  // 0.018.
  float lightningSegmentDuration = 0.2f, lightningWidth = 0.045f;
  Color lightningStartColor{0.72f, 0.95f, 1, 1}, lightningEndColor{0.2f, 0.55f, 1, 0};
  std::string lightningSfxId = "sfx_skill_p007_lightning";  // once a chain

  bool CanUseSkill(BattleUnitRuntime&, const SkillResolvedData&) const override { return false; }
  void OnBattleStarted(CharacterRuntime& runtime, const SkillResolvedData&) const override {
    ClearStacks(runtime);
  }
  void OnBattleEnded(CharacterRuntime& runtime, const SkillResolvedData&) const override {
    ClearStacks(runtime);
  }
  void OnAfterBasicAttack(CharacterRuntime& runtime, const SkillResolvedData& data,
                          BasicAttackTraitContext& context, const DamageResult& result) const override;
  void OnBasicAttackFired(CharacterRuntime& runtime, const SkillResolvedData& data,
                          BasicAttackTraitContext& context) const override;

  FIELDS(attackSpeedBonusPerStack, maxStacks, requireHit, enableDebugLog, requireWeaponAttackForLightning,
         lightningCanCrit, lightningTriggerHitCount, maxLightningTargets, lightningSearchRange,
         lightningAttackDamageMultiplier, lightningJumpDelay, lightningSegmentDuration, lightningWidth,
         lightningStartColor, lightningEndColor, lightningSfxId)

 private:
  // The counters move independently: a dodged shot can count towards the lightning without adding
  // a stack.
  struct Rhythm {
    int stacks = 0, shotsSinceLightning = 0;
  };

  void ClearStacks(CharacterRuntime& runtime) const;
  Routine ChainLightningRoutine(BattleUnitPtr caster, BattleUnitPtr from, float attackShare,
                                FocusedRhythmTraitTotals totals) const;
  void ApplyChainLightningDamage(const CharacterPtr& caster, CharacterRuntime& target, float attackShare,
                                 const FocusedRhythmTraitTotals& totals) const;
  void SpawnLightningSegment(Vec2 from, Vec2 to) const;

  // Keyed by character, so users of the same module object don't share counters. The const
  // callbacks change it, and it is left out of FIELDS because it is battle state, not a setting.
  PerCaster<Rhythm> rhythms_;
};
