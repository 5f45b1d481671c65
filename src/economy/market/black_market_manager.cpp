/*
 * Runs a shop whose offers are generated on first use, bought for gold and replaced by paid manual
 * refreshes or after enough map entries. Reading offers or the refresh count first brings the
 * daily allowance up to date. Purchases and refreshes check everything they can before taking
 * gold, then change the state and raise the events. Loading puts back offers, counts and the
 * notice through the Restore methods.
 */
#include "economy/market/black_market_manager.h"

#include <algorithm>

#include "basics/refusal.h"
#include "basics/resources.h"
#include "characters/player_manager.h"
#include "economy/building_manager.h"
#include "economy/collection_buff_service.h"
#include "economy/market/offer_generator.h"
#include "engine/core/clock.h"
#include "inventory/inventory_manager.h"

namespace {

// The highest level among the player's characters: levels 3 and 7 give 7, and no characters give
// 1.
int GetShopLevel() {
  int level = 1;
  for (const CharacterPtr& character : PlayerManager::Require().PlayerCharacterList())
    level = std::max(level, character->Level());
  return level;
}

// Covers the next level of each building only. A building without a next level adds nothing, and a
// material needed by several buildings is listed once.
std::set<std::string, LessIgnoreCase> FindNeededBuildingMaterialIds() {
  std::set<std::string, LessIgnoreCase> ids;
  const BuildingManager& buildings = BuildingManager::Require();
  for (const BuildingDefinitionSO* building : buildings.GetDefinitionsSnapshot())
    if (const BuildingLevelConfig* next = buildings.TryGetNextLevelConfig(building->buildingId))
      for (const BuildingUpgradeMaterialCost& cost : next->materialCosts)
        if (cost.item) ids.insert(cost.item->itemID);
  return ids;
}

}  // namespace

const BlackMarketSettingsSO& BlackMarketManager::DefaultSettings() {
  static const BlackMarketSettingsSO defaults;
  return defaults;
}

// Offers.

void BlackMarketManager::EnsureOffers() {
  RefreshManualRefreshStateIfNeeded();
  // Goes by the flag, not by an empty list, so a restored list without offers isn't filled again.
  // No event is raised, because the caller is about to read the offers.
  if (!hasInitializedOfferState_) RegenerateOffers(false);
}

void BlackMarketManager::RegenerateOffers(bool notify) {
  const OfferGenerator generator{settings_, InventoryManager::Require().catalogue, GetShopLevel(),
                                 FindNeededBuildingMaterialIds()};
  offers_ = generator.Generate();
  hasInitializedOfferState_ = true;
  if (notify) OffersChanged.Raise();
}

BlackMarketOffers BlackMarketManager::GetOffersByCategory(BlackMarketCategory category) {
  EnsureOffers();
  // The list is a copy, so filtering leaves the shop's own list whole. The offers in it are still
  // the shop's, and a purchase through one of them counts there.
  BlackMarketOffers offers = offers_;
  std::erase_if(offers, [&](const BlackMarketOfferPtr& offer) { return offer->category != category; });
  return offers;
}

// Tests category and unlock state again at the time of the call, since an offer may come from a
// save or from before a change.
const ItemData* BlackMarketManager::TryGetItem(const BlackMarketOffer& offer) {
  const ItemData* item = InventoryManager::Require().FindItemById(offer.itemId);
  const bool sold =
      OfferGenerator::IsCandidateForCategory(item, offer.category) && ItemUnlockUtility::IsUnlocked(item);
  return sold ? item : nullptr;
}

ItemPtr BlackMarketManager::CreateRuntimeForOffer(const BlackMarketOffer& offer, const ItemData& item) {
  const ItemCatalogue& catalogue = InventoryManager::Require().catalogue;
  // Without rolled data the affixes are rolled now. An offer that already carries them skips this
  // and gets exactly those copied onto the new piece below.
  if (offer.rollEquipmentAffixes && !offer.hasPreRolledEquipmentData)
    return catalogue.CreateRuntimeForShopOffer(&item, false);
  const ItemPtr stack = catalogue.CreateRuntimeFromDefinition(&item, false, false);
  const EquipItemPtr piece = EquipItemRuntime::From(stack);
  if (!piece || !offer.hasPreRolledEquipmentData) return stack;
  piece->ApplyCopiedAffixes(offer.equipmentAffixes, offer.equipmentTraitAffixes, true);
  return piece;
}

