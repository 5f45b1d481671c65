/*
 * Holds the collected items with their levels and turns them into one snapshot of summed bonuses.
 * Any change of the records ends in RebuildSnapshotAndApply, which sums the effects anew, applies
 * them to the player's characters and then raises the change events. Items are looked up by id in
 * the inventory's catalogue, while the building manager limits how many of a subtype can be
 * collected.
 */
#include "economy/collection_buff_service.h"

#include <algorithm>

#include "basics/refusal.h"
#include "characters/player_manager.h"
#include "economy/building_manager.h"
#include "engine/core/text.h"
#include "inventory/inventory_manager.h"

namespace {

const BuildingMaterialItemData* TryResolveCollectedItem(std::string_view itemID) {
  return dynamic_cast<const BuildingMaterialItemData*>(InventoryManager::Require().FindItemById(itemID));
}

// Takes const and mutable lists alike, so the same search serves the queries and the code that
// raises or erases a record.
auto FindCollectedRecord(auto& records, std::string_view itemID) {
  return std::ranges::find_if(
      records, [&](const CollectedItemRecord& record) { return EqualsIgnoreCase(record.itemID, itemID); });
}

}  // namespace

void CollectionBuffService::OnCreated() {
  ICollectionUpgrades::Provide();
  ICollectionBonuses::Provide();
  IExplorationBonuses::Provide();
}

// A rebuild reaches only the characters present at that time, so a later recruit gets the current
// snapshot here.
void CollectionBuffService::OnStart() {
  Listen(PlayerManager::Require().OnCharacterRecruited,
         [this](const CharacterPtr& recruited) { snapshot_.ApplyTo(*recruited); });
}

// Queries.

std::vector<const BuildingMaterialItemData*> CollectionBuffService::GetCollectedItemsByBuildingSubType(
    ItemSubType subType) const {
  // Records of unknown items are skipped, so they take up no slot in the capacity check either.
  std::vector<const BuildingMaterialItemData*> items;
  for (const CollectedItemRecord& record : collectedItems_)
    if (const auto* item = TryResolveCollectedItem(record.itemID); item && item->itemSubType == subType)
      items.push_back(item);
  return items;
}

int CollectionBuffService::GetCollectedCountByBuildingSubType(ItemSubType subType) const {
  return int(GetCollectedItemsByBuildingSubType(subType).size());
}

int CollectionBuffService::GetCollectionLevel(std::string_view itemID) const {
  const auto record = FindCollectedRecord(collectedItems_, itemID);
  return record == collectedItems_.end() ? 0 : record->level;
}

// Collecting.

int CollectionBuffService::GetRequiredCopiesForNextLevel(const BuildingMaterialItemData* item) const {
  // Zero means that no next level can be bought. Otherwise the first level costs 1 copy and each
  // further one 3.
  if (!item || item->GetCollectibleMaxLevel() == 0 || IsCollectionMaxLevel(item)) return 0;
  return IsCollected(item->itemID) ? UpgradeCollectCost : InitialCollectCost;
}

// Empty when the item may be collected or raised.
std::string CollectionBuffService::FindRefusal(const BuildingMaterialItemData* item) const {
  if (!item) return "收藏品数据为空。";
  if (!item->isCollectible) return "该物品不可收藏。";
  if (IsBlank(item->itemID)) return "收藏品 ID 为空。";
  if (item->GetCollectibleMaxLevel() == 0) return "该物品未配置收藏效果。";
  if (IsCollectionMaxLevel(item)) return "该收藏已满级。";
  // Raising a collected item ends here, so it needs neither a building nor a free slot.
  if (IsCollected(item->itemID)) return "";
  const BuildingManager* buildings = BuildingManager::Instance();
  if (!buildings) return "建筑系统未初始化。";
  std::string buildingId;
  int capacity = 0;
  if (!buildings->TryGetCollectibleCapacity(item, buildingId, capacity)) return "未找到对应的收藏建筑配置。";
  if (capacity <= 0) return "当前建筑等级尚未解锁收藏。";
  // The new item isn't counted yet: with a capacity of 2, one collected item leaves room and two
  // don't.
  return GetCollectedCountByBuildingSubType(item->itemSubType) < capacity ? "" : "当前收藏位已满。";
}

