/*
 * Runs the market screen on top of BlackMarketManager, which holds the offers and the refresh
 * count. OnOpen has the offers made, listens for changes and draws; the commands call the manager,
 * report the outcome and redraw everything. When no refreshes are left, an ad can refill them:
 * refreshAdRequestInProgress_ then greys both refresh buttons from the tap until the result
 * arrives. While the ad button is visible, OnUpdate brings the refresh controls up to date about
 * once a second.
 */
#include "screens/market/black_market_panel.h"

#include <fmt/format.h>

#include <algorithm>

#include "economy/market/black_market_manager.h"
#include "engine/core/clock.h"
#include "kit/notification_panel.h"
#include "kit/red_dot_view.h"
#include "kit/sound/ui_audio.h"
#include "kit/ui_manager.h"
#include "persistence/save/save_manager.h"
#include "screens/item_popup/item_desc_panel.h"
#include "screens/market/black_market_offer_item_ui.h"

namespace {

// A step is the row's height of 164 and a gap of 8.
constexpr float OfferListBottom = 1628, OfferStep = 172, GroundMargin = 24;
constexpr double RefreshAdStateRefreshInterval = 1;

// Built anew at each call, so the button text follows the count that the manager gives at that
// time.
AdRewardOffer RefreshAdOffer() {
  const int count = BlackMarketManager::Require().RefreshCountFromAd();
  return {.rewardId = "black_market_refresh_count",
          .kind = AdRewardKind::FreeRefreshShop,
          .buttonText = fmt::format("观看广告补充{}次", count),
          .claimedButtonText = "补充中",
          .sourceId = "BlackMarketRefreshCount"};
}

// Without an ad service there is no cooldown; FindRefreshAdRefusal then leaves the answer to
// CanOffer.
int RefreshAdCooldownSeconds() {
  const IRewardedAds* ads = IRewardedAds::Current();
  return ads ? ads->SharedCooldownSeconds() : 0;
}

// Empty when the ad can be shown now.
std::string FindRefreshAdRefusal() {
  // The first obstacle found is the one reported: the market's own rule, then the shared cooldown,
  // then whether an ad is there.
  if (std::string reason; !BlackMarketManager::Require().CanRefillManualRefreshCountFromAd(reason))
    return reason;
  if (const int seconds = RefreshAdCooldownSeconds(); seconds > 0)
    return fmt::format("广告奖励冷却中: {}s", seconds);
  return IRewardedAds::CanOffer(RefreshAdOffer()) ? "" : AdFailureText(AdRewardResult::NotAvailable, "");
}

// An offer without item data doesn't count, just as RefreshOffers leaves it out of the list.
bool IsLegendaryOffer(const BlackMarketOfferPtr& offer) {
  const ItemData* item = BlackMarketManager::TryGetItem(*offer);
  return item && item->rarity == Rarity::Legendary;
}

}  // namespace

// Building. The stall stays at the top of a tall screen, everything else at the bottom.

void BlackMarketPanel::OnBuild() {
  kit::AddColor(Object(), "Background", RectTransform::Fill(), Color::Hex(0x1b1f24)).look.catchesHits = true;
  kit::AddPicture(Object(), "Stall", RectTransform::At(0, 0, 1080, 1440), "scenes/scene-market");
  kit::AddLabel(Object(), "Title", RectTransform::At(102, 296, 276, 96), "黑市",
                {.size = 64, .color = kit::colors::Gold, .shadow = true});
  SceneObject& content = kit::AddScreenContent(Object());
  // Gets its place in RefreshOffers, since its height depends on the number of offers.
  ground_ = kit::AddFrame(content, "Ground", {}, kit::Frame::Panel).Object();
  offerList_ = AddRect(content, "Offers", RectTransform::Fill());
  BuildTabs(content);
  BuildRefreshControls(content);
  kit::AddScreenCloseButton(Object(), [this] { Close(); });
}

void BlackMarketPanel::BuildTabs(SceneObject& content) {
  // Texts and signs must stand in the order of AllBlackMarketCategories, because the index of a
  // tapped tab is looked up there.
  kit::TabBar& tabs =
      kit::AddTabBar(content, "Tabs", RectTransform::At(20, 1640, 1040, 100),
                     {.texts = {"建筑物品", "武器装备", "升级石", "消耗品", "药剂材料"},
                      .signs = {"items/item-build-brick", "items/armor-helmet-bike",
                                "items/item-stone-ringing", "items/item-use-hot-rice", "menu/menu-reagent"},
                      .gap = 5,
                      .textSize = 28});
  tabs.Tapped.Always([this](int index) {
    currentCategory_ = AllBlackMarketCategories[size_t(index)];
    RefreshAll();
  });
  // A tab is (1040 - 4 * 5) / 5 = 204 wide, and with its gap makes the step of 209.
  // RefreshCategoryRedDots finds a dot by the category's value, which therefore has to equal the
  // tab's index.
  for (int i = 0; i < tabs.TabCount(); ++i)
    categoryDots_.emplace_back(AddRedDot(content, fmt::format("RedDot{}", i), {188 + 209 * float(i), 1626}));
}

