#pragma once
#include <memory>
#include <vector>

#include "battle/battle_settings.h"
#include "battle/units/battle_unit_runtime.h"
#include "characters/abilities/basic_attack_trait_context.h"
#include "engine/core/routine.h"

class BattleManager;
class BattleUnitController;

// Source ids of basic attacks' hits.
namespace BasicAttackSource {
inline const Name Ranged = "BasicAttack_Ranged";
inline const Name Melee = "BasicAttack_Melee";
inline const Name MeleeFallback = "BasicAttack_MeleeFallback";
inline const Name RangedDoubleShot = "BasicAttack_Ranged_DoubleShot";
inline const Name MeleeDoubleShot = "BasicAttack_Melee_DoubleShot";
inline const Name RangedChainShot = "BasicAttack_Ranged_ChainShot";
}  // namespace BasicAttackSource

// How a unit would attack now.
struct BasicAttackContext {
  int requiredRange = 1;
  bool useRangedShot = false;
  bool isOutOfEnergyMeleeFallback = false;  // can neither pay nor reload
  bool hasWeaponAttack = false;
  bool usesDefaultWeapon = false;
  float manaCostPerShot = 0;
  bool tryReloadBeforeShot = false;
};

// A unit's ordinary attack: shot or strike, with what traits ask for afterwards.
class BasicAttack {
 public:
  explicit BasicAttack(BattleUnitController& controller) : controller_(controller) {}

  // Only units that may reload look for potions; others without mana plan a strike.
  static BasicAttackContext BuildBasicAttackContext(const BattleUnitRuntime& unit,
                                                    const BattleSettings& settings);
  static const EquipmentData* GetBasicAttackWeaponData(const CharacterRuntime& character,
                                                       bool& usesDefaultWeapon);

  // Ends when a strike has ended, or as soon as a shot has left the barrel.
  Routine ExecuteBasicAttack(BattleUnitPtr target, BasicAttackContext plan);

 private:
  using Context = std::shared_ptr<BasicAttackTraitContext>;
  // What is fixed when the attack begins, for the shot that lands later.
  struct Blow {
    float baseDamage = 0;
    float critChance = 0, critMultiplier = 1;
    DamageType type = DamageType::Physical;
    Name sourceId;
    BattleUnitList chainTargets;
  };

  Routine PayForShot(Context context, bool tryReload);  // may turn the shot into a strike
  Routine Strike(Context context, Blow blow);
  Routine ResolveRangedBasicAttackOnImpact(Context context, Blow blow);
  void Hit(BasicAttackTraitContext& context, const Blow& blow);
  Routine ExecuteTraitFollowUpAttacks(Context context, Blow blow);
  void DealFollowUpAttack(const BasicAttackTraitContext& context, CharacterRuntime& target, const Blow& blow,
                          float damageMultiplier, Name sourceId);
  float ResolveBasicAttackBaseDamage(const BasicAttackTraitContext& context) const;
  BattleUnitList ResolveChainShotTargets(const BasicAttackTraitContext& context) const;
  BattleUnitPtr FindChainShotTarget(const BattleUnitPtr& primaryTarget) const;  // the nearest other opponent
  bool TryReloadMana();
  static void ApplySummonOnHitEffects(const CharacterRuntime& actor, CharacterRuntime& target,
                                      const DamageResult& result);

  Routine PlayShootEffects(BattleUnitPtr target, BattleUnitList chainTargets,
                           const SkillProjectileStyleSO* chainStyle);
  Routine PlayAttackMotion(BattleUnitPtr target);
  Routine PlayHitMotion(BattleUnitPtr target);
  static void PlayMeleeAttackSfx();

  const BattleManager& Manager() const;
  CharacterRuntime& Actor() const;

  BattleUnitController& controller_;
};
