/*
 * Holds the vehicle that a character rides, together with the timers and flags of its battle
 * effects. A mount is a definition, variant and level; Set and SetInstance replace it and keep the
 * stat modifiers in step. The battle methods act when the owner's side calls them, and
 * ResetBattleState has to come before a new battle so that the start stacks can be given again.
 */
#pragma once
#include <string>

#include "basics/cataclysm.h"
#include "basics/damage.h"
#include "items/vehicle_definition.h"

class SkillContext;

// One character's vehicle: its stat modifiers and battle effects.
class CharacterVehicle {
 public:
  // Keeps a reference, so the owner must outlive this object.
  explicit CharacterVehicle(CharacterRuntime& owner) : owner_(owner) {}

  static constexpr float PrimarySkillRefreshCooldownSeconds = 4;

  const VehicleDefinitionSO* Definition() const { return definition_; }
  const std::string& VariantId() const { return variantId_; }
  int Level() const { return level_; }
  const std::string& InstanceId() const { return instanceId_; }
  // Invalid without a vehicle.
  const CataclysmSourceSnapshot& CataclysmSource() const { return cataclysmSource_; }

  void MountDefault();  // at construction only
  void Set(const VehicleDefinitionSO* vehicle, const std::string& variantId, int level);
  void SetInstance(const VehicleDefinitionSO* vehicle, const std::string& variantId,
                   const std::string& instanceId, int level);
  // Replaces this vehicle's own modifiers; refill then raises health and mana to their maxima.
  void ApplyModifiers(bool refill);

  // Battle.
  void ResetBattleState();
  void Tick(float deltaTime);  // regeneration and periodic stacks
  void ApplyBattleStartCataclysmStacks();
  void AfterPrimarySkillCast(SkillContext& context, const DamageResult& result);  // refresh, then stun
  // May stun the attacker after a hit that did damage.
  void Retaliate(const DamageInfo& info, const DamageResult& result);

 private:
  std::string ModifierSourceId() const;
  void Mount(const VehicleDefinitionSO* vehicle, const std::string& variantId, int level);
  void ResetTimers();
  void GiveStacksToRiderAndEnemies(int stackCount, const char* category);
  void TryRefreshPrimarySkill(SkillContext& context);
  void StunPrimarySkillTargets(SkillContext& context, const DamageResult& result);

  CharacterRuntime& owner_;
  const VehicleDefinitionSO* definition_ = nullptr;
  std::string variantId_;
  int level_ = 1;
  std::string instanceId_;                   // empty for none and for a default vehicle
  CataclysmSourceSnapshot cataclysmSource_;  // cached: read on every hit

  float healthRegenElapsed_ = 0, manaRegenElapsed_ = 0, periodicCataclysmElapsed_ = 0;
  // Counts down in Tick, also while the owner is dead.
  float primarySkillRefreshCooldownRemaining_ = 0;
  bool battleStartCataclysmApplied_ = false;
};