void BlackMarketPanel::BuildRefreshControls(SceneObject& content) {
  refreshCountText_ = kit::AddLabel(content, "RefreshCountText", RectTransform::At(32, 1756, 290, 112), "",
                                    {.align = TextAlign::Left, .minSize = 26});
  refreshAdButton_ = kit::AddButton(content, "RefreshAdButton", RectTransform::At(296, 1756, 432, 112),
                                    {.text = RefreshAdOffer().buttonText,
                                     .frame = kit::Frame::ButtonGold,
                                     .scale = 1.5f,
                                     .sign = "signs/sign-video",
                                     .signSize = 56},
                                    [this] { HandleRefreshAdClicked(); });
  refreshButton_ =
      kit::AddButton(content, "RefreshButton", RectTransform::At(740, 1756, 320, 112),
                     {.text = fmt::format("刷新:{}", BlackMarketManager::Require().RefreshCostGold()),
                      .size = 42,
                      .frame = kit::Frame::ButtonBlue,
                      .scale = 1.5f,
                      .sign = "signs/currency-gold",
                      .signSize = 52},
                     [this] { HandleRefreshClicked(); });
  kit::RunWhileGrey(*refreshButton_);
}

// Drawing.

void BlackMarketPanel::OnOpen(const std::any& context) {
  SlideAnimatedPanel::OnOpen(context);
  BlackMarketManager& market = BlackMarketManager::Require();
  // Comes before the listeners and the first drawing, so the list has offers to show and changes
  // made here don't redraw it early.
  market.EnsureOffers();
  market.MarkAutoRefreshViewed();
  Listen(market.OffersChanged, [this] { RefreshAll(); });
  Listen(market.RefreshStateChanged, [this] { RefreshRefreshButton(); });
  // A request left over from an earlier opening must not keep the buttons grey.
  refreshAdRequestInProgress_ = false;
  RefreshAll();
}

// Counts the ad's cooldown down, and notices a new day.
void BlackMarketPanel::OnUpdate() {
  // With refreshes left the ad button is hidden, and the polling rests.
  if (!refreshAdButton_ || !refreshAdButton_->Object().ActiveSelf() ||
      Clock::RealNow() < nextRefreshAdStateTime_)
    return;
  nextRefreshAdStateTime_ = Clock::RealNow() + RefreshAdStateRefreshInterval;
  RefreshRefreshButton();
}

void BlackMarketPanel::RefreshAll() {
  RefreshRefreshButton();
  RefreshCategoryRedDots();
  RefreshOffers();
}

void BlackMarketPanel::RefreshRefreshButton() {
  BlackMarketManager& market = BlackMarketManager::Require();
  const int count = market.ManualRefreshCount();
  const Color color = count > 0 ? kit::colors::Gold : kit::colors::Bad;
  refreshCountText_->SetText("剩余刷新次数: " + kit::Colored(std::to_string(count), color));
  // A refresh needs one left, enough gold and no ad under way.
  refreshButton_->SetInteractable(
      count > 0 && !refreshAdRequestInProgress_ &&
      ResourceService::Require().CanAfford(ResourceType::Gold, market.RefreshCostGold()));
  // The ad is offered only once the refreshes are used up.
  refreshAdButton_->Object().SetActive(count == 0);
  if (count == 0) RefreshRefreshAdButton();
}

void BlackMarketPanel::RefreshRefreshAdButton() {
  const int cooldown = RefreshAdCooldownSeconds();
  const std::string idleText = cooldown > 0 ? fmt::format("冷却 {}s", cooldown) : RefreshAdOffer().buttonText;
  // A running request takes precedence over the cooldown, and the cooldown over the usual text.
  kit::SetButtonText(*refreshAdButton_,
                     refreshAdRequestInProgress_ ? RefreshAdOffer().claimedButtonText : idleText);
  refreshAdButton_->SetInteractable(!refreshAdRequestInProgress_ && FindRefreshAdRefusal().empty());
}

void BlackMarketPanel::RefreshCategoryRedDots() {
  // Goes through all categories, not only the open one, so a dot can point to a legendary offer
  // behind another tab.
  for (BlackMarketCategory category : AllBlackMarketCategories)
    categoryDots_[size_t(category)]->SetManualActive(
        std::ranges::any_of(BlackMarketManager::Require().GetOffersByCategory(category), IsLegendaryOffer));
}

