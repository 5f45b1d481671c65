/*
 * Shows the details of one stack in a popup beside the object it was opened from. Show,
 * ShowReadOnly and ShowCollectionPreview each pack their request into a Showing and pass it to
 * Present, which builds the parts if needed, fills in texts and buttons, then measures and places
 * them. The stack in shown_ decides whether the popup counts as active. While open, it follows its
 * anchor and host through events and OnUpdate and hides when either goes away.
 */
#include "screens/item_popup/item_desc_panel.h"

#include <algorithm>

#include "engine/core/text.h"
#include "items/item_database.h"
#include "kit/slide_animated_panel.h"
#include "kit/ui_manager.h"
#include "screens/item_popup/item_texts.h"

namespace {

constexpr float PopupWidth = 600, PopupInset = 44, PopupInnerWidth = PopupWidth - 2 * PopupInset;
constexpr float PopupItemGap = 12;
constexpr float PopupFrameAndButtonsHeight = 560;  // the most that everything but the description takes

kit::Place PopupRow(float top, float height) {
  return RectTransform::At(PopupInset, top, PopupInnerWidth, height);
}

void ShowPopupText(Label& label, const std::string& text) {
  label.SetText(text);
  label.Object().SetActive(!text.empty());
}

}  // namespace

// Building.

void ItemDescPanel::OnBuild() {
  kit::AddFrame(Object(), "Frame", RectTransform::Fill(), kit::Frame::Popup);
  const auto addText = [this](const char* name, const kit::Place& place, kit::LabelLook look) -> Label& {
    look.align = TextAlign::Left;
    return kit::AddLabel(Object(), name, place, "", look);
  };
  nameText_ = addText("Name", RectTransform::At(PopupInset, 34, 420, 54), {.size = 42, .minSize = 28});
  rarityText_ = addText("Rarity", RectTransform::At(PopupInset, 92, 70, 40), {.size = 28});
  typeText_ = addText("Type", RectTransform::At(116, 92, 350, 40),
                      {.size = 28, .color = kit::colors::Quiet, .bold = false});
  coin_ = kit::AddPicture(Object(), "Coin", RectTransform::At(PopupInset, 138, 42, 42), "signs/currency-gold")
              .Object();
  priceText_ = addText("Price", RectTransform::At(94, 138, 112, 42), {.color = kit::colors::Gold});
  // A part given an empty place, or a row at top 0, gets its real position in Arrange each time
  // the popup is shown.
  weaponStatsText_ = addText("WeaponStats", {}, {.size = 28, .color = kit::colors::Elsewhere, .bold = false});
  rule_ = kit::AddColor(Object(), "Rule", {}, kit::colors::Divider).Object();
  descText_ = kit::AddScrollingText(Object(), "Description", PopupRow(0, 100));
  descView_ = descText_->Object().FindInParents<ScrollView>();
  collectHintText_ = kit::AddLabel(Object(), "CollectHint", PopupRow(0, 44), "",
                                   {.size = 26, .color = Color::Hex(0xb8b8b8), .bold = false, .wrap = true});
  kit::AddCloseButton(Object(), RectTransform::At(472, 34, 92, 92), [this] { Hide(); });
  BuildButtons();
}

void ItemDescPanel::BuildButtons() {
  const auto add = [this](const char* name, const char* text, bool main,
                          void (ItemDescPanel::*action)()) -> Button& {
    return kit::AddButton(Object(), name, PopupRow(0, 92),
                          {.text = text,
                           .size = main ? 36.0f : 32.0f,
                           .frame = main ? kit::Frame::Button : kit::Frame::ButtonSteel},
                          [this, action] { (this->*action)(); });
  };
  upgradeButton_ = add("UpgradeButton", "铸造", true, &ItemDescPanel::OnClickUpgradeButton);
  collectButton_ = add("CollectButton", "收藏", true, &ItemDescPanel::OnClickCollectButton);
  useButton_ = add("UseButton", "使用", true, &ItemDescPanel::OnClickUseButton);
  kit::RunWhileGrey(*useButton_);
  sellButton_ = add("SellButton", "出售", false, &ItemDescPanel::OnClickSellButton);
  lockButton_ = add("LockButton", "加锁", false, &ItemDescPanel::OnClickLockButton);
  markButton_ = add("MarkButton", "标记", false, &ItemDescPanel::OnClickMarkButton);
  lockButton_->look.isSwitch = markButton_->look.isSwitch = true;
}

// Showing and hiding.

ItemDescPanel* ItemDescPanel::ActivePanel() {
  auto* popup = FindPanel<ItemDescPanel>();
  return popup && popup->shown_.stack ? popup : nullptr;
}

