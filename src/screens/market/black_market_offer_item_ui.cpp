/*
 * Lays out one offer's row once and fills it again for each offer it is given. Create adds the
 * frame and the component and lets Build make the children; Bind then stores the offer and its
 * item, tints the pictures and has ShowTexts write the rest. Taps go back to the panel with
 * whatever is bound at that moment, so a row must be bound before it can be tapped.
 */
#include "screens/market/black_market_offer_item_ui.h"

#include <fmt/format.h>

#include "items/collection_bonuses.h"
#include "items/item_database.h"
#include "kit/sound/ui_audio.h"
#include "screens/market/black_market_panel.h"

namespace {

constexpr float OfferTextLeft = 284, OfferLevelWidth = 108;
constexpr Color SoldOutTint = Color::Hex(0x8c8c8c);

}  // namespace

BlackMarketOfferItemUI& BlackMarketOfferItemUI::Create(SceneObject& parent, std::string name,
                                                       BlackMarketPanel& panel) {
  Image& card =
      kit::AddFrame(parent, std::move(name), RectTransform::At(0, 0, Width, Height), kit::Frame::Card);
  auto& row = card.Object().Add<BlackMarketOfferItemUI>();
  row.Build(panel);
  return row;
}

void BlackMarketOfferItemUI::Build(BlackMarketPanel& panel) {
  // Shared by the card and the price button. The panel is held by reference and so must outlive
  // the row.
  const auto buy = [this, &panel] {
    UIAudio::PlayClick();
    panel.TryBuy(offer_);
  };
  Object().Add<Button>(Button::Options{.pressedScale = 0.985f}).OnClick.Always(buy);
  // Silent, because the handler already plays the click.
  price_ = kit::AddButton(
      Object(), "Price", RectTransform::At(768, 26, 246, 112),
      {.text = "0", .size = 42, .scale = 1.5f, .sign = "signs/currency-gold", .signSize = 52, .silent = true},
      buy);

  iconBackground_ =
      kit::AddFrame(Object(), "Icon", RectTransform::At(12, 12, 248, 140), kit::Frame::CellItem);
  // Bind never disables this button, so a sold-out item can still be looked at.
  iconBackground_->Object().Add<Button>().OnClick.Always([this, &panel] {
    UIAudio::PlayClick();
    panel.ShowOfferDetail(*offer_, *item_, RectOf(icon_->Object()));
  });
  icon_ = kit::AddPicture(iconBackground_->Object(), "IconImage", RectTransform::Centered(224, 120), {});

  name_ = kit::AddLabel(Object(), "Name", RectTransform::At(OfferTextLeft, 24, 460, 60), "",
                        {.size = 42, .align = TextAlign::Left, .minSize = 28});
  requiredLevel_ = kit::AddLabel(Object(), "RequiredLevel", RectTransform::At(OfferTextLeft, 90, 100, 48), "",
                                 {.align = TextAlign::Left});
  // Has no place yet; ShowTexts sets it by whether a level is shown.
  stock_ = kit::AddLabel(Object(), "Stock", {}, "", {.size = 28, .align = TextAlign::Left, .bold = false});
}

void BlackMarketOfferItemUI::Bind(BlackMarketOfferPtr offer, const ItemData& item) {
  offer_ = std::move(offer);
  // Not owned: the item data must outlive the binding.
  item_ = &item;
  const Color tint = offer_->soldOut ? SoldOutTint : Color::White;
  Get<Image>().SetColor(tint);
  // The tint multiplies the rarity colour, so white leaves it as it is and the sold-out grey
  // darkens it.
  iconBackground_->SetColor(RarityColor(item.rarity) * tint);
  icon_->SetPicture(item.itemIcon);
  icon_->SetColor(tint);
  Get<Button>().SetInteractable(!offer_->soldOut);
  price_->SetInteractable(!offer_->soldOut);
  ShowTexts();
}

void BlackMarketOfferItemUI::ShowTexts() {
  using namespace kit::colors;
  const bool soldOut = offer_->soldOut;
  name_->SetText(item_->DisplayName());
  name_->SetColor(soldOut ? Off : Text);
  kit::SetButtonText(*price_, std::to_string(offer_->priceGold));

  const int level = GetEffectiveRequiredLevel(*item_);
  requiredLevel_->Object().SetActive(level > 0);
  requiredLevel_->SetText(fmt::format("Lv.{}", level));
  requiredLevel_->SetColor(soldOut ? Off : Gold);

  // The stock moves into the level's room when there is none: it starts at 284 then, and at 392
  // beside a level.
  RectOf(stock_->Object())
      .SetPlace(RectTransform::At(OfferTextLeft + (level > 0 ? OfferLevelWidth : 0), 90, 200, 48));
  stock_->SetText("库存 " + kit::Colored(std::to_string(offer_->count), soldOut ? Bad : Text));
  stock_->SetColor(soldOut ? Off : Quiet);
}