// Holding the offer by value keeps it alive even if a listener replaces the shop's list during the
// purchase.
bool BlackMarketManager::TryBuy(BlackMarketOfferPtr offer, std::string& reason) {
  reason.clear();
  InventoryManager& inventory = InventoryManager::Require();
  if (!offer || IsBlank(offer->itemId)) return Refuse(reason, "商品无效。");
  if (offer->soldOut || offer->count < 1) return Refuse(reason, "商品已售罄。");
  // Looked up separately from TryGetItem so that an unknown item and a locked one get different
  // reasons.
  if (!inventory.FindItemById(offer->itemId)) return Refuse(reason, "找不到商品定义。");
  const ItemData* item = TryGetItem(*offer);
  if (!item) return Refuse(reason, "商品尚未解锁。");
  ResourceService& wallet = ResourceService::Require();
  // A negative price counts as free and can't pay the player.
  const int price = std::max(0, offer->priceGold);
  if (!wallet.CanAfford(ResourceType::Gold, price)) return Refuse(reason, "金钱不足。");
  if (!wallet.TrySpend(ResourceType::Gold, price, "BlackMarketBuy:" + offer->itemId))
    return Refuse(reason, "购买失败：扣除金钱失败。");
  // The gold is already spent here, so a full warehouse pays back the same amount and leaves the
  // offer's count alone.
  if (!inventory.TryStoreInWarehouse(CreateRuntimeForOffer(*offer, *item))) {
    wallet.Add(ResourceType::Gold, price, "BlackMarketBuyRollback:" + offer->itemId);
    return Refuse(reason, "仓库空间不足。");
  }
  // One purchase takes one from the count: 3 becomes 2 and stays on sale, 1 becomes 0 and is sold
  // out.
  offer->soldOut = --offer->count < 1;
  OffersChanged.Raise();
  return true;
}

// Manual refreshes.

int BlackMarketManager::RefreshCostGold() const { return std::max(0, settings_.refresh.refreshCostGold); }

int BlackMarketManager::GetDailyManualRefreshCount() const {
  const int bonus = CollectionBuffService::Require().CurrentSnapshot().blackMarketDailyRefreshBonus;
  return std::max(0, SaturatingAdd(settings_.refresh.dailyManualRefreshBaseCount, bonus));
}

// A new day replaces the count; within a day it follows changes of the allowance.
void BlackMarketManager::RefreshManualRefreshStateIfNeeded() {
  // If the allowance rises from 3 to 5 during a day, a remaining count of 1 becomes 3; if it falls
  // from 5 to 3, that 1 becomes 0. An applied allowance of 0 means there is nothing to compare
  // with, and the count stays.
  const int allowance = GetDailyManualRefreshCount();
  const int applied = std::exchange(appliedDailyManualRefreshCount_, allowance);
  const std::string today = Clock::LocalDate();
  if (std::exchange(manualRefreshCountDate_, today) != today)
    manualRefreshCount_ = allowance;
  else if (applied > 0)
    manualRefreshCount_ = std::max(0, SaturatingAdd(manualRefreshCount_, allowance - applied));
}

int BlackMarketManager::ManualRefreshCount() {
  RefreshManualRefreshStateIfNeeded();
  return manualRefreshCount_;
}

const std::string& BlackMarketManager::ManualRefreshCountDate() {
  RefreshManualRefreshStateIfNeeded();
  return manualRefreshCountDate_;
}

// Has no upper limit, so rewards can exceed the daily allowance. It doesn't check for a new day;
// callers that add to the count do so first.
void BlackMarketManager::SetManualRefreshCount(int count) {
  manualRefreshCount_ = std::max(0, count);
  RefreshStateChanged.Raise();
}

