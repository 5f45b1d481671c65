#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "basics/game_progress.h"
#include "economy/building_definition.h"
#include "engine/core/event.h"
#include "engine/core/object.h"
#include "items/building_material_data.h"

// How far one building is, as the save keeps it. A locked one can't be upgraded and houses nothing.
struct BuildingRuntimeData {
  std::string buildingId;
  int currentLevel = 0;
  bool isUnlocked = true;

  FIELDS(buildingId, currentLevel, isUnlocked)
};

// The base's buildings: their levels, what the next one costs, and how much they house.
class BuildingManager : public Singleton<BuildingManager>, public IBuildingLevels {
 public:
  explicit BuildingManager(std::vector<const BuildingDefinitionSO*> definitions = {});

  Event<> OnRuntimeStatesLoaded;  // a load raises no OnBuildingUpgraded

  int GetCurrentLevel(std::string_view buildingId) const override;
  // Null when there is none.
  const BuildingRuntimeData* TryGetRuntime(std::string_view buildingId) const;
  const BuildingDefinitionSO* TryGetDefinition(std::string_view buildingId) const;
  const BuildingLevelConfig* TryGetNextLevelConfig(std::string_view buildingId) const;

  // A refused upgrade leaves purse and warehouse as they were. Nothing here saves.
  bool CanUpgrade(const std::string& buildingId, std::string& reason) const;
  bool TryUpgrade(const std::string& buildingId, std::string& reason);
  // For watching an ad instead of paying: only where no other building stands lower.
  bool CanUpgradeByAd(const std::string& buildingId, std::string& reason) const;
  bool TryUpgradeByAd(const std::string& buildingId, std::string& reason);
  bool IsLowestLevelBuilding(std::string_view buildingId) const;

  // Places for collectibles at the building's present level: 0 for none yet, the largest number for no limit.
  // False when no building that can be used houses them.
  bool TryGetCollectibleCapacity(std::string_view buildingId, int& capacity) const;
  bool TryGetCollectibleCapacity(ItemSubType subType, std::string& buildingId, int& capacity) const;
  bool TryGetCollectibleCapacity(const BuildingMaterialItemData* item, std::string& buildingId,
                                 int& capacity) const;
  bool TryGetCollectibleBuildingId(ItemSubType subType, std::string& buildingId) const;

  const std::vector<BuildingRuntimeData>& GetRuntimeStatesSnapshot() const { return runtimeStates_; }
  const std::vector<const BuildingDefinitionSO*>& GetDefinitionsSnapshot() const {
    return buildingDefinitions_;
  }
  // Buildings that the save doesn't mention begin anew; those that the game no longer has are kept for the
  // next save.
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
