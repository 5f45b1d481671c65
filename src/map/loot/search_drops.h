#pragma once
#include "map/map_run.h"
#include "map/map_settings.h"

// Rolls the items of a search. Encounter loot (useDefaultSearchLoot) ignores the node's room type.
class SearchDrops {
 public:
  using DropList = std::vector<const ItemData*>;
  SearchDrops(const MapRun& run, const MapSettings& settings) : run_(run), settings_(settings) {}

  DropList RollSearchDrops(std::string_view nodeId, bool useDefaultSearchLoot, bool useMaxConfiguredCount,
                           int luckTierOffset) const;
  // Extra encounter loot, from collection bonuses and from bosses.
  void AppendEncounterCollectionBonusDrops(DropList& drops, int luckTierOffset) const;
  void AppendBossEncounterBonusDrops(DropList& drops, int luckTierOffset) const;
  // Repeats an item only when no other is left.
  void AppendDailyBossChallengeLegendaryDrops(DropList& drops,
                                              const MapNodeEncounterRuntime& encounter) const;

  const MapDropTableSO* ResolveSearchDropTable(std::string_view nodeId) const;  // or null
  Vec2Int ResolveSearchDropCountRange(std::string_view nodeId, bool useDefaultSearchLoot) const;
  std::optional<ItemType> ResolveForcedSearchItemType(std::string_view nodeId,
                                                      bool useDefaultSearchLoot) const;
  std::optional<Rarity> ResolveForcedSearchMinimumRarity(std::string_view nodeId,
                                                         bool useDefaultSearchLoot) const;
  // One item, or null when the roll yields nothing.
  const ItemData* TryRollSearchDropByNode(std::string_view nodeId, bool useDefaultSearchLoot,
                                          int luckTierOffset) const;

 private:
  const MapDropTableSO* RuleTable() const { return run_.rule ? run_.rule->searchDropTable : nullptr; }
  MapSearchRoomType RoomTypeOf(std::string_view nodeId, bool useDefaultSearchLoot) const;
  // Two or more drops are never all equipment.
  void EnsureRegularSearchHasNonEquipmentDrop(DropList& drops, int luckTierOffset) const;
  const ItemData* TryRollNonEquipmentSearchDrop(int luckTierOffset) const;
  DropList DroppableItems() const;  // all that are unlocked and allowed on this map
  const ItemData* TryRollExtraDropByType(ItemType type, int luckTierOffset) const;
  const ItemData* TryRollBossGuaranteedDrop(ItemType preferredType, Rarity preferredMinimum,
                                            Rarity baseMinimum, int luckTierOffset,
                                            const DropList& reserved) const;

  const MapRun& run_;
  const MapSettings& settings_;
};
