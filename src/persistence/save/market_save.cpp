/*
 * Moves the collection and the black market between their managers and the save. Each capture
 * function appends a manager's records to the save's lists, so these should start out empty, and
 * each apply function builds a complete new list before handing it over. Offers need the most
 * work: their affixes are converted both ways, and on load blank ids are replaced, amounts are
 * clamped and traits are looked up again by id.
 */
#include "persistence/save/market_save.h"

#include <algorithm>

#include "economy/collection_buff_service.h"
#include "economy/market/black_market_manager.h"
#include "engine/core/random.h"

namespace {

BlackMarketOfferSaveData CaptureOffer(const BlackMarketOffer& offer) {
  // The category is stored as a plain number, so reordering BlackMarketCategory would move the
  // offers of existing saves to other categories.
  BlackMarketOfferSaveData saved{.offerId = offer.offerId,
                                 .itemId = offer.itemId,
                                 .category = int(offer.category),
                                 .count = offer.count,
                                 .priceGold = offer.priceGold,
                                 .soldOut = offer.soldOut,
                                 .rollEquipmentAffixes = offer.rollEquipmentAffixes,
                                 .hasPreRolledEquipmentData = offer.hasPreRolledEquipmentData};
  CaptureAffixes(offer.equipmentAffixes, offer.equipmentTraitAffixes, saved.equipmentAffixes,
                 saved.equipmentTraitAffixes);
  return saved;
}

// Offers and affixes saved without an id get a fresh random one, which differs at each load until
// it is saved.
std::string IdOrNew(const std::string& id) { return IsBlank(id) ? Random::Identifier() : id; }

BlackMarketOffer RestoreOffer(const BlackMarketOfferSaveData& saved, const SaveRestorer& restorer) {
  // An offer with nothing left counts as sold out whatever its flag says: a saved count of -3
  // becomes 0 and soldOut becomes true. A negative price becomes 0.
  BlackMarketOffer offer{.offerId = IdOrNew(saved.offerId),
                         .itemId = Trim(saved.itemId),
                         .category = BlackMarketCategory(saved.category),
                         .count = std::max(0, saved.count),
                         .priceGold = std::max(0, saved.priceGold),
                         .soldOut = saved.soldOut || saved.count < 1,
                         .rollEquipmentAffixes = saved.rollEquipmentAffixes,
                         .hasPreRolledEquipmentData = saved.hasPreRolledEquipmentData};
  // The values are passed by position, in another order than AffixSaveData declares them.
  for (const AffixSaveData& affix : saved.equipmentAffixes)
    offer.equipmentAffixes.push_back(
        {affix.targetStat, affix.value, affix.modType, affix.tier, IdOrNew(affix.affixId), affix.affixType});
  // The save holds only the trait's id. An affix whose trait can't be found is left out and
  // reported, unless its id is blank, but the offer itself stays.
  for (const TraitAffixSaveData& affix : saved.equipmentTraitAffixes) {
    if (const CharacterTraitDefinitionSO* trait = restorer.FindTrait(affix.traitId))
      offer.equipmentTraitAffixes.push_back({trait, IdOrNew(affix.affixId), affix.sourceKind});
    else if (!IsBlank(affix.traitId))
      restorer.Skip("Missing trait definition for black market offer: {}", affix.traitId);
  }
  return offer;
}

}  // namespace

void CaptureCollections(GameSaveData& data) {
  const CollectionBuffService* collection = CollectionBuffService::Instance();
  if (!collection) return;
  for (const CollectedItemRecord& record : collection->CreateSaveSnapshot())
    data.collections.push_back({record.itemID, record.level});
}

// The restorer isn't needed, since records are passed on by id without looking up items; the
// parameter keeps the signature equal to that of ApplyBlackMarket.
void ApplyCollections(const GameSaveData& data, const SaveRestorer&) {
  CollectionBuffService* collection = CollectionBuffService::Instance();
  if (!collection) return;
  std::vector<CollectedItemRecord> records;
  for (const CollectionItemSaveData& saved : data.collections) records.push_back({saved.itemId, saved.level});
  collection->LoadCollectedItems(std::move(records));
}

void CaptureBlackMarket(GameSaveData& data) {
  BlackMarketManager* market = BlackMarketManager::Instance();
  if (!market) return;
  GameProgressSaveData& saved = data.progress;
  saved.blackMarketMapEntriesSinceAutoRefresh = market->MapEntriesSinceAutoRefresh();
  saved.blackMarketHasUnviewedAutoRefresh = market->HasUnviewedAutoRefresh();
  saved.blackMarketManualRefreshCount = market->ManualRefreshCount();
  saved.blackMarketManualRefreshDate = market->ManualRefreshCountDate();
  saved.hasBlackMarketOfferState = market->HasInitializedOfferState();
  // Sold-out offers are written too, so they come back as sold out.
  for (const BlackMarketOfferPtr& offer : market->Offers())
    saved.blackMarketOffers.push_back(CaptureOffer(*offer));
}

void ApplyBlackMarket(const GameSaveData& data, const SaveRestorer& restorer) {
  BlackMarketManager* market = BlackMarketManager::Instance();
  if (!market) return;
  const GameProgressSaveData& saved = data.progress;
  // Both refresh states are restored before the offers are considered, so they survive even when
  // the save has no offers to give.
  market->RestoreAutoRefreshProgress(saved.blackMarketMapEntriesSinceAutoRefresh,
                                     saved.blackMarketHasUnviewedAutoRefresh);
  market->RestoreManualRefreshState(saved.blackMarketManualRefreshCount, saved.blackMarketManualRefreshDate);
  // An empty list alone would be ambiguous. This flag separates a market whose offers were never
  // set up, which forgets its offers, from one that was set up and has none, which gets the empty
  // list.
  if (!saved.hasBlackMarketOfferState) return market->ForgetOffers();
  BlackMarketOffers offers;
  for (const BlackMarketOfferSaveData& offer : saved.blackMarketOffers)
    if (!IsBlank(offer.itemId))
      offers.push_back(std::make_shared<BlackMarketOffer>(RestoreOffer(offer, restorer)));
  market->RestoreOffers(std::move(offers));
}
