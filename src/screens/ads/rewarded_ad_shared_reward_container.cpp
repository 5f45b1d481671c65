/*
 * Deals the rewards of a pool out to a column of offer widgets. RefreshContainer decides whether
 * the content shows, then reassigns the rewards if forced to or if there are none to give, and
 * redraws the widgets and arrows. selectedRewardIndex_ is the pool position of the first runtime
 * widget, and the others follow from it. A claim or cooldown change redraws only the arrows here,
 * because the widgets listen for it themselves.
 */
#include "screens/ads/rewarded_ad_shared_reward_container.h"

#include <algorithm>

#include "basics/tutorial_guide.h"
#include "engine/core/random.h"
#include "engine/ui/layout.h"
#include "kit/kit.h"
#include "persistence/ads/rewarded_ad_shared_reward_service.h"

void RewardedAdSharedRewardContainer::OnEnable() {
  SharedOfferView::OnEnable();
  RefreshContainer(options.reshuffleOnEnable || !hasAssignedRuntimeRewards_);
}

// Built on first use, which may precede OnCreate.
const std::vector<Ref<RewardedAdSharedRewardWidget>>& RewardedAdSharedRewardContainer::Widgets() {
  if (contentRoot_) return widgets_;
  contentRoot_ = AddRect(Object(), "Content", RectTransform::Fill());
  const float width = RectOf(Object()).Size().x;
  for (int i = 0; i < std::max(options.widgetCount, 1); ++i) {
    auto& widget = AddSharedRewardWidget(*contentRoot_, "Offer" + std::to_string(i),
                                         RectTransform::At(0, 0, width, OfferStrip::Height));
    // AddSharedRewardWidget ends by binding the widget as Fixed, so the mode has to be switched
    // after it returns.
    widget.bindingMode = RewardedAdSharedRewardBindingMode::RuntimeAssigned;
    widgets_.emplace_back(widget);
  }
  contentRoot_->Add<StackLayout>(
      StackLayout::Options{.spacing = 10, .controlWidth = true, .expandWidth = true});
  arrows_.Build(widgets_.front()->Strip().ArrowArea(), [this](int step) { Step(step); });
  return widgets_;
}

// Compares pointers, not contents: a pool of A, null, A, B gives A, B.
RewardedAdSharedRewardContainer::Pool RewardedAdSharedRewardContainer::UniquePool() const {
  Pool pool;
  for (const RewardedAdRewardDefinition* reward : options.rewardPool)
    if (reward && std::ranges::find(pool, reward) == pool.end()) pool.push_back(reward);
  return pool;
}

std::vector<RewardedAdSharedRewardWidget*> RewardedAdSharedRewardContainer::RuntimeWidgets() {
  std::vector<RewardedAdSharedRewardWidget*> found;
  for (const auto& widget : Widgets())
    if (widget->UsesRuntimeAssignedReward()) found.push_back(widget.Get());
  return found;
}

void RewardedAdSharedRewardContainer::RefreshContainer(bool forceReassign) {
  const auto& widgets = Widgets();
  ShowContent(*contentRoot_, !ITutorialGuide::IsPresenting());
  // A hidden container counts as having an empty pool. That clears hasAssignedRuntimeRewards_, so
  // RefreshContainer() without an argument deals again once the content is shown.
  const Pool pool = IsShown() ? UniquePool() : Pool();
  if (pool.empty())
    AssignFrom(pool, -1);
  else if (forceReassign)
    AssignFrom(pool, Random::Range(0, int(pool.size())));
  for (const auto& widget : widgets) widget->RefreshView();
  RefreshNavigation();
}

// With a pool of three and a firstIndex of 2, the runtime widgets get entries 2, 0 and 1. A fourth
// gets a random repeat or nothing, depending on the options. Widgets bound to a fixed reward use
// up no position.
void RewardedAdSharedRewardContainer::AssignFrom(const Pool& pool, int firstIndex) {
  selectedRewardIndex_ = firstIndex;
  hasAssignedRuntimeRewards_ = !pool.empty();
  Widgets().front()->leaveRoomForArrows = pool.size() > 1;
  const int count = int(pool.size());
  int position = 0;
  for (RewardedAdSharedRewardWidget* widget : RuntimeWidgets()) {
    if (position < count)
      widget->SetRuntimeRewardDefinition(pool[size_t(kit::WrapIndex(firstIndex + position++, count))]);
    else
      widget->SetRuntimeRewardDefinition(options.allowDuplicatesWhenPoolExhausted ? Random::Pick(pool)
                                                                                  : nullptr);
  }
}

// Moves all runtime widgets together: from index 0 in a pool of three, a step of -1 makes entry 2
// the first.
void RewardedAdSharedRewardContainer::Step(int step) {
  if (const Pool pool = UniquePool(); pool.size() > 1 && IsShown() && !IsClaimInProgress())
    AssignFrom(pool, kit::WrapIndex(selectedRewardIndex_ + step, int(pool.size())));
  RefreshNavigation();
}

void RewardedAdSharedRewardContainer::RefreshNavigation() {
  const bool shown = !RuntimeWidgets().empty() && IsShown() && UniquePool().size() > 1 &&
                     RewardedAdSharedRewardService::GetRemainingCooldownSeconds() == 0;
  arrows_.Show(shown, !IsClaimInProgress());
}

RewardedAdSharedRewardContainer& AddSharedRewardContainer(SceneObject& parent, std::string name,
                                                          const kit::Place& place,
                                                          RewardedAdSharedRewardContainer::Options options) {
  return AddRect(parent, std::move(name), place).Add<RewardedAdSharedRewardContainer>(std::move(options));
}
