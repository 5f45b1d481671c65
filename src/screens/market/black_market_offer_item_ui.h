#pragma once
#include "economy/market/black_market_offer.h"
#include "kit/kit.h"

class BlackMarketPanel;

// One offer's row. A tap on the picture shows the item, a tap anywhere else buys one.
class BlackMarketOfferItemUI : public Component {
 public:
  static constexpr float Width = 1040, Height = 164;

  static BlackMarketOfferItemUI& Create(SceneObject& parent, std::string name, BlackMarketPanel& panel);
  void Bind(BlackMarketOfferPtr offer, const ItemData& item);

 private:
  void Build(BlackMarketPanel& panel);
  void ShowTexts();

  BlackMarketOfferPtr offer_;
  const ItemData* item_ = nullptr;
  Ref<Image> iconBackground_, icon_;
  Ref<Label> name_, requiredLevel_, stock_;
  Ref<Button> price_;
};
