/*
 * Turns a paid reward into stored items and draws the random collectible.
 * CanGrantRandomUncollectedCollectibleReward has to succeed before
 * GrantRandomUncollectedCollectibleReward runs, because the grant uses the collection system and
 * the picked item without testing either.
 */
#include "persistence/ads/reward_items.h"

#include "basics/refusal.h"
#include "engine/core/random.h"
#include "engine/core/text.h"
#include "inventory/inventory_manager.h"
#include "items/building_material_data.h"
#include "items/collection_bonuses.h"

namespace {

std::vector<const ItemData*> FindCollectibles() {
  std::vector<const ItemData*> found;
  for (const ItemData* item : InventoryManager::Require().catalogue.GetAllItemDefinitions()) {
    if (AsCollectible(item) && !IsBlank(item->itemID)) found.push_back(item);
  }
  return found;
}

}  // namespace

void StoreRewardItems(const ItemData& item, int count) {
  InventoryManager& inventory = InventoryManager::Require();
  for (int i = 0; i < count; ++i) {
    const ItemPtr reward = inventory.catalogue.CreateRuntimeForDrop(&item);
    // The chain stops at the first place that accepts, so a reward is stored once and
    // KeepInWarehouse runs only after both refusals.
    if (!inventory.TryStoreInWarehouse(reward) && !inventory.TryStoreInBag(reward))
      inventory.KeepInWarehouse(reward);
  }
}

bool CanGrantRandomUncollectedCollectibleReward(std::string& reason) {
  // Comes first because FindCollectibles calls Require.
  if (!InventoryManager::HasInstance()) return Refuse(reason, "奖励系统未初始化");
  if (!ICollectionBonuses::Current()) return Refuse(reason, "收藏系统未初始化");
  if (FindCollectibles().empty()) return Refuse(reason, "已没有可奖励的收藏品");
  return true;
}

std::string GrantRandomUncollectedCollectibleReward() {
  const std::vector<const ItemData*> all = FindCollectibles();
  std::vector<const ItemData*> uncollected = all;
  // Erases from a copy, since the full list is the fallback: with 4 of 4 collected, the pick is
  // among all 4.
  std::erase_if(uncollected, [](const ItemData* item) {
    return ICollectionBonuses::Current()->IsCollected(item->itemID);
  });
  const ItemData& picked = *Random::Pick(uncollected.empty() ? all : uncollected);
  StoreRewardItems(picked, 1);
  return (uncollected.empty() ? "获得收藏品: " : "获得未收藏收藏品: ") + picked.DisplayName();
}
