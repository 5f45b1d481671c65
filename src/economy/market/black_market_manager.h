#pragma once
#include <string>
#include <string_view>

#include "economy/market/black_market_offer.h"
#include "economy/market/black_market_settings.h"
#include "engine/core/event.h"
#include "engine/core/object.h"

// A shop of random offers, paid in gold. The offers are renewed every few map entries, or for gold as long as
// refreshes are left. Nothing here saves.
class BlackMarketManager : public Singleton<BlackMarketManager> {
 public:
  explicit BlackMarketManager(const BlackMarketSettingsSO* settings = nullptr)
      : settings_(settings ? *settings : DefaultSettings()) {}

  Event<> OffersChanged, RefreshStateChanged, AutoRefreshNoticeChanged;

  // Offers. The first ones are generated on demand.
  const BlackMarketOffers& Offers() const { return offers_; }
  bool HasInitializedOfferState() const { return hasInitializedOfferState_; }
  void EnsureOffers();
  void RegenerateOffers(bool notify);
  BlackMarketOffers GetOffersByCategory(BlackMarketCategory category);
  // Null when the item is unknown, locked or no longer sold.
  static const ItemData* TryGetItem(const BlackMarketOffer& offer);
  static ItemPtr CreateRuntimeForOffer(const BlackMarketOffer& offer, const ItemData& item);
  // One unit, into the warehouse. A refusal leaves offer, wallet and warehouse as they were.
  bool TryBuy(BlackMarketOfferPtr offer, std::string& reason);

  // Manual refreshes. Every read first applies a new day or a changed allowance.
  int RefreshCostGold() const;
  int RefreshCountFromAd() const { return settings_.refresh.manualRefreshCountFromAd; }
  int ManualRefreshCount();
  const std::string& ManualRefreshCountDate();
  bool TryRefresh(std::string& reason);
  bool CanRefillManualRefreshCountFromAd(std::string& reason);
  // For a watched ad: adds the refreshes, whatever is left by now, and returns the gold that comes with them.
  int GrantManualRefreshAdReward();

  // Automatic refreshes.
  void NotifyBattleMapEntered();
  int MapEntriesSinceAutoRefresh() const { return mapEntriesSinceAutoRefresh_; }
  bool HasUnviewedAutoRefresh() const { return hasUnviewedAutoRefresh_; }
  void MarkAutoRefreshViewed();

  // Loading.
  void RestoreAutoRefreshProgress(int entries, bool unviewed);
  // Restore the collection first: the saved count already includes its bonus.
  void RestoreManualRefreshState(int count, std::string_view date);
  void RestoreOffers(BlackMarketOffers offers);
  void ForgetOffers();  // the next use generates new ones

 private:
  static const BlackMarketSettingsSO& DefaultSettings();
  int GetDailyManualRefreshCount() const;
  void RefreshManualRefreshStateIfNeeded();
  void SetManualRefreshCount(int count);
  void SetAutoRefreshNotice(bool unviewed);

  const BlackMarketSettingsSO& settings_;
  BlackMarketOffers offers_;
  bool hasInitializedOfferState_ = false;
  int mapEntriesSinceAutoRefresh_ = 0;
  bool hasUnviewedAutoRefresh_ = false;
  int manualRefreshCount_ = 0;
  std::string manualRefreshCountDate_;
  int appliedDailyManualRefreshCount_ = 0;  // the allowance granted for that date; 0: none recorded
};