bool CollectionBuffService::CanImproveCollection(const BuildingMaterialItemData* item,
                                                 std::string& reason) const {
  reason = FindRefusal(item);
  return reason.empty();
}

// Takes no copies from the inventory; it only changes the records and the bonuses.
bool CollectionBuffService::TryImproveCollection(const BuildingMaterialItemData* item, int& newLevel,
                                                 std::string& reason) {
  newLevel = 0;
  if (!CanImproveCollection(item, reason)) return false;
  // A new record starts at 0 and the next line raises it to 1; an item at level 2 goes to 3. The
  // search there goes by id alone, so it also finds the record at level 0.
  if (!IsCollected(item->itemID)) collectedItems_.push_back({item->itemID, 0});
  newLevel = ++FindCollectedRecord(collectedItems_, item->itemID)->level;
  RebuildSnapshotAndApply();
  return true;
}

// Bonuses.

void CollectionBuffService::RebuildSnapshotAndApply() {
  // Starting from zero keeps effects from being counted twice and drops those of a former level.
  // The snapshot is complete before characters and listeners see it.
  snapshot_ = {};
  std::vector<CollectibleEffectEntry> effects;
  for (const CollectedItemRecord& record : collectedItems_) {
    const BuildingMaterialItemData* item = TryResolveCollectedItem(record.itemID);
    if (!item || !item->TryGetCollectibleEffects(record.level, effects)) continue;
    for (const CollectibleEffectEntry& effect : effects) snapshot_.Add(effect);
  }
  ReapplyCurrentBuffToPlayers();
  OnCollectionChanged.Raise();
  IExplorationBonuses::Changed.Raise();
}

void CollectionBuffService::ReapplyCurrentBuffToPlayers() {
  for (const CharacterPtr& character : PlayerManager::Require().PlayerCharacterList())
    snapshot_.ApplyTo(*character);
}

// Loading and developer commands.

void CollectionBuffService::LoadCollectedItems(std::vector<CollectedItemRecord> records) {
  collectedItems_.clear();
  for (CollectedItemRecord& record : records) {
    if (IsBlank(record.itemID)) continue;
    // A level of 9 with a maximum of 3 becomes 3. An unknown item has no maximum to go by, so its
    // level is kept if it is at least 1.
    if (const BuildingMaterialItemData* item = TryResolveCollectedItem(record.itemID))
      record.level = std::min(record.level, item->GetCollectibleMaxLevel());
    // Comes after the upper limit, so a maximum of 0 still gives level 1. No record stays at 0,
    // which IsCollected would take for absent.
    record.level = std::max(record.level, 1);
    // The later record replaces the earlier one and takes its place at the end: A, B, a becomes B,
    // a.
    if (IsCollected(record.itemID))
      collectedItems_.erase(FindCollectedRecord(collectedItems_, record.itemID));
    collectedItems_.push_back(std::move(record));
  }
  RebuildSnapshotAndApply();
}

// Replaces the whole collection with level 1 records, without regard to building capacity. Ids
// that differ only in case give one record.
int CollectionBuffService::DebugCollectAll(const std::vector<const ItemData*>& definitions) {
  std::vector<CollectedItemRecord> records;
  for (const ItemData* item : definitions)
    if (AsCollectible(item) && FindCollectedRecord(records, item->itemID) == records.end())
      records.push_back({item->itemID, 1});
  LoadCollectedItems(std::move(records));
  return int(collectedItems_.size());
}

int CollectionBuffService::DebugClearAllCollections() {
  const int count = int(collectedItems_.size());
  LoadCollectedItems({});
  return count;
}

// The level is reported before the checks, so it is 0 on a refusal. Cancelling removes the whole
// record, not just one level.
bool CollectionBuffService::DebugCancelCollection(std::string_view itemID, int& removedLevel,
                                                  std::string& reason) {
  const std::string id = Trim(itemID);
  removedLevel = GetCollectionLevel(id);
  if (id.empty()) return Refuse(reason, "收藏品 ID 为空。");
  if (removedLevel == 0) return Refuse(reason, "该收藏品尚未收藏。");
  reason.clear();
  collectedItems_.erase(FindCollectedRecord(collectedItems_, id));
  RebuildSnapshotAndApply();
  return true;
}
