#pragma once
#include <any>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "basics/damage.h"
#include "characters/abilities/skill_definition.h"
#include "engine/core/name.h"

enum class SkillEffectKind { Damage, Pull, Knockback, Heal, Buff, Debuff, Summon, Taunt, Other = 100 };

// A skill effect about to reach a character, whose traits may block it.
class SkillEffectContext {
 public:
  SkillEffectKind kind = SkillEffectKind::Damage;
  CharacterPtr sourceRuntime, targetRuntime;
  Name skillId;
  int castId = 0;
  bool isPrimarySkill = false;

  void Block(const std::string& reason);
  void BlockWholeCast(const std::string& reason);  // and every later effect of the same cast
  bool IsBlocked() const { return isBlocked_; }
  bool ShouldBlockWholeCast() const { return shouldBlockWholeCast_; }
  const std::string& BlockReason() const { return blockReason_; }

 private:
  bool isBlocked_ = false, shouldBlockWholeCast_ = false;
  std::string blockReason_;
};

// One cast of a primary skill: its numbers, which traits may change beforehand, its outcome, and a key/value
// store shared by traits and modules. Projectiles in flight keep it alive after the cast.
class SkillContext : public std::enable_shared_from_this<SkillContext> {
 public:
  SkillContext(const SkillDefinitionSO* definition, const SkillResolvedData& resolved, CharacterPtr caster,
               CharacterPtr target);

  const SkillDefinitionSO* definition = nullptr;
  int castId = 0;  // 1 and up
  int skillLevel = 1;
  float manaCost = 0;
  // Models; their views are found through OwnerCharacter. Previews have no target.
  CharacterPtr caster, target;
  DamageType damageType = DamageType::Physical;
  float baseDamage = 0, attackRatio = 0, intelligenceRatio = 0;
  float summonHealthScale = 0;
  float fortifyDuration = 0, fortifyPhysicalResistBonus = 0, fortifyMagicResistBonus = 0;
  float cooldown = 0, windupTime = 0, castTime = 0, recoverTime = 0;

  // For traits.
  float finalDamageMultiplier = 1, finalHealMultiplier = 1;
  float ignoreDodgeRatePercent = 0.8f, ignorePhysicalResistPercent = 0, ignoreMagicalResistPercent = 0;
  float dualCastChance = 0, dualCastEffectMultiplier = 1;

  // What the modules did.
  bool skipDefaultImpact = false;
  bool healedPrimaryTarget = false, damagedPrimaryTarget = false;
  float healedTargetHealthRatio = 1;  // before the heal
  bool dualCastTriggered = false;
  CharacterPtr healedTarget, damagedTarget;
  DamageResult executedDamageResult;
  bool hasExecutedDamageResult = false;

  float ComputeFinalDamage() const;
  float ComputeFinalHeal() const;
  DamageInfo BuildDamageInfo(float baseDamage, DamageType type, bool canCrit, float critChance,
                             float critMultiplier, Name sourceId) const;
  HealingInfo BuildHealingInfo(float baseHealing, Name sourceId = {}) const;  // blank: the skill's id
  SkillEffectContext BuildEffectContext(SkillEffectKind kind, const CharacterPtr& targetRuntime) const;
  Name SkillId() const;  // blank without a definition

  // The store. A value reads back only as its exact type: use int for whole numbers, float otherwise.
  template <class T>
  void SetRuntime(Name key, T value) {
    static_assert(!std::is_same_v<T, double> && !std::is_same_v<T, const char*>, "store float, or a Name");
    if (!key.IsBlank()) Slot(key) = std::move(value);
  }
  void ClearRuntime(Name key);
  // For objects: lists, characters, scene objects. A stored null reads as absent.
  template <class Pointer>
  requires(!std::is_arithmetic_v<Pointer>) bool TryGetRuntime(Name key, Pointer& value) const {
    return TryGet(key, value) && bool(value);
  }
  // For bool, int and float.
  template <class T>
  requires std::is_arithmetic_v<T>
  bool TryGetRuntimeValue(Name key, T& value) const { return TryGet(key, value); }
  // For parameters that several traits add up.
  template <class T>
  void AddRuntime(Name key, T amount) {
    T present;
    TryGetRuntimeValue(key, present);
    SetRuntime(key, T(present + amount));
  }

  // The characters that the cast hit without a dodge, in order of first hit.
  static inline const Name PrimaryImpactTargetsRuntimeKey = "SkillContext.PrimaryImpactTargets";
  void RecordPrimaryImpactTarget(const CharacterPtr& target, const DamageResult& result);
  bool TryGetPrimaryImpactTargets(std::shared_ptr<CharacterList>& targets) const;

  // A module whose effect lands later makes the cast wait for it.
  void BeginDeferredImpact();
  void CompleteDeferredImpact();
  void CompleteDeferredImpact(const DamageResult& result, bool hasResult);
  bool HasDeferredImpactPending() const { return deferredImpactPending_; }
  bool IsDeferredImpactResolved() const { return !deferredImpactPending_ || deferredImpactResolved_; }

  static int GenerateCastId();
  static void SetNextCastId(int next);  // for tests

 private:
  std::any& Slot(Name key);
  const std::any* Find(Name key) const;
  template <class T>
  bool TryGet(Name key, T& value) const {
    const T* found = std::any_cast<T>(Find(key));
    value = found ? *found : T{};
    return found != nullptr;
  }

  std::vector<std::pair<Name, std::any>> runtime_;  // a handful: searched in order
  bool deferredImpactPending_ = false, deferredImpactResolved_ = false;
};

// The value in the cast's store; the fallback when it is absent or of another type.
template <class T>
T StoredOr(const SkillContext& context, Name key, T fallback) {
  T value;
  return context.TryGetRuntimeValue(key, value) ? value : fallback;
}

// Appends the character, unless it is listed already, to the list in the cast's store under the key. Null
// only creates the list.
void AddToRuntimeList(SkillContext& context, Name key, const CharacterPtr& character = nullptr);
