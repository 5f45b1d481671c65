/*
 * Lays out and fills the strip that presents one ad offer, along with the arrows that step between
 * offers. Build creates the parts and must come first, since the other methods use the references
 * it sets. Arrange then places the parts as a row or, in a tall strip, as a card. ShowReward turns
 * a reward into text, frame and picture through ShowItem or ShowIcon, while ShowClaim changes the
 * button alone.
 */
#include "screens/ads/offer_strip.h"

#include <array>

#include "engine/core/text.h"
#include "items/item_database.h"
#include "persistence/ads/rewarded_ad_reward_definition.h"

namespace {

constexpr float StripMargin = 18, ArrowSize = 88, ArrowRoom = ArrowSize + 8;
constexpr int ShortLabelCharacters = 6;

// `side` is 0 for the left end and 1 for the right, and serves as both anchor and pivot. The
// margin points inward: side 1 with margin 18 gives an offset of -18, so the right edge ends 18
// units inside the strip.
kit::Place AtStripEnd(float side, float margin, Vec2 size) {
  return RectTransform::Anchored({side, 0.5f}, {side, 0.5f}, {side == 0 ? margin : -margin, 0}, size);
}

Picture CurrencyPicture(ResourceType type) {
  // The order must follow the values of ResourceType, which index the array. A new type enlarges
  // it and leaves a null pointer at the end until its picture is added.
  constexpr std::array<const char*, AllResourceTypes.size()> Pictures{
      "signs/currency-gold", "signs/currency-diamond", "signs/currency-energy", "signs/currency-token",
      "signs/currency-refined-stone"};
  return Pictures[size_t(type)];
}

// Colours the first match of the digits; text that doesn't contain them comes back unchanged.
std::string WithGoldNumber(std::string text, int number) {
  const std::string digits = std::to_string(number);
  if (const size_t at = text.find(digits); at != text.npos)
    text.replace(at, digits.size(), kit::Colored(digits, kit::colors::Gold));
  return text;
}

}  // namespace

void OfferArrows::Build(SceneObject& area, const std::function<void(int step)>& stepped) {
  const auto add = [&](const char* name, float side, const char* sign, int step) -> Button& {
    return kit::AddButton(area, name, AtStripEnd(side, 0, {ArrowSize, ArrowSize}),
                          {.frame = kit::Frame::ButtonSteel, .sign = sign, .signSize = 52, .quick = true},
                          [stepped, step] { stepped(step); });
  };
  previous_ = add("PreviousOfferButton", 0, "signs/sign-previous", -1);
  next_ = add("NextOfferButton", 1, "signs/sign-next", 1);
}

void OfferArrows::Show(bool shown, bool interactable) const {
  for (const Ref<Button>& button : {previous_, next_}) {
    button->Object().SetActive(shown);
    button->SetInteractable(interactable);
  }
}

void OfferStrip::Build(SceneObject& parent, std::string name, const kit::Place& place,
                       std::function<void()> claimed) {
  SceneObject& strip = kit::AddFrame(parent, std::move(name), place, kit::Frame::Plate).Object();
  object_ = strip;
  cell_ = kit::AddFrame(strip, "Reward", {}, kit::Frame::Slot);
  icon_ = kit::AddPicture(cell_->Object(), "Icon", RectTransform::Centered(92, 92), {});
  description_ = kit::AddLabel(strip, "Description", {}, "", {.align = TextAlign::Left, .minSize = 26});
  arrowArea_ = AddRect(strip, "Arrows");
  claim_ = kit::AddButton(strip, "ClaimOfferButton", {},
                          {.text = RewardedAdRewardDefinition::DefaultButtonText,
                           .size = 32,
                           .frame = kit::Frame::ButtonGold,
                           .sign = "signs/sign-video",
                           .signSize = 52},
                          std::move(claimed));
  // The parts were created without places. This gives them a first layout, without arrows and with
  // the narrow button, until the caller arranges them for its offer.
  Arrange(false, "");
}

// In a row the button takes 316 units, or 430 for a label of more than 6 characters. With arrows
// and the narrow button, the right inset is 18 + 316 + 16 = 350, the picture starts at 18 + 96 =
// 114 and ends at 214, and the text starts at 230. A card ignores both arguments.
void OfferStrip::Arrange(bool withArrows, const std::string& offerLabel) const {
  if (RectOf(*object_).Size().y >= CardHeight) return ArrangeAsCard();
  const float claimWidth = CountCharacters(offerLabel) > ShortLabelCharacters ? 430 : 316;
  const float right = StripMargin + claimWidth + 16, arrows = withArrows ? ArrowRoom : 0;
  RectOf(claim_->Object()).SetPlace(AtStripEnd(1, StripMargin, {claimWidth, 96}));
  RectOf(*arrowArea_).SetPlace(RectTransform::Fill(StripMargin, 0, right, 0));
  RectOf(cell_->Object()).SetPlace(AtStripEnd(0, StripMargin + arrows, {100, 100}));
  RectOf(description_->Object()).SetPlace(RectTransform::Fill(134 + arrows, 15, right + arrows, 15));
}

void OfferStrip::ArrangeAsCard() const {
  const float width = RectOf(*object_).Size().x;
  kit::SetFrame(object_->Get<Image>(), kit::Frame::Inset);
  RectOf(cell_->Object()).SetPlace(RectTransform::At(28, 14, 100, 100));
  // In a card 880 wide the text runs from 144 to 854 and the button from 20 to 860.
  RectOf(description_->Object()).SetPlace(RectTransform::At(144, 16, width - 170, 96));
  RectOf(claim_->Object()).SetPlace(RectTransform::At(20, 120, width - 40, 96));
}

void OfferStrip::ShowIcon(const Picture& picture, kit::Frame frame, Color color) const {
  kit::SetFrame(*cell_, frame);
  cell_->SetColor(color);
  icon_->SetPicture(picture);
  // An empty picture hides the icon and leaves the bare frame.
  icon_->Object().SetActive(bool(picture));
}

void OfferStrip::ShowItem(const ItemData* item, const std::string& description) const {
  description_->SetText(description);
  if (item)
    ShowIcon(item->itemIcon, kit::Frame::CellItem, RarityColor(item->rarity));
  else
    ShowIcon({}, kit::Frame::Slot, Color::White);
}

void OfferStrip::ShowReward(const RewardedAdRewardDefinition* reward) const {
  if (!reward) return ShowItem(nullptr, "");
  if (reward->rewardType == RewardedAdRewardContentType::Item) {
    // A reward of several items is shown by its first; an empty list shows an empty slot beside
    // the description.
    const RewardedAdItemRewards items = reward->BuildConfiguredItemRewards();
    return ShowItem(items.empty() ? nullptr : items.front().itemData, reward->DescriptionText());
  }
  const bool isTool = reward->rewardType == RewardedAdRewardContentType::Tool;
  const std::string text = reward->DescriptionText();
  description_->SetText(isTool ? WithGoldNumber(text, reward->toolCount) : text);
  const Picture toolIcon = reward->toolDefinition ? reward->toolDefinition->icon : Picture();
  // What is neither item nor tool counts as a currency. A tool without a definition gets the empty
  // picture, which hides the icon.
  ShowIcon(isTool ? toolIcon : CurrencyPicture(reward->resourceType), kit::Frame::Slot, Color::White);
}

void OfferStrip::ShowClaim(const std::string& label, bool interactable) const {
  kit::SetButtonText(*claim_, label);
  claim_->SetInteractable(interactable);
}
