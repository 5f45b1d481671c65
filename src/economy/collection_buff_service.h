#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "economy/collection_buff_snapshot.h"
#include "engine/core/object.h"
#include "items/collection_bonuses.h"
#include "items/collection_upgrades.h"

struct CollectedItemRecord {
  std::string itemID;  // case-insensitive
  int level = 1;
};

// The player's collection and the bonuses that follow from it. An item has the effects of its current level
// only; the effects of different items add up. A record whose item is unknown is kept and has no effect.
class CollectionBuffService : public Singleton<CollectionBuffService>,
                              public ICollectionUpgrades,
                              public ICollectionBonuses,
                              public IExplorationBonuses {
 public:
  static constexpr int InitialCollectCost = 1, UpgradeCollectCost = 3;  // in copies

  // The collection, in collecting order.
  const std::vector<CollectedItemRecord>& GetCollectedItems() const { return collectedItems_; }
  std::vector<const BuildingMaterialItemData*> GetCollectedItemsByBuildingSubType(ItemSubType subType) const;
  int GetCollectedCountByBuildingSubType(ItemSubType subType) const;
  int GetCollectionLevel(std::string_view itemID) const override;
  bool IsCollected(std::string_view itemID) const override { return GetCollectionLevel(itemID) > 0; }

  // A new item needs a free slot in its building; a higher level doesn't.
  int GetRequiredCopiesForNextLevel(const BuildingMaterialItemData* item) const override;
  bool CanImproveCollection(const BuildingMaterialItemData* item, std::string& reason) const override;
  bool TryImproveCollection(const BuildingMaterialItemData* item, int& newLevel,
                            std::string& reason) override;

  // Bonuses.
  const CollectionBuffSnapshot& CurrentSnapshot() const { return snapshot_; }
  const ExplorationBonuses& Values() const override { return snapshot_; }
  void ReapplyCurrentBuffToPlayers() override;
  float BattleExpPercent() const override { return snapshot_.battleExpPercent; }
  float BattleVictoryHealthRestorePercent() const override {
    return snapshot_.battleVictoryHealthRestorePercent;
  }
  float BattleVictoryManaRestorePercent() const override { return snapshot_.battleVictoryManaRestorePercent; }
  float ConsumableHealEffectPercent() const override { return snapshot_.consumableHealEffectPercent; }
  float ConsumableManaEffectPercent() const override { return snapshot_.consumableManaEffectPercent; }
  int BagLevelBonus() const override { return snapshot_.bagLevelBonus; }
  int WarehousePageBonus(ItemType) const override { return snapshot_.warehousePageBonus; }
  int EquipmentRequiredLevelOffset() const override { return snapshot_.equipmentRequiredLevelOffset; }

  // Saving. Loading drops blank ids, keeps the last record of a repeated id, and clamps levels.
  std::vector<CollectedItemRecord> CreateSaveSnapshot() const { return collectedItems_; }
  void LoadCollectedItems(std::vector<CollectedItemRecord> records);

  // Developer commands. The first two return the number of records.
  int DebugCollectAll(const std::vector<const ItemData*>& definitions);
  int DebugClearAllCollections();
  bool DebugCancelCollection(std::string_view itemID, int& removedLevel, std::string& reason);

 protected:
  void OnCreated() override;
  void OnStart() override;

 private:
  std::string FindRefusal(const BuildingMaterialItemData* item) const;
  void RebuildSnapshotAndApply();

  std::vector<CollectedItemRecord> collectedItems_;
  CollectionBuffSnapshot snapshot_;
};
