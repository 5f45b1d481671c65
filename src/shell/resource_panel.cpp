/*
 * Shows two currency amounts and keeps them current while the panel is open. Building creates the
 * two labels empty, opening fills them and starts listening for resource changes, and both paths
 * go through Show, which rereads the balance from the service. A late check each frame keeps the
 * bar drawn over an open black market.
 */
#include "shell/resource_panel.h"

#include "engine/core/text.h"
#include "kit/kit.h"
#include "kit/ui_manager.h"
#include "screens/market/black_market_panel.h"

namespace {

// With x = 24 the plate spans 44 to 280, so the second amount at 296 starts 16 units after it.
Label& AddAmount(SceneObject& parent, float x, const char* name, Picture sign) {
  kit::AddFrame(parent, "Plate", RectTransform::At(x + 20, 32, 236, 80), kit::Frame::Plate).look.catchesHits =
      false;
  kit::AddPicture(parent, "Sign", RectTransform::At(x, 28, 88, 88), std::move(sign));
  return kit::AddLabel(parent, name, RectTransform::At(x + 98, 32, 148, 80), "",
                       {.size = 36, .align = TextAlign::Left});
}

}  // namespace

void ResourcePanel::OnBuild() {
  goldText_ = AddAmount(Object(), 24, "GoldText", "signs/currency-gold");
  refinedStoneText_ = AddAmount(Object(), 24 + 272, "RefinedStoneText", "signs/currency-refined-stone");
}

void ResourcePanel::OnOpen(const std::any&) {
  Show(ResourceType::Gold);
  Show(ResourceType::RefinedStone);
  // The amounts carried by the event are ignored, since Show reads the balance itself.
  Listen(ResourceService::Require().OnResourceChanged,
         [this](ResourceType type, int64_t, int64_t) { Show(type); });
}

// The bar stays above the black market, which has no gold display of its own.
void ResourcePanel::OnLateUpdate() {
  const auto* market = FindPanel<BlackMarketPanel>();
  if (market && market->IsOpen() && market->Object().SiblingIndex() > Object().SiblingIndex())
    Object().SetAsLastSibling();
}

void ResourcePanel::Show(ResourceType type) {
  // Without this check any other resource would be written into the refined stone label.
  if (type != ResourceType::Gold && type != ResourceType::RefinedStone) return;
  Label& text = type == ResourceType::Gold ? *goldText_ : *refinedStoneText_;
  const std::string amount = FormatCompactNumber(ResourceService::Require().Get(type));
  // Compares the shortened text, so a change too small to alter it causes no pop.
  if (amount == text.Text()) return;
  text.SetText(amount);
  kit::PopIn(text.Object());
}
