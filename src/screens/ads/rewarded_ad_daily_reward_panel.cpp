/*
 * Shows how many ads were watched today and lets the player claim the rewards for reaching each
 * tier, plus optional item rewards that cost an ad of their own. The numbers and claims live in
 * the save's RewardedAdCounters; the panel itself remembers just which item slot waits for its ad.
 * OnBuild creates the parts, and RefreshPanel redraws them from the counters on opening, after
 * each save or load, and after a claim. A tier is granted directly, while an item slot first goes
 * through an ad and is granted in HandleItemAdCompleted.
 */
#include "screens/ads/rewarded_ad_daily_reward_panel.h"

#include <fmt/format.h>

#include <array>

#include "inventory/inventory_manager.h"
#include "kit/kit.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"
#include "persistence/save/save_manager.h"

namespace {

// Matched to TierThresholds by index. The ad counts are written into the texts, so a changed
// threshold needs a changed text too.
constexpr std::array<const char*, RewardedAdCounters::TierThresholds.size()> DailyTierLabels{
    "3次广告奖励: +5次地图经验", "5次广告奖励: 再+5次地图经验",
    "10次广告奖励: 1个随机收藏品\n（优先未收藏）"};
// The length sets how many item slots OnBuild creates. Slots count from 1, so slot 1 uses index 0.
constexpr std::array<const char*, 2> DailyItemRewardIds{"daily_item_reward:st015", "daily_item_reward:st004"};

// The dialog grows upward for the item slots.
constexpr float DailyDialogHeight = 1160, DailyDialogBottom = 1684, DailyItemSectionHeight = 292;

// `slot` must be between 1 and the number of ids, as it is turned into an index unchecked.
AdRewardOffer BuildDailyItemOffer(int slot) {
  return {.rewardId = DailyItemRewardIds[size_t(slot - 1)],
          .kind = AdRewardKind::DailyItemReward,
          .buttonText = "观看广告领取",
          .claimedButtonText = "领取中"};
}

void AddTierPictures(SceneObject& recess, size_t index) {
  if (RewardedAdCounters::TierThresholds[index] ==
      RewardedAdCounters::RewardedAdDailyRewardThresholdCollectible) {
    kit::AddPicture(recess, "Crate", RectTransform::At(16, 16, 124, 124), "menu/menu-daily-reward");
    return;
  }
  kit::AddPicture(recess, "Map", RectTransform::At(14, 12, 116, 116), "menu/menu-maps");
  // The first tier gets one star and a later map tier gets two.
  if (index > 0) kit::AddPicture(recess, "SecondStar", RectTransform::At(46, 88, 58, 58), "signs/sign-exp");
  kit::AddPicture(recess, "Star", RectTransform::At(84, 82, 66, 66), "signs/sign-exp");
}

// Looked up anew at each use, so the panel holds no reference into the save.
RewardedAdCounters& AdCounters() { return SaveManager::Require().rewardedAds; }

}  // namespace

void RewardedAdDailyRewardPanel::OnBuild() {
  kit::AddVeil(Object());
  // Has no place yet; RefreshPanel sets it, since the height depends on whether the item slots are
  // shown.
  SceneObject& dialog = kit::AddFrame(Object(), "Dialog", {}, kit::Frame::Panel, 1.5f).Object();
  dialog_ = dialog;
  kit::AddLabel(dialog, "Title", RectTransform::At(0, 22, 960, 84), "每日广告奖励",
                {.size = 52, .shadow = true});
  BuildCounters(dialog);
  for (size_t i = 0; i < DailyTierLabels.size(); ++i) BuildTier(dialog, i);
  // The slots start at 998 and 1138, below the last tier, which ends at 792 + 188 = 980. The
  // second one ends at 1268.
  for (int slot = 1; slot <= int(DailyItemRewardIds.size()); ++slot)
    itemSlots_.emplace_back().Build(dialog, fmt::format("DailyItem{}", slot),
                                    RectTransform::At(40, 858 + 140 * float(slot), 880, OfferStrip::Height),
                                    [this, slot] { ClaimItemSlot(slot); });
  // Measured from the dialog's lower edge at the base height of 1160, so the button moves down
  // with that edge when the dialog grows by 292: from 1004 to 1296, clear of the slots.
  kit::AddButton(dialog, "CloseButton", RectTransform::AtBottom(264, 1004, 432, 112, DailyDialogHeight),
                 {.text = "关闭", .frame = kit::Frame::ButtonSteel, .scale = 1.5f}, [this] { Close(); });
}

