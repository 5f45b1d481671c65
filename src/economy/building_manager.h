#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "basics/game_progress.h"
#include "economy/building_definition.h"
#include "engine/core/event.h"
#include "engine/core/object.h"
#include "items/building_material_data.h"

// The saved state of one building. A locked building can't be upgraded and holds no collectibles.
struct BuildingRuntimeData {
  std::string buildingId;
  int currentLevel = 0;
  bool isUnlocked = true;

  FIELDS(buildingId, currentLevel, isUnlocked)
};

// The camp's buildings: levels, upgrades and collectible capacity.
class BuildingManager : public Singleton<BuildingManager>, public IBuildingLevels {
 public:
  explicit BuildingManager(std::vector<const BuildingDefinitionSO*> definitions = {});

  Event<> OnRuntimeStatesLoaded;  // a load raises no OnBuildingUpgraded

  int GetCurrentLevel(std::string_view buildingId) const override;
  // Null when there is none.
  const BuildingRuntimeData* TryGetRuntime(std::string_view buildingId) const;
  const BuildingDefinitionSO* TryGetDefinition(std::string_view buildingId) const;
  const BuildingLevelConfig* TryGetNextLevelConfig(std::string_view buildingId) const;

  // A refused upgrade leaves wallet and warehouse as they were. Nothing here saves.
  bool CanUpgrade(const std::string& buildingId, std::string& reason) const;
  bool TryUpgrade(const std::string& buildingId, std::string& reason);
  // Upgrade by ad instead of payment: only for a building of the lowest level.
  bool CanUpgradeByAd(const std::string& buildingId, std::string& reason) const;
  bool TryUpgradeByAd(const std::string& buildingId, std::string& reason);
  bool IsLowestLevelBuilding(std::string_view buildingId) const;

  // Collectible slots at the current level; INT_MAX when unlimited. False without a matching unlocked
  // building.
  bool TryGetCollectibleCapacity(std::string_view buildingId, int& capacity) const;
  bool TryGetCollectibleCapacity(ItemSubType subType, std::string& buildingId, int& capacity) const;
  bool TryGetCollectibleCapacity(const BuildingMaterialItemData* item, std::string& buildingId,
                                 int& capacity) const;
  bool TryGetCollectibleBuildingId(ItemSubType subType, std::string& buildingId) const;

  const std::vector<BuildingRuntimeData>& GetRuntimeStatesSnapshot() const { return runtimeStates_; }
  const std::vector<const BuildingDefinitionSO*>& GetDefinitionsSnapshot() const {
    return buildingDefinitions_;
  }
  // Buildings missing from the save get their initial level; unknown ids are kept for the next save.
  void LoadRuntimeStates(const std::vector<BuildingRuntimeData>& states);

 protected:
  void OnCreated() override;

 private:
  const BuildingLevelConfig* FindNextLevel(const std::string& buildingId, std::string& reason) const;
  bool Upgrade(const std::string& buildingId, bool paid, std::string& reason);
  void AddMissingStates();
  void RecordUnlocks() const;

  std::vector<const BuildingDefinitionSO*> buildingDefinitions_;
  std::vector<BuildingRuntimeData> runtimeStates_;
};
