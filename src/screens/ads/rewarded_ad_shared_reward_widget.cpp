/*
 * Draws one rewarded offer on a strip and sends its claim to the shared reward service. The base
 * reward comes from the fixed or the runtime slot, depending on bindingMode, and
 * ResolveActiveReward narrows a random choice down to one item. RefreshView and Claim both go
 * through that method and share selectedConfiguredRewardIndex_, which is what keeps the claimed
 * item the same as the one on show. RefreshView can run at any time, since Strip() builds the
 * controls when they are first needed.
 */
#include "screens/ads/rewarded_ad_shared_reward_widget.h"

#include <fmt/format.h>

#include "basics/tutorial_guide.h"
#include "engine/core/random.h"
#include "engine/ui/layout.h"
#include "kit/kit.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"
#include "persistence/ads/rewarded_ad_shared_reward_service.h"

void RewardedAdSharedRewardWidget::OnEnable() {
  SharedOfferView::OnEnable();
  RefreshView();
}

const OfferStrip& RewardedAdSharedRewardWidget::Strip() {
  if (strip_) return *strip_;
  strip_.emplace().Build(Object(), "Strip", RectTransform::Fill(), [this] { Claim(); });
  arrows_.Build(strip_->ArrowArea(), [this](int step) { Step(step); });
  return *strip_;
}

// Sets the mode and the fixed reward before it clears the runtime one, because the clearing also
// redraws the widget and that draw must already see the new values.
void RewardedAdSharedRewardWidget::ConfigureFixedRewardDefinition(
    const RewardedAdRewardDefinition* definition) {
  bindingMode = RewardedAdSharedRewardBindingMode::Fixed;
  fixedReward_ = definition ? Reward(*definition) : std::nullopt;
  ClearRuntimeRewardDefinition();
}

// Resetting the index to -1 drops the player's pick, so the redraw chooses a random item of the
// new reward.
void RewardedAdSharedRewardWidget::SetRuntimeRewardDefinition(const RewardedAdRewardDefinition* definition) {
  runtimeReward_ = definition ? Reward(*definition) : std::nullopt;
  selectedConfiguredRewardIndex_ = -1;
  RefreshView();
}

RewardedAdItemRewards RewardedAdSharedRewardWidget::SelectableItems() const {
  const Reward& base = BaseReward();
  return base && base->IsRandomItemChoice() ? base->BuildConfiguredItemRewards() : RewardedAdItemRewards();
}

// A reward without a random choice is returned as it is. Otherwise the index is drawn once and
// then kept, until it no longer fits the list: index 3 is redrawn when only three items are left.
// A choice without items counts as no reward.
RewardedAdSharedRewardWidget::Reward RewardedAdSharedRewardWidget::ResolveActiveReward() {
  const Reward& base = BaseReward();
  if (!base || !base->IsRandomItemChoice()) return base;
  const RewardedAdItemRewards items = SelectableItems();
  if (items.empty()) return std::nullopt;
  int& index = selectedConfiguredRewardIndex_;
  if (index < 0 || index >= int(items.size())) index = Random::Range(0, int(items.size()));
  const RewardedAdItemRewardEntry& picked = items[size_t(index)];
  return base->CreateRuntimeSingleItemRewardDefinition(picked.itemData, picked.itemCount);
}

void RewardedAdSharedRewardWidget::RefreshView() {
  const OfferStrip& strip = Strip();
  const Reward reward = ResolveActiveReward();
  const bool coolingDown = RewardedAdSharedRewardService::GetRemainingCooldownSeconds() > 0;
  ShowContent(strip.Object(), !ITutorialGuide::IsPresenting() && !(hideDuringCooldown && coolingDown) &&
                                  (reward || !hideWhenRewardMissing));
  if (!IsShown()) return;
  const bool hasChoice = SelectableItems().size() > 1;
  strip.Arrange(hasChoice || leaveRoomForArrows, reward ? reward->ButtonText() : "");
  strip.ShowReward(reward ? &*reward : nullptr);
  ShowClaimState(reward ? &*reward : nullptr);
  arrows_.Show(hasChoice, !IsClaimInProgress());
}

// The first state that applies wins: a running claim, then the cooldown (12 seconds left reads "冷却
// 12s"), then the service's own check. The reward may be null and is dereferenced only if that
// check allows the claim.
void RewardedAdSharedRewardWidget::ShowClaimState(const RewardedAdRewardDefinition* reward) {
  const auto& service = RewardedAdSharedRewardService::EnsureInstance();
  if (service.IsClaimInProgress()) return Strip().ShowClaim("领取中", false);
  if (const int seconds = service.GetRemainingCooldownSeconds(); seconds > 0)
    return Strip().ShowClaim(fmt::format("冷却 {}s", seconds), false);
  std::string reason;
  AdRewardResult blockedResult;
  const bool allowed = service.CanClaimReward(reward, reason, blockedResult);
  Strip().ShowClaim(allowed ? reward->ButtonText() : RewardedAdRewardDefinition::DefaultButtonText, allowed);
}

// The service's StateChanged redraws the widget. The outcome is shown even if the widget is gone by then.
void RewardedAdSharedRewardWidget::Claim() {
  const Reward reward = ResolveActiveReward();
  RewardedAdSharedRewardService::EnsureInstance().ClaimReward(
      reward ? &*reward : nullptr, [](AdRewardResult result, const std::string& text) {
        result == AdRewardResult::Rewarded ? UIAudio::PlayJingle(AdRewardSound) : UIAudio::PlayDragFail();
        NotificationPanel::Push(text);
      });
  RefreshView();
}

// Wraps at both ends: with three items, a step of 1 from index 2 leads to index 0. During a claim
// the index stays put.
void RewardedAdSharedRewardWidget::Step(int step) {
  if (const int count = int(SelectableItems().size()); count > 1 && !IsClaimInProgress())
    selectedConfiguredRewardIndex_ = kit::WrapIndex(selectedConfiguredRewardIndex_ + step, count);
  RefreshView();
}

RewardedAdSharedRewardWidget& AddSharedRewardWidget(SceneObject& parent, std::string name,
                                                    const kit::Place& place,
                                                    const RewardedAdRewardDefinition* definition) {
  SceneObject& object = AddRect(parent, std::move(name), place);
  // Added ahead of the widget, whose first draw looks for a LayoutElement to switch on or off and
  // would otherwise add one without this height.
  object.Add<LayoutElement>(LayoutElement::Options{.preferred = {-1, OfferStrip::Height}});
  auto& widget = object.Add<RewardedAdSharedRewardWidget>();
  widget.ConfigureFixedRewardDefinition(definition);
  return widget;
}
