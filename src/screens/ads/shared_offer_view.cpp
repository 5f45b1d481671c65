/*
 * Drives the redraws of the shared offer's views: at once when the service reports a change, and
 * from OnUpdate about once a second while a claim or cooldown runs.
 */
#include "screens/ads/shared_offer_view.h"

#include "basics/tutorial_guide.h"
#include "engine/core/clock.h"
#include "engine/ui/layout.h"
#include "persistence/ads/rewarded_ad_shared_reward_service.h"

void SharedOfferView::OnEnable() {
  // Scheduled at once, so that a cooldown which ends before the next update is still noticed.
  nextCooldownRefreshTime_ = Clock::RealNow();
  Listen(RewardedAdSharedRewardService::EnsureInstance().StateChanged, [this] {
    // NotScheduled lies in the past, so if the service is now busy, the next update redraws and
    // starts the one-second rhythm.
    nextCooldownRefreshTime_ = NotScheduled;
    OnOfferStateChanged();
  });
  if (ITutorialGuide* tutorial = ITutorialGuide::Current())
    Listen(tutorial->StateChanged, [this] { OnTutorialStateChanged(); });
}

void SharedOfferView::OnUpdate() {
  const bool idle = !IsClaimInProgress() && RewardedAdSharedRewardService::GetRemainingCooldownSeconds() == 0;
  // When the cooldown ends, a redraw is still scheduled. It runs one last time, and only then does
  // the view rest.
  if (idle && nextCooldownRefreshTime_ == NotScheduled) return;
  if (Clock::RealNow() < nextCooldownRefreshTime_) return;
  nextCooldownRefreshTime_ = idle ? NotScheduled : Clock::RealNow() + 1;
  OnOfferStateChanged();
}

void SharedOfferView::ShowContent(SceneObject& content, bool shown) {
  shown_ = shown;
  content.SetActive(shown);
  LayoutElement& layout = Object().FindOrAdd<LayoutElement>();
  // True only if the ignore flag really flipped, which spares the layout needless work.
  if (std::exchange(layout.options.ignore, !shown) == shown) LayoutChanged(Object());
}

bool SharedOfferView::IsClaimInProgress() {
  const auto* service = RewardedAdSharedRewardService::Instance();
  return service && service->IsClaimInProgress();
}
