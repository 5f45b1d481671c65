#pragma once
#include "map/map_run.h"
#include "map/map_settings.h"

// Rolls the items of a search. Encounter loot (useDefaultSearchLoot) ignores the node's room type.
class SearchDrops {
 public:
  using DropList = std::vector<const ItemData*>;
  SearchDrops(const MapRun& run, const MapSettings& settings) : run_(run), settings_(settings) {}

  // What a search draws from. A minimum rarity makes each roll a guaranteed one.
  struct Plan {
    const MapDropTableSO* table = nullptr;
    Vec2Int countRange;
    std::optional<ItemType> forcedType;
    std::optional<Rarity> minimumRarity;
  };
  // `ownPlan` replaces the plan that follows from the rule and the node's room.
  DropList RollSearchDrops(std::string_view nodeId, bool useDefaultSearchLoot, bool useMaxConfiguredCount,
                           int luckTierOffset, const std::optional<Plan>& ownPlan = {}) const;
  // Extra encounter loot, from collection bonuses and from bosses.
  void AppendEncounterCollectionBonusDrops(DropList& drops, int luckTierOffset) const;
  void AppendBossEncounterBonusDrops(DropList& drops, int luckTierOffset) const;
  // Repeats an item only when no other is left.
  void AppendDailyBossChallengeLegendaryDrops(DropList& drops,
                                              const MapNodeEncounterRuntime& encounter) const;

  const MapDropTableSO* RuleTable() const { return run_.rule ? run_.rule->searchDropTable : nullptr; }
  static DropList UnlockedItems();  // whatever their random-drop rule says
  DropList DroppableItems() const;  // those of them that may drop on this map

 private:
  Plan PlanOf(MapSearchRoomType room) const;
  const ItemData* TryRollSearchDrop(const Plan& plan, int luckTierOffset) const;  // or null
  MapSearchRoomType RoomTypeOf(std::string_view nodeId, bool useDefaultSearchLoot) const;
  // Two or more drops are never all equipment.
  void EnsureRegularSearchHasNonEquipmentDrop(DropList& drops, int luckTierOffset) const;
  const ItemData* TryRollNonEquipmentSearchDrop(int luckTierOffset) const;
  const ItemData* TryRollExtraDropByType(ItemType type, int luckTierOffset) const;
  const ItemData* TryRollBossGuaranteedDrop(ItemType preferredType, Rarity preferredMinimum,
                                            Rarity baseMinimum, int luckTierOffset,
                                            const DropList& reserved) const;

  const MapRun& run_;
  const MapSettings& settings_;
};