bool BlackMarketManager::TryRefresh(std::string& reason) {
  reason.clear();
  // Reading the count through the method applies a new day first, so yesterday's empty count
  // doesn't refuse today's refresh.
  if (ManualRefreshCount() == 0) return Refuse(reason, "刷新次数不足。");
  ResourceService& wallet = ResourceService::Require();
  if (!wallet.CanAfford(ResourceType::Gold, RefreshCostGold())) return Refuse(reason, "金钱不足。");
  if (!wallet.TrySpend(ResourceType::Gold, RefreshCostGold(), "BlackMarketRefresh"))
    return Refuse(reason, "刷新失败：扣除金钱失败。");
  // A manual refresh also restarts the wait for the next automatic one.
  mapEntriesSinceAutoRefresh_ = 0;
  --manualRefreshCount_;
  RegenerateOffers(true);
  RefreshStateChanged.Raise();
  return true;
}

bool BlackMarketManager::CanRefillManualRefreshCountFromAd(std::string& reason) {
  reason = ManualRefreshCount() > 0 ? "刷新次数未用完。" : "";
  return reason.empty();
}

// Doesn't test whether a refill is allowed; CanRefillManualRefreshCountFromAd answers that.
// Returns the gold actually added.
int BlackMarketManager::GrantManualRefreshAdReward() {
  SetManualRefreshCount(SaturatingAdd(ManualRefreshCount(), settings_.refresh.manualRefreshCountFromAd));
  const int gold = std::max(0, settings_.refresh.manualRefreshAdBonusGold);
  ResourceService::Require().Add(ResourceType::Gold, gold, "BlackMarketRefreshAdReward");
  return gold;
}

// Automatic refreshes.

void BlackMarketManager::NotifyBattleMapEntered() {
  const BlackMarketRefreshSettings& refresh = settings_.refresh;
  // Also brings the day's count up to date, so the gain below is added to today's count and isn't
  // lost to a later reset.
  EnsureOffers();
  if (refresh.manualRefreshGainPerMapEntry > 0)
    SetManualRefreshCount(SaturatingAdd(manualRefreshCount_, refresh.manualRefreshGainPerMapEntry));
  mapEntriesSinceAutoRefresh_ = SaturatingAdd(mapEntriesSinceAutoRefresh_, 1);
  // With 3 entries per refresh, the first two end here and the third renews the offers and starts
  // again from 0. A setting of 1 or less renews them on every entry.
  if (mapEntriesSinceAutoRefresh_ < refresh.mapEntriesPerAutoRefresh) return;
  mapEntriesSinceAutoRefresh_ = 0;
  RegenerateOffers(true);
  if (refresh.notifyAutoRefresh) SetAutoRefreshNotice(true);
}

void BlackMarketManager::SetAutoRefreshNotice(bool unviewed) {
  hasUnviewedAutoRefresh_ = unviewed;
  AutoRefreshNoticeChanged.Raise();
}

void BlackMarketManager::MarkAutoRefreshViewed() {
  // The test avoids raising the event when there is nothing to mark.
  if (hasUnviewedAutoRefresh_) SetAutoRefreshNotice(false);
}

// Loading.

void BlackMarketManager::RestoreAutoRefreshProgress(int entries, bool unviewed) {
  mapEntriesSinceAutoRefresh_ = std::max(0, entries);
  SetAutoRefreshNotice(unviewed);
}

void BlackMarketManager::RestoreManualRefreshState(int count, std::string_view date) {
  manualRefreshCount_ = std::max(0, count);
  manualRefreshCountDate_ = Trim(date);
  // Zero stops the next call from adjusting the saved count by a change of allowance. A saved
  // count of 1 from today stays 1; one from another day becomes the full allowance.
  appliedDailyManualRefreshCount_ = 0;
  RefreshManualRefreshStateIfNeeded();
  RefreshStateChanged.Raise();
}

void BlackMarketManager::RestoreOffers(BlackMarketOffers offers) {
  offers_ = std::move(offers);
  hasInitializedOfferState_ = true;
  OffersChanged.Raise();
}

// The next call that needs offers generates new ones. Refresh counts and map progress are kept.
void BlackMarketManager::ForgetOffers() {
  offers_.clear();
  hasInitializedOfferState_ = false;
  OffersChanged.Raise();
}