void ItemDescPanel::Show(Item& view) {
  Present({.stack = view.Runtime(),
           .view = view,
           .anchor = view.Object(),
           .host = view.Object().FindInParents<UIPanel>()});
}

void ItemDescPanel::ShowReadOnly(ItemPtr item, RectTransform& anchor, UIPanel& host, bool hidePrice) {
  Present({.stack = std::move(item), .anchor = anchor.Object(), .host = host, .hidePrice = hidePrice});
}

void ItemDescPanel::ShowCollectionPreview(const BuildingMaterialItemData* item, RectTransform& anchor,
                                          UIPanel& host) {
  // The preview has no stack to show, so one of a single unit is made for display. A null item
  // gives a null stack, on which Present hides the popup.
  Present({.stack = item ? std::make_shared<ItemRuntime>(item, 1) : nullptr,
           .anchor = anchor.Object(),
           .host = host,
           .collectionPreview = true});
}

void ItemDescPanel::Toggle(Item& view) { IsShowing(view) ? Hide() : Show(view); }

void ItemDescPanel::Hide() {
  // Drops the references to the stack, anchor and host, so ActivePanel no longer returns this
  // panel.
  shown_ = {};
  Object().SetActive(false);
}

void ItemDescPanel::HideIfHostedBy(const UIPanel& host) {
  if (ItemDescPanel* popup = ActivePanel(); popup && popup->shown_.host.Get() == &host) popup->Hide();
}

void ItemDescPanel::Present(Showing showing) {
  // A request without data also closes what was shown before. Past this check shown_.stack has
  // data, on which RefreshTexts and ShowingItemId rely.
  if (!showing.stack || !showing.stack->Data()) return Hide();
  shown_ = std::move(showing);
  PreventHideOnStart();
  EnsureBuilt();
  Object().SetActive(true);
  Object().SetAsLastSibling();
  RefreshTexts();
  RefreshButtons();
  // Runs after the refreshes because it measures the new texts and skips buttons that are hidden.
  Arrange();
  descView_->JumpToTop();
}

void ItemDescPanel::OnEnable() {
  Listen(AnyClosing(), [](UIPanel& panel) { HideIfHostedBy(panel); });
  Listen(AnyOpened(), [this](UIPanel& panel) {
    if (panel.BlocksWorldInput()) Hide();  // another screen now covers the host
  });
}

void ItemDescPanel::OnUpdate() {
  // Null for a host that doesn't slide, which then isn't tested; a sliding one takes the popup
  // down as soon as it starts to close.
  const auto* sliding = dynamic_cast<const SlideAnimatedPanel*>(shown_.host.Get());
  if (!shown_.anchor || !shown_.anchor->ActiveInTree() || (sliding && sliding->IsClosing())) Hide();
}

std::string ItemDescPanel::ShowingItemId() const { return shown_.stack ? shown_.stack->Data()->itemID : ""; }

bool ItemDescPanel::IsShowingItemId(std::string_view itemId) const {
  // A blank id is refused first, as it would equal the empty id of a hidden popup.
  return !IsBlank(itemId) && EqualsIgnoreCase(ShowingItemId(), itemId);
}

RectTransform* ItemDescPanel::GetUpgradeButtonRect() const { return kit::ShownRectOrNull(upgradeButton_); }

// Content and layout.

void ItemDescPanel::RefreshTexts() {
  const ItemRuntime& stack = *shown_.stack;
  const ItemData& data = *stack.Data();
  nameText_->SetText(data.DisplayName());
  rarityText_->SetText(ItemTexts::RarityName(data.rarity));
  rarityText_->SetColor(RarityColor(data.rarity));
  typeText_->SetText(ItemTexts::TypeLine(stack));
  coin_->SetActive(!shown_.hidePrice);
  ShowPopupText(*priceText_, shown_.hidePrice ? "" : std::to_string(data.price));
  ShowPopupText(*weaponStatsText_, ItemTexts::WeaponLine(stack));
  const BuildingMaterialItemData* previewed = shown_.collectionPreview ? AsCollectible(&data) : nullptr;
  const std::string preview = previewed ? ItemTexts::CollectiblePreview(*previewed) : "";
  descText_->SetText(preview.empty() ? ItemTexts::Description(stack) : preview);
}