void RewardedAdDailyRewardPanel::BuildCounters(SceneObject& dialog) {
  SceneObject& field =
      kit::AddFrame(dialog, "Counters", RectTransform::At(40, 116, 880, 264), kit::Frame::Inset).Object();
  dailyAdCountText_ = kit::AddLabel(field, "Today", RectTransform::At(28, 16, 824, 64), "",
                                    {.size = 42, .color = kit::colors::Gold});
  // One sign for each ad up to the highest threshold. With ten, the last starts at 35 + 82 * 9 =
  // 773 and ends at 845, inside the field's 880; a higher threshold would need a smaller step.
  for (int i = 0; i < RewardedAdCounters::TierThresholds.back(); ++i)
    viewSigns_.emplace_back(kit::AddPicture(field, "View", RectTransform::At(35 + 82 * float(i), 86, 72, 72),
                                            "signs/sign-video"));
  kit::AddColor(field, "Line", RectTransform::At(28, 176, 824, 3), kit::colors::Divider);
  totalAdCountText_ =
      kit::AddLabel(field, "Total", RectTransform::At(32, 186, 360, 60), "",
                    {.size = 28, .color = kit::colors::Quiet, .align = TextAlign::Left, .bold = false});
  remainingMapExpEntriesText_ =
      kit::AddLabel(field, "BonusEntries", RectTransform::At(400, 186, 448, 60), "",
                    {.size = 28, .color = kit::colors::Elsewhere, .align = TextAlign::Right, .bold = false});
}

void RewardedAdDailyRewardPanel::BuildTier(SceneObject& dialog, size_t index) {
  const int requiredAds = RewardedAdCounters::TierThresholds[index];
  SceneObject& card =
      kit::AddFrame(dialog, fmt::format("Tier{}", requiredAds),
                    RectTransform::At(40, 396 + 198 * float(index), 880, 188), kit::Frame::Card)
          .Object();
  // The reference is good until `tiers_` grows again, which is why the click handler below
  // captures the number of ads and not the tier.
  Tier& tier = tiers_.emplace_back(Tier{requiredAds});
  SceneObject& recess =
      kit::AddFrame(card, "Recess", RectTransform::At(16, 16, 156, 156), kit::Frame::Inset).Object();
  // The pictures share a group so that RefreshTier can fade them with one alpha value.
  tier.pictures = AddRect(recess, "Pictures", RectTransform::Fill()).Add<CanvasGroup>();
  AddTierPictures(tier.pictures->Object(), index);
  tier.status = kit::AddLabel(card, "Status", RectTransform::At(192, 16, 452, 156), DailyTierLabels[index],
                              {.align = TextAlign::Left, .minSize = 26});
  const kit::Place place = RectTransform::At(648, 38, 212, 112);
  tier.claim = kit::AddButton(card, "ClaimButton", place, {.size = 42, .scale = 1.5f},
                              [this, requiredAds] { ClaimTier(requiredAds); });
  // Lies in the same place as the claim button; RefreshTier shows one of the two.
  tier.claimed = kit::AddFrame(card, "Claimed", place, kit::Frame::ButtonOff, 1.5f).Object();
  kit::AddPicture(*tier.claimed, "Tick", RectTransform::At(26, 34, 40, 40), "signs/sign-ticked");
  kit::AddLabel(*tier.claimed, "Text", RectTransform::Fill(70, 4, 14, 8), "已领取",
                {.size = 36, .color = kit::colors::Quiet});
}

void RewardedAdDailyRewardPanel::OnOpen(const std::any& context) {
  SlideAnimatedPanel::OnOpen(context);
  SaveManager& saves = SaveManager::Require();
  Listen(saves.SaveCompleted, [this] { RefreshPanel(); });
  Listen(saves.LoadCompleted, [this] { RefreshPanel(); });
  // The listeners react to later saves and loads, so the first display needs its own call.
  RefreshPanel();
}

// Refreshing.

void RewardedAdDailyRewardPanel::RefreshPanel() {
  // Without a dialog there is nothing to redraw, as OnBuild hasn't run.
  if (!dialog_) return;
  // The lower edge stays at 1684 and the top moves: 1160 high starts at 524, 1452 high at 232.
  const float height = DailyDialogHeight + (showLegacyDailyItemRewardButtons ? DailyItemSectionHeight : 0);
  RectOf(*dialog_).SetPlace(RectTransform::AtBottom(60, DailyDialogBottom - height, 960, height));
  const RewardedAdCounters& counters = AdCounters();
  RefreshCounters(counters);
  for (const Tier& tier : tiers_) RefreshTier(tier, counters);
  for (int slot = 1; slot <= int(itemSlots_.size()); ++slot) RefreshItemSlot(slot, counters);
}

void RewardedAdDailyRewardPanel::RefreshCounters(const RewardedAdCounters& counters) {
  const int today = counters.RewardedAdTodayCount();
  dailyAdCountText_->SetText(fmt::format("今日广告次数: {}", today));
  totalAdCountText_->SetText(fmt::format("累计广告次数: {}", counters.RewardedAdTotalCount()));
  remainingMapExpEntriesText_->SetText(
      fmt::format("剩余地图经验加成次数: {}", counters.RewardedAdMapExpBonusRemainingMapEntries()));
  // With 4 ads today the first four signs are bright and the others faint. A count beyond the
  // number of signs lights them all.
  for (size_t i = 0; i < viewSigns_.size(); ++i)
    viewSigns_[i]->SetColor(Color::White.WithAlpha(int(i) < today ? 1 : 0.2f));
}

