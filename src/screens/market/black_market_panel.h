/*
 * Declares a panel whose rows call back into it, TryBuy for a purchase and ShowOfferDetail for a
 * popup placed at an anchor. Building, opening and the per-frame update are separate overrides,
 * and the private Refresh methods split the redraw into offers, refresh button, ad button and
 * category dots.
 */
#pragma once
#include <vector>

#include "basics/ad_reward.h"
#include "economy/market/black_market_offer.h"
#include "kit/kit.h"
#include "kit/slide_animated_panel.h"
#include "screens/inventory/item_grid_host.h"

class BlackMarketOfferItemUI;
class RedDotView;

// The black market: the offers of one category, the paid refresh, and the ad that refills the refreshes.
class BlackMarketPanel : public SlideAnimatedPanel, public IItemPopupHost {
 public:
  bool BlocksWorldInput() const override { return true; }
  bool IsReadOnlyMode() const override { return true; }

  // Called by the rows.
  void TryBuy(BlackMarketOfferPtr offer);
  void ShowOfferDetail(const BlackMarketOffer& offer, const ItemData& item, RectTransform& anchor);

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  void OnClose() override { refreshAdRequestInProgress_ = false; }
  void OnUpdate() override;

 private:
  void BuildTabs(SceneObject& content);
  void BuildRefreshControls(SceneObject& content);

  void RefreshAll();
  void RefreshRefreshButton();
  void RefreshRefreshAdButton();
  void RefreshCategoryRedDots();
  void RefreshOffers();

  void HandleRefreshClicked();
  void ShowPayment(bool paid, const std::string& message);
  void HandleRefreshAdClicked();
  void HandleRefreshAdCompleted(AdRewardResult result);

  Ref<SceneObject> ground_, offerList_;
  std::vector<Ref<BlackMarketOfferItemUI>> rows_;  // reused; surplus ones are inactive
  std::vector<Ref<RedDotView>> categoryDots_;
  Ref<Label> refreshCountText_;
  Ref<Button> refreshButton_, refreshAdButton_;
  // The category held from construction on, until something selects another.
  BlackMarketCategory currentCategory_ = BlackMarketCategory::BuildingMaterial;
  // Starts false and is set back to false by OnClose, so a request still pending when the panel
  // closes doesn't mark the next opening as busy.
  bool refreshAdRequestInProgress_ = false;
  double nextRefreshAdStateTime_ = 0;
};
