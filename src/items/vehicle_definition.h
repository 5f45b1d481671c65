/*
 * Describes vehicles, both as shared definitions and as owned copies. A VehicleRuntime holds only
 * ids, a level and its own state; its vehicleId leads through VehicleDatabaseSO::GetById to the
 * definition, whose getters then take the variant id and level. The getters apply the fallbacks
 * and limits, so reading the raw fields instead skips them.
 */
#pragma once
#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "basics/cataclysm.h"
#include "engine/core/text.h"
#include "items/item_data.h"

// A vehicle variant; it may carry a cataclysm.
struct VehicleVariantEntry {
  // The same default as defaultVariantId, so an entry that omits its id is found as the default
  // variant.
  std::string variantId = "normal";
  std::string displayName = "普通";
  Picture battleSpriteOverride;
  CataclysmType cataclysmType = CataclysmType::None;
  int cataclysmLevel = 0;
  std::vector<ItemStatBonus> extraStatBonuses;

  // A type alone isn't enough: with cataclysmLevel left at 0 the variant counts as plain, reports
  // CataclysmType::None and keeps the unadjusted stone value.
  bool HasCataclysm() const { return cataclysmType != CataclysmType::None && cataclysmLevel > 0; }

  FIELDS(variantId, displayName, battleSpriteOverride, cataclysmType, cataclysmLevel, extraStatBonuses)
};

// A vehicle's stats at one level. Chances are from 0 to 1.
struct VehicleLevelConfig {
  // Requests are clamped to 1 to 3, so a config for level 4 never matches and is used only if it
  // is the first entry.
  int level = 1;
  // Left empty, the vehicle's baseStatBonuses apply instead.
  std::vector<ItemStatBonus> statBonuses;
  // The getters read a negative value as 0, here and in the number fields below.
  float healthRegenEvery3Seconds = 0;
  float manaRegenEvery3Seconds = 0;
  float primarySkillRefreshChance = 0;
  float primarySkillStunDurationSeconds = 0;
  float retaliateStunChance = 0;
  float retaliateStunDurationSeconds = 0;
  int battleStartCataclysmStackCount = 0;
  int periodicCataclysmStackCountEvery2Seconds = 0;

  FIELDS(level, statBonuses, healthRegenEvery3Seconds, manaRegenEvery3Seconds, primarySkillRefreshChance,
         primarySkillStunDurationSeconds, retaliateStunChance, retaliateStunDurationSeconds,
         battleStartCataclysmStackCount, periodicCataclysmStackCountEvery2Seconds)
};

// A mount to ride into battle. Levels 1 to 3; write level configs in ascending order.
struct VehicleDefinitionSO : Definition {
  // The upgrade cost and material count test for levels 2 and 3 by number, so a higher maximum
  // needs changes there too.
  static constexpr int MaxLevel = 3;
  // The interval is also part of the names of the regeneration fields and getters, so a new value
  // here would contradict them.
  static constexpr float RegenIntervalSeconds = 3;
  static constexpr float PeriodicCataclysmIntervalSeconds = 2;
  // Brings 0 up to 1 and 7 down to 3.
  static constexpr int ClampLevel(int level) { return std::clamp(level, 1, MaxLevel); }

  std::string vehicleId = "vehicle_new";
  std::string vehicleName = "新载具";
  Picture baseBattleSprite;
  std::vector<ItemStatBonus> baseStatBonuses;  // for levels without bonuses of their own
  std::vector<VehicleLevelConfig> levelConfigs;
  // A negative value counts as 0 in GetBaseRefinedStoneValue.
  int baseRefinedStoneValue = 100;
  // Applies only to variants for which HasCataclysm is true.
  float cataclysmRefinedStoneMultiplier = 1.5f;
  // If it names no entry in variants, GetVariant falls back to the first one.
  std::string defaultVariantId = "normal";
  std::vector<VehicleVariantEntry> variants;

  // Returns a reference to a member, so it must not outlive the definition.
  const std::string& DisplayName() const { return IsBlank(vehicleName) ? vehicleId : vehicleName; }
  // The default variant, else the first, for an id that matches nothing.
  const VehicleVariantEntry* GetVariant(std::string_view variantId) const;
  std::string ResolveVariantId(std::string_view requestedVariantId) const;
  Picture GetBattleSprite(std::string_view variantId) const;
  CataclysmType GetCataclysmType(std::string_view variantId) const;  // None for a plain variant
  // With vehicleLevel left at 1 the snapshot carries the variant's own cataclysm level, which is
  // at least 1 whenever there is a cataclysm.
  CataclysmSourceSnapshot CreateCataclysmSnapshot(std::string_view variantId, int vehicleLevel = 1) const;

  // Points into levelConfigs, so changing that list can invalidate the result. It is null only
  // when the list is empty.
  const VehicleLevelConfig* GetLevelConfig(int vehicleLevel) const;
  const std::vector<ItemStatBonus>& GetStatBonusesForLevel(int vehicleLevel) const;
  float GetHealthRegenEvery3SecondsForLevel(int vehicleLevel) const;
  float GetManaRegenEvery3SecondsForLevel(int vehicleLevel) const;
  float GetPrimarySkillRefreshChanceForLevel(int vehicleLevel) const;
  float GetPrimarySkillStunDurationForLevel(int vehicleLevel) const;
  float GetRetaliateStunChanceForLevel(int vehicleLevel) const;
  float GetRetaliateStunDurationForLevel(int vehicleLevel) const;
  int GetBattleStartCataclysmStackCountForLevel(int vehicleLevel) const;
  int GetPeriodicCataclysmStackCountEvery2SecondsForLevel(int vehicleLevel) const;

  // In refined stones.
  int64_t GetBaseRefinedStoneValue() const;
  int64_t GetAdjustedRefinedStoneBase(std::string_view variantId) const;
  int64_t GetDisassembleRefinedStoneReward(std::string_view variantId, int vehicleLevel) const;
  int64_t GetUpgradeRefinedStoneCost(std::string_view variantId, int targetLevel) const;
  static int GetUpgradeMaterialCount(int targetLevel);  // level-1 copies of the same vehicle and variant

  FIELDS(vehicleId, vehicleName, baseBattleSprite, baseStatBonuses, levelConfigs, baseRefinedStoneValue,
         cataclysmRefinedStoneMultiplier, defaultVariantId, variants)
};

struct VehicleDatabaseSO : Definition {
  // Plain pointers that this struct doesn't free; GetById tolerates null entries.
  std::vector<const VehicleDefinitionSO*> vehicles;

  const VehicleDefinitionSO* GetById(std::string_view vehicleId) const;

  FIELDS(vehicles)
};

// One owned vehicle.
struct VehicleRuntime {
  std::string instanceId;
  std::string vehicleId;
  std::string variantId;
  // Can be above MaxLevel, as the constructor only enforces the lower bound.
  int level = 1;
  bool isLocked = false;
  // Blank while no character has the vehicle equipped; IsEquipped tests just this.
  std::string equippedCharacterId;

  VehicleRuntime() = default;
  VehicleRuntime(std::string instanceId, std::string vehicleId, std::string variantId, int level);
  bool IsEquipped() const;
  // Limits the level for the caller and leaves the stored one as it is.
  int ClampedLevel() const { return VehicleDefinitionSO::ClampLevel(level); }
};