// The parts follow each other downward; a hidden one takes no space. A text too long for the screen scrolls.
void ItemDescPanel::Arrange() {
  const RectTransform& layerRoot = RectOf(*Object().Parent());
  RectOf(weaponStatsText_->Object())
      .SetPlace(RectTransform::At(shown_.hidePrice ? PopupInset : 214, 138, 250, 42));
  // The price row spans 138 to 180, so the rule lies at 190; with neither price nor weapon line in
  // that row it moves up to 144.
  const float ruleTop = shown_.hidePrice && weaponStatsText_->Text().empty() ? 144 : 190;
  RectOf(*rule_).SetPlace(PopupRow(ruleTop, 3));

  // On a layer 1080 high the description gets at most 1080 - 560 = 520; a text of 300 keeps its
  // 300.
  const float viewHeight =
      std::min(descText_->PreferredSize().y, layerRoot.Size().y - PopupFrameAndButtonsHeight);
  RectOf(descView_->Object()).SetPlace(PopupRow(ruleTop + 12, viewHeight));

  const Vec2 size{PopupWidth, ArrangeButtons(ruleTop + 12 + viewHeight) + 40};
  // The anchor may sit elsewhere in the tree, so its corners go through screen space into the
  // layer's coordinates, in which the popup is placed.
  const Rect onScreen = RectOf(*shown_.anchor).ScreenRect();
  const Vec2 corner = layerRoot.ScreenToLocal(onScreen.min);
  const Rect item{corner, layerRoot.ScreenToLocal(onScreen.Max()) - corner};
  Rectangle().SetPlace(
      RectTransform::Centered(size.x, size.y, PlaceNearItem(item, size, layerRoot.LocalRect())));
}

// Returns the lower edge of the last row.
float ItemDescPanel::ArrangeButtons(float top) {
  // `top` is the lower edge so far and `gap` the space before the next part. From 502 with one
  // main button shown, that button spans 520 to 616, the small row starts at 626 and 718 is
  // returned.
  float gap = 18;
  const auto addRow = [&](SceneObject& part, float height, float gapBelow) {
    if (!part.ActiveSelf()) return;
    RectOf(part).SetPlace(PopupRow(top + gap, height));
    top += gap + height;
    gap = gapBelow;
  };
  addRow(collectHintText_->Object(), collectHintText_->PreferredSize().y + 4, 6);
  for (const Ref<Button>& button : {upgradeButton_, collectButton_, useButton_})
    addRow(button->Object(), 96, 10);

  constexpr float Spacing = 10, Height = 92;
  std::vector<Ref<Button>> row{sellButton_, lockButton_, markButton_};
  std::erase_if(row, [](const Ref<Button>& button) { return !button->Object().ActiveSelf(); });
  // Adding one spacing to the width lets n steps hold n gaps: three buttons give 522 / 3 = 174 per
  // step and 164 per button, two give 261 and 251.
  const float step = (PopupInnerWidth + Spacing) / float(row.size());
  for (size_t i = 0; i < row.size(); ++i)
    RectOf(row[i]->Object())
        .SetPlace(RectTransform::At(PopupInset + step * float(i), top + gap, step - Spacing, Height));
  return top + gap + Height;
}

Vec2 ItemDescPanel::PlaceNearItem(const Rect& item, Vec2 size, const Rect& bounds) {
  struct Side {
    float space, needed;
    Vec2 center;
  };
  const Vec2 needed = size + Vec2{PopupItemGap, PopupItemGap}, half = size * 0.5f;
  // `reach` is half the item, the gap and half the popup: for an item 100 wide, 50 + 612 - 300 =
  // 362.
  const Vec2 middle = item.Center(), reach = item.size * 0.5f + needed - half;
  const Side sides[] = {{bounds.Max().x - item.Max().x, needed.x, middle + Vec2{reach.x, 0}},
                        {item.min.x - bounds.min.x, needed.x, middle - Vec2{reach.x, 0}},
                        {bounds.Max().y - item.Max().y, needed.y, middle + Vec2{0, reach.y}},
                        {item.min.y - bounds.min.y, needed.y, middle - Vec2{0, reach.y}}};
  // A side with enough room beats one without, then more space wins; on a tie the earlier one
  // does, in the order right, left, above, below. If the popup needs 612 and has 160 on the right
  // and 1660 on the left, it goes left.
  const auto rank = [](const Side& side) { return std::pair(side.space >= side.needed, side.space); };
  const Vec2 center = std::ranges::max_element(sides, {}, rank)->center;
  // The centre is pulled back into these limits even when no side had room, so the popup may then
  // cover the item. If it is larger than the bounds, low exceeds high and the outer max lets the
  // left and lower edges win.
  const Vec2 low = bounds.min + half, high = bounds.Max() - half;
  return {std::max(low.x, std::min(center.x, high.x)), std::max(low.y, std::min(center.y, high.y))};
}