void RewardedAdDailyRewardPanel::RefreshTier(const Tier& tier, const RewardedAdCounters& counters) {
  std::string reason;
  const bool claimed = counters.IsRewardedAdDailyRewardClaimed(tier.requiredAds);
  // The reason is not shown here: any refusal gives the same button text.
  const bool claimable = counters.CanClaimRewardedAdDailyReward(tier.requiredAds, reason);
  tier.pictures->options.alpha = claimed ? 0.45f : 1;
  tier.status->SetColor(claimed ? kit::colors::Quiet : kit::colors::Text);
  tier.claimed->SetActive(claimed);
  tier.claim->Object().SetActive(!claimed);
  tier.claim->SetInteractable(claimable);
  kit::SetTextSize(kit::LabelOf(*tier.claim), claimable ? 42 : 36);
  kit::SetButtonText(*tier.claim, claimable ? "领取" : "未达成");
}

// A hidden slot returns before the item lookup. An unknown item still gets a line, with its id for
// a name and an empty frame. Once claimed, the slot loses its button but stays visible.
void RewardedAdDailyRewardPanel::RefreshItemSlot(int slot, const RewardedAdCounters& counters) {
  const OfferStrip& strip = itemSlots_[size_t(slot - 1)];
  strip.Object().SetActive(showLegacyDailyItemRewardButtons);
  if (!showLegacyDailyItemRewardButtons) return;
  const std::string itemId = counters.GetRewardedAdDailyItemRewardItemId(slot);
  const ItemData* item = InventoryManager::Require().FindItemById(itemId);
  strip.ShowItem(item, fmt::format("奖励 {} 个 {}", counters.GetRewardedAdDailyItemRewardCount(slot),
                                   item ? item->DisplayName() : itemId));
  const AdRewardOffer offer = BuildDailyItemOffer(slot);
  // Disables the waiting slot alone. The other one can still be tapped, and FindItemSlotRefusal
  // turns that tap down.
  const bool pending = slot == pendingDailyItemRewardSlot_;
  strip.ShowClaim(pending ? offer.claimedButtonText : offer.buttonText, !pending);
  strip.ClaimButton().Object().SetActive(!counters.IsRewardedAdDailyItemRewardClaimed(slot));
}

// Claims.

void RewardedAdDailyRewardPanel::ClaimTier(int requiredAds) {
  // No ad is shown here, as the views are already counted. The counters decide again and supply
  // the text for either outcome.
  std::string summary, reason;
  const bool granted = AdCounters().TryClaimRewardedAdDailyReward(requiredAds, summary, reason);
  ShowOutcome(granted, granted ? summary : reason);
}

// Returns the first reason against the claim, or an empty string if it may go ahead. The CanOffer
// check must stay, because ClaimItemSlot then uses IRewardedAds::Current() without testing it.
std::string RewardedAdDailyRewardPanel::FindItemSlotRefusal(int slot, const AdRewardOffer& offer) const {
  if (pendingDailyItemRewardSlot_ != 0) return "广告奖励领取中，请稍候";
  if (std::string reason; !AdCounters().CanClaimRewardedAdDailyItemReward(slot, reason)) return reason;
  return IRewardedAds::CanOffer(offer) ? "" : AdFailureText(AdRewardResult::NotAvailable, "");
}

void RewardedAdDailyRewardPanel::ClaimItemSlot(int slot) {
  if (!showLegacyDailyItemRewardButtons) return;
  const AdRewardOffer offer = BuildDailyItemOffer(slot);
  if (const std::string refusal = FindItemSlotRefusal(slot, offer); !refusal.empty())
    return ShowOutcome(false, refusal);
  // Set before the ad is requested: if the callback ran during that call, setting it afterwards
  // would leave the slot waiting for good.
  pendingDailyItemRewardSlot_ = slot;
  RefreshPanel();
  IRewardedAds::Current()->ShowRewardedAd(
      offer, [panel = Ref(*this), slot](const AdRewardOffer&, AdRewardResult result) {
        if (panel) panel->HandleItemAdCompleted(slot, result);
      });
}

// The panel may have closed meanwhile; the reward is still due.
void RewardedAdDailyRewardPanel::HandleItemAdCompleted(int slot, AdRewardResult result) {
  // Cleared for every result, before the early return. Otherwise a failed ad would block both
  // slots.
  pendingDailyItemRewardSlot_ = 0;
  if (result != AdRewardResult::Rewarded) return ShowOutcome(false, AdFailureText(result, "未获得奖励"));
  std::string summary, reason;
  // The counters check the claim once more, so a watched ad can still end in a refusal with its
  // reason.
  const bool granted = AdCounters().TryClaimRewardedAdDailyItemReward(slot, summary, reason);
  ShowOutcome(granted, granted ? summary : reason);
}

// Every claim ends here, granted or not, and the refresh comes last so that it draws the counters
// and the pending slot as the claim left them.
void RewardedAdDailyRewardPanel::ShowOutcome(bool granted, const std::string& message) {
  granted ? UIAudio::PlayJingle(AdRewardSound) : UIAudio::PlayDragFail();
  NotificationPanel::Push(message);
  RefreshPanel();
}
