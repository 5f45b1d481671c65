#pragma once
#include <algorithm>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/object.h"
#include "items/vehicle_definition.h"

class CharacterRuntime;

using VehiclePtr = std::shared_ptr<VehicleRuntime>;
using VehicleList = std::vector<VehiclePtr>;

struct VehicleRuntimeSaveData {
  std::string instanceId;  // blank: gets a new one
  std::string vehicleId;
  std::string variantId;
  int level = 1;
  bool isLocked = false;
  std::string equippedCharacterId;  // empty: not equipped

  FIELDS(instanceId, vehicleId, variantId, level, isLocked, equippedCharacterId)
};

struct VehicleInventorySaveData {
  std::vector<VehicleRuntimeSaveData> ownedVehicles;

  FIELDS(ownedVehicles)
};

// The player's vehicles, and the record of which character rides which. A refusal changes nothing; nothing
// here saves.
class VehicleInventoryManager : public Singleton<VehicleInventoryManager> {
 public:
  static constexpr int MaxOwnedVehicleCount = 100;
  static constexpr int64_t CataclysmRerollGoldCost = 8000;

  explicit VehicleInventoryManager(const VehicleDatabaseSO* database = nullptr)
      : vehicleDatabase_(database) {}

  Event<> OnVehiclesChanged;

  const VehicleList& OwnedVehicles() const { return ownedVehicles_; }  // oldest first
  int RemainingCapacity() const { return std::max(0, MaxOwnedVehicleCount - int(ownedVehicles_.size())); }
  bool IsFull() const { return RemainingCapacity() == 0; }
  const VehicleDatabaseSO* VehicleDatabase() const { return vehicleDatabase_; }
  void SetVehicleDatabase(const VehicleDatabaseSO* database) { vehicleDatabase_ = database; }

  // Null when there is none.
  VehiclePtr GetVehicle(std::string_view instanceId) const;
  const VehicleDefinitionSO* TryGetDefinition(const VehicleRuntime* vehicle) const;

  // Null for an unknown vehicle and when the inventory is full.
  VehiclePtr AddVehicle(const VehicleDefinitionSO* definition, std::string_view variantId, int level = 1);
  VehiclePtr AddVehicle(std::string_view vehicleId, std::string_view variantId, int level = 1);
  bool TryRemoveVehicle(std::string_view instanceId, std::string& reason);

  bool TryEquipVehicle(std::string_view instanceId, CharacterRuntime* character, std::string& reason);
  // Whether an owned vehicle became idle. Without `character` only the vehicle list changes.
  bool UnequipCharacter(std::string characterId, CharacterRuntime* character, bool notifyChanged);
  std::string GetEquippedVehicleInstanceId(std::string_view characterId) const;

  // An upgrade costs refined stone and idle, unlocked level-1 copies of the same vehicle and variant. The
  // costs are also filled in when they can't be paid.
  bool CanUpgradeVehicle(std::string_view instanceId, std::string& reason, int64_t& refinedStoneCost,
                         int& materialCount) const;
  bool TryUpgradeVehicle(std::string_view instanceId, std::string& reason);
  bool CanDisassembleVehicle(std::string_view instanceId, std::string& reason, int64_t& rewardAmount) const;
  bool TryDisassembleVehicle(std::string_view instanceId, std::string& reason, int64_t& rewardAmount);
  // A reroll gives a level-1 vehicle a random other cataclysm.
  bool CanRerollVehicleCataclysm(std::string_view instanceId, std::string& reason) const;
  bool TryRerollVehicleCataclysm(std::string_view instanceId, std::string& reason,
                                 CataclysmType& previousType, CataclysmType& nextType);

  VehicleInventorySaveData CaptureSaveData() const;
  // Both replace the list, keep unknown vehicle ids and change no character.
  void LoadFromSaveData(const VehicleInventorySaveData& saveData);
  void LoadOwnedVehicles(VehicleList vehicles);

 private:
  VehicleList FindUpgradeMaterials(const VehicleRuntime& target, int maxCount) const;
  void RefreshEquippedVehicleRuntime(const VehicleRuntime& vehicle) const;

  const VehicleDatabaseSO* vehicleDatabase_;
  VehicleList ownedVehicles_;
};
