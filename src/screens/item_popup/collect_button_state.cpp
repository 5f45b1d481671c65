/*
 * Chooses the collect button's label, hint and enabled state. GetCollectButtonState tests its
 * cases in order and returns at the first match: top level reached, stack carried, enough copies
 * in the warehouse. Of these, the last alone enables the button; when none matches,
 * UnavailableHint looks for the reason to show, starting with the building's capacity.
 */
#include "screens/item_popup/collect_button_state.h"

#include <fmt/format.h>

#include <algorithm>

#include "economy/building_manager.h"
#include "economy/collection_buff_service.h"
#include "engine/core/text.h"
#include "inventory/inventory_manager.h"

namespace {

constexpr const char* CollectUnavailableHint = "当前无法收藏";

// Names the first listed level that has room: with capacities 0, 0 and 2 at levels 1 to 3 it asks
// for Lv.3.
std::string LevelRequirementText(const BuildingDefinitionSO& building) {
  for (const BuildingLevelConfig& level : building.levels)
    if (level.collectibleCapacity != 0)
      return fmt::format("需要{} Lv.{} 才可收藏", building.DisplayName(), std::max(level.level, 1));
  return building.DisplayName() + "当前等级不可收藏";
}

// A missing slot in the building is named before any other reason.
std::string UnavailableHint(const BuildingMaterialItemData& item, bool isUpgrade, std::string otherReason) {
  const BuildingManager& buildings = BuildingManager::Require();
  std::string buildingId;
  int capacity = 0;
  if (!buildings.TryGetCollectibleCapacity(&item, buildingId, capacity)) return CollectUnavailableHint;
  if (capacity <= 0) return LevelRequirementText(*buildings.TryGetDefinition(buildingId));
  // An upgrade takes no further slot, so a full building matters for a first collection alone.
  if (!isUpgrade &&
      CollectionBuffService::Require().GetCollectedCountByBuildingSubType(item.itemSubType) >= capacity)
    return "当前收藏位已满，升级建筑后可增加收藏位";
  return TrimOr(otherReason, CollectUnavailableHint);
}

}  // namespace

CollectButtonState GetCollectButtonState(const BuildingMaterialItemData& item, bool carried) {
  const CollectionBuffService& collection = CollectionBuffService::Require();
  if (collection.IsCollectionMaxLevel(&item)) return {"满级已收藏", ""};
  const int level = collection.GetCollectionLevel(item.itemID);
  const bool isUpgrade = level > 0;
  const char* label = isUpgrade ? "升级收藏" : "收藏";
  if (carried) return {label, isUpgrade ? "升级收藏需要先放入仓库" : "背包中的收藏品需先存入仓库后再收藏"};

  // This default stands when one of the earlier conditions fails and CanImproveCollection, which
  // may replace it, isn't called.
  std::string reason = isUpgrade ? "升级需要额外3个同款藏品" : "仓库中没有该收藏品。";
  const int required = collection.GetRequiredCopiesForNextLevel(&item);
  if (required >= 1 && InventoryManager::Require().HasMaterialWarehouseItem(item, required) &&
      collection.CanImproveCollection(&item, reason))
    return {label, isUpgrade ? fmt::format("已收藏 Lv.{}，升级消耗{}个", level, required) : "", true};
  return {label, UnavailableHint(item, isUpgrade, reason)};
}
