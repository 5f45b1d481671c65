#pragma once
#include <memory>

#include "basics/damage.h"
#include "engine/data/definitions.h"

class BasicAttackTraitContext;
class BattleUnitRuntime;
class CharacterRuntime;
class SkillContext;

// A skill's numbers for one caster. Level 0 with all zeros: not usable.
struct SkillResolvedData {
  int skillLevel = 0;
  float manaCost = 0;
  float windupTime = 0, castTime = 0, recoverTime = 0, cooldown = 0;
  float baseDamage = 0, attackRatio = 0, intelligenceRatio = 0;
  float ignoreDodgeRatePercent = 0;
  float summonHealthScale = 0;
  float fortifyDuration = 0, fortifyPhysicalResistBonus = 0, fortifyMagicResistBonus = 0;
};

// One part of a primary skill's behaviour, shared by all casters. Per-cast state lives in the SkillContext;
// per-caster state lives in mutable maps keyed by caster, cleared with the battle session. A module may also
// implement the interfaces below.
struct SkillModuleSO : Definition {
  virtual void OnWindup(SkillContext&) const {}
  virtual void OnCast(SkillContext&) const {}
  virtual void OnRecover(SkillContext&) const {}
  virtual void OnInterrupted(SkillContext&) const {}
};

// Replaces the battle's ordinary targeting. The first module that returns true decides.
class ISkillBattleTargetResolver {
 public:
  virtual ~ISkillBattleTargetResolver() = default;
  virtual bool TryResolveTarget(BattleUnitRuntime& caster, const SkillResolvedData& data,
                                std::shared_ptr<BattleUnitRuntime>& target, int& requiredRange) const = 0;
};

// The skill is not chosen if any module returns false.
class ISkillCastCondition {
 public:
  virtual ~ISkillCastCondition() = default;
  virtual bool CanUseSkill(BattleUnitRuntime& caster, const SkillResolvedData& data) const = 0;
};

// Replaces the default hit. Clears the result first; on false the next executor is tried. An executor that
// acts sets skipDefaultImpact and reports its hit or heal in the context.
class ISkillCustomImpactExecutor {
 public:
  virtual ~ISkillCustomImpactExecutor() = default;
  virtual bool ExecuteImpact(SkillContext& context, DamageResult& result) const = 0;
};

class ISkillBattleSessionListener {
 public:
  virtual ~ISkillBattleSessionListener() = default;
  virtual void OnBattleStarted(CharacterRuntime& runtime, const SkillResolvedData& data) const = 0;
  virtual void OnBattleEnded(CharacterRuntime& runtime, const SkillResolvedData& data) const = 0;
};

class ISkillBasicAttackListener {
 public:
  virtual ~ISkillBasicAttackListener() = default;
  virtual void OnBeforeBasicAttack(CharacterRuntime&, const SkillResolvedData&,
                                   BasicAttackTraitContext&) const {}
  virtual void OnAfterBasicAttack(CharacterRuntime&, const SkillResolvedData&, BasicAttackTraitContext&,
                                  const DamageResult&) const {}
  virtual void OnKilledTargetByBasicAttack(CharacterRuntime&, const SkillResolvedData&,
                                           CharacterRuntime& /*target*/, BasicAttackTraitContext&,
                                           const DamageResult&) const {}
};

class ISkillBasicAttackFireListener {
 public:
  virtual ~ISkillBasicAttackFireListener() = default;
  virtual void OnBasicAttackFired(CharacterRuntime& runtime, const SkillResolvedData& data,
                                  BasicAttackTraitContext& context) const = 0;
};
