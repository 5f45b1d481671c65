/*
 * Binds the loot rules to one run and to the floor that was open when the object was built. The
 * public checks tell which reward applies, and the Append methods add to a list that the caller
 * owns.
 */
#pragma once
#include <optional>

#include "map/loot/search_drops.h"

// Rolls the loot of the open endless floor.
class EndlessRewards {
 public:
  using DropList = SearchDrops::DropList;
  // The floor number is copied, so build a new object after the run moves to another floor.
  EndlessRewards(const MapRun& run, const MapSettings& settings)
      : run_(run), settings_(settings.endlessMode), search_(run, settings), floor_(run.currentEndlessFloor) {}

  bool IsEndlessEncounterRewardNode(std::string_view nodeId) const;
  bool IsConfiguredEndlessNormalReward(std::string_view nodeId) const;
  bool IsConfiguredEndlessBossReward(std::string_view nodeId) const;

  SearchDrops::Plan NormalFloorPlan() const;
  void AppendEndlessBossGuaranteedDrops(DropList& drops, int luckTierOffset) const;
  void AppendEndlessExclusiveEquipmentDrops(DropList& drops) const;

 private:
  int GetCurrentEndlessBossNumber() const {
    // With an interval of 5, floor 12 is boss 2, and floor 3 gives 0, which is raised to 1.
    return std::max(floor_ / settings_.EndlessBossFloorInterval(), 1);
  }
  // Each is null when there is nothing to draw from.
  const ItemData* TryRollEndlessBossDrop(ItemType type, Rarity minimumRarity, int luckTierOffset) const;
  const ItemData* TryRollEndlessBossLegendaryMaterial() const;
  const ItemData* TryRollEndlessBossForgingOre() const;
  const ItemData* TryRollEndlessBossCharm() const;
  bool IsEndlessBossLegendaryRewardCandidate(const ItemData& item) const;

  // References, so the run and the settings must outlive this object.
  const MapRun& run_;
  const EndlessModeSettings& settings_;
  const SearchDrops search_;
  const int floor_;
};
