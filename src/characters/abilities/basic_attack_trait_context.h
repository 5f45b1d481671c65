#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "basics/character_types.h"

class BattleManager;
class BattleUnitRuntime;
struct SkillProjectileStyleSO;

// One basic attack as traits and skill modules see it: they scale it beforehand and ask for follow-ups.
class BasicAttackTraitContext {
 public:
  // Set by the attacking unit.
  BattleManager* battleManager = nullptr;
  std::shared_ptr<BattleUnitRuntime> attackerUnit, targetUnit;
  CharacterPtr targetRuntime;  // the target unit's character
  bool hasWeaponAttack = false;
  bool usesDefaultWeapon = false;
  int cataclysmEventId = NextCataclysmEventId();  // one for all hits of this attack

  // Set when the attack's mana is paid.
  bool useRangedShot = false;
  bool isOutOfEnergyMeleeFallback = false;
  float manaCostPerShot = 0;

  // For traits and modules.
  float damageMultiplier = 1;
  bool hasBaseDamageOverride = false;
  float baseDamageOverride = 0;
  bool canCrit = true;
  bool canTriggerTraitEffects = true;

  bool requestRepeatShot = false;
  float repeatShotDamageMultiplier = 1;
  bool requestChainShot = false;
  float chainShotDamageMultiplier = 0.5f;
  const SkillProjectileStyleSO* chainShotStyle = nullptr;  // shown in place of the tracer
  std::shared_ptr<BattleUnitRuntime> chainShotTargetOverride;
  void AddChainShotTargetOverride(const std::shared_ptr<BattleUnitRuntime>& unit);  // once each
  const std::vector<std::shared_ptr<BattleUnitRuntime>>& ChainShotTargetOverrides() const {
    return chainTargets_;
  }
  bool requestKnockback = false;
  int knockbackDistance = 1;

 private:
  static int NextCataclysmEventId();
  std::vector<std::shared_ptr<BattleUnitRuntime>> chainTargets_;
};