// The list stands on the tabs and grows upwards.
void BlackMarketPanel::RefreshOffers() {
  // The rows are about to show other offers, so a popup anchored to one of them would stand beside
  // the wrong item.
  ItemDescPanel::HideIfHostedBy(*this);
  BlackMarketOffers offers = BlackMarketManager::Require().GetOffersByCategory(currentCategory_);
  // Done before anything is counted, so no gap is left in the list and every item looked up below
  // exists.
  std::erase_if(offers,
                [](const BlackMarketOfferPtr& offer) { return !BlackMarketManager::TryGetItem(*offer); });
  // Rows are added but never removed. Going from six offers to four leaves the last two inactive
  // for later use.
  while (rows_.size() < offers.size())
    rows_.emplace_back(
        BlackMarketOfferItemUI::Create(*offerList_, fmt::format("Offer_{}", rows_.size() + 1), *this));

  // Three offers give 1628 - 3 * 172 = 1112. The ground then starts at 1088 and is 888 high; its
  // lower edge stays at 1976 for any number of offers.
  const float top = OfferListBottom - OfferStep * float(offers.size());
  RectOf(*ground_).SetPlace(RectTransform::At(-6, top - GroundMargin, 1092, 2000 - top));
  for (size_t i = 0; i < rows_.size(); ++i) {
    SceneObject& row = rows_[i]->Object();
    row.SetActive(i < offers.size());
    if (i >= offers.size()) continue;
    RectOf(row).SetPlace(RectTransform::At(20, top + OfferStep * float(i), BlackMarketOfferItemUI::Width,
                                           BlackMarketOfferItemUI::Height));
    rows_[i]->Bind(offers[i], *BlackMarketManager::TryGetItem(*offers[i]));
  }
}

// Commands.

void BlackMarketPanel::TryBuy(BlackMarketOfferPtr offer) {
  // The offer is taken by value, so it stays valid even if the purchase makes the rows bind to
  // others.
  std::string reason;
  const bool bought = BlackMarketManager::Require().TryBuy(std::move(offer), reason);
  ShowPayment(bought, bought ? "购买成功。" : reason);
}

void BlackMarketPanel::ShowOfferDetail(const BlackMarketOffer& offer, const ItemData& item,
                                       RectTransform& anchor) {
  // Makes a stack just for the popup. A sold-out offer with a count of 0 is shown as a single
  // item.
  const ItemPtr shown = BlackMarketManager::CreateRuntimeForOffer(offer, item);
  shown->SetCount(std::max(1, offer.count));
  // This panel is the host, which lets RefreshOffers hide the popup. The last argument hides the
  // price.
  if (auto* popup = FindPanel<ItemDescPanel>()) popup->ShowReadOnly(shown, anchor, *this, true);
}

void BlackMarketPanel::HandleRefreshClicked() {
  std::string reason;
  // The manager decides and gives the reason; the state of the button isn't relied on here.
  const bool refreshed = BlackMarketManager::Require().TryRefresh(reason);
  Pointer::RenewClicked();  // the player hasn't seen the new offers yet
  ShowPayment(refreshed, refreshed ? "黑市商品已刷新。" : reason);
}

// Redraws after a refusal too, since the cause may be that the screen was out of date.
void BlackMarketPanel::ShowPayment(bool paid, const std::string& message) {
  paid ? UIAudio::PlayTrade() : UIAudio::PlayDragFail();
  NotificationPanel::Push(message);
  RefreshAll();
}

void BlackMarketPanel::HandleRefreshAdClicked() {
  // Asked again at the tap, because up to a second may have passed since the button was last
  // updated.
  if (const std::string refusal = FindRefreshAdRefusal(); !refusal.empty()) {
    NotificationPanel::PushRefusal(refusal);
    return RefreshAll();
  }
  // Set before the ad is requested: if the result came at once, setting it afterwards would leave
  // the buttons grey.
  refreshAdRequestInProgress_ = true;
  RefreshRefreshButton();
  IRewardedAds::Current()->ShowRewardedAd(
      RefreshAdOffer(), [panel = Ref<BlackMarketPanel>(this)](const AdRewardOffer&, AdRewardResult result) {
        if (panel) panel->HandleRefreshAdCompleted(result);
      });
}

void BlackMarketPanel::HandleRefreshAdCompleted(AdRewardResult result) {
  // Cleared for every result, before the redraw at the end, so that a failed ad can be tried
  // again.
  refreshAdRequestInProgress_ = false;
  if (result == AdRewardResult::Rewarded) {
    // Only a rewarded result refills the count. The gold returned is the extra amount named in the
    // message.
    const int gold = BlackMarketManager::Require().GrantManualRefreshAdReward();
    SaveManager::Require().RecordRewardedAdSharedOfferClaim(true);
    UIAudio::PlayJingle(AdRewardSound);
    NotificationPanel::Push(fmt::format("黑市刷新次数已补充，额外获得{}金币。", gold));
  } else {
    NotificationPanel::PushRefusal(AdFailureText(result, "未补充刷新次数"));
  }
  RefreshAll();
}
