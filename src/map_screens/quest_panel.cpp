/*
 * Shows the tracked quests as a scrolling list and offers an ad that refills the daily boss
 * attempts. OnOpen subscribes to save, quest, bag and map events, and they all lead to
 * RefreshView, which reads everything anew from the controller and keeps no quest data between
 * calls. Rows are reused from a pool. The refill runs from the button through a check and the ad
 * to a completion handler, which grants the attempts and refreshes the view if it is still open.
 */
#include "map_screens/quest_panel.h"

#include <algorithm>

#include "engine/ui/layout.h"
#include "inventory/inventory_manager.h"
#include "kit/kit.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"
#include "map/map_controller.h"
#include "persistence/save/save_manager.h"

// The last number is the gap below the list: 386 leaves room for the refill button, 250 gives
// those 136 units back to the list.
static RectTransform::Options QuestListPlace(bool aboveRefillButton) {
  return RectTransform::Fill(60, 266, 60, aboveRefillButton ? 386 : 250);
}

void QuestPanel::OnBuild() {
  using Rect = RectTransform;
  kit::AddVeil(Object());
  SceneObject& content = AddRect(Object(), "Content", Rect::Fill());
  content_ = content;
  kit::AddFrame(content, "Frame", Rect::Fill(30, 150, 30, 70), kit::Frame::Panel, 1.5f);
  kit::AddLabel(content, "Title", Rect::At(30, 172, 1020, 84), "任务", {.size = 52, .shadow = true});

  listFrame_ = kit::AddFrame(content, "ListFrame", QuestListPlace(false), kit::Frame::Inset).Object();
  list_ = AddScrollView(*listFrame_, "List", Rect::Fill(8, 8, 8, 8));
  list_->Content().Add<StackLayout>(
      StackLayout::Options{.padding = {.top = 8, .bottom = 8}, .spacing = 10, .align = {0.5f, 1}});

  // A child of the list's frame, so it moves along when the frame is resized for the refill
  // button.
  emptyStateRoot_ = AddRect(*listFrame_, "Empty", Rect::Centered(800, 276, {0, 10}));
  kit::AddPicture(*emptyStateRoot_, "Sign", Rect::At(304, 0, 192, 192), "menu/menu-quest").look.color.a =
      0.4f;
  kit::AddLabel(*emptyStateRoot_, "Text", Rect::At(0, 216, 800, 60), "暂无已领取的任务",
                {.size = 36, .color = kit::colors::Quiet, .bold = false});

  dailyBossChallengeRefillButton_ =
      kit::AddButton(content, "DailyBossChallengeRefillButton", Rect::AtBottom(66, 1558, 948, 120),
                     {.text = "观看广告",
                      .size = 42,
                      .frame = kit::Frame::ButtonGold,
                      .scale = 1.5f,
                      .sign = "signs/sign-video",
                      .signSize = 84},
                     [this] { HandleClickDailyBossChallengeRefillButton(); });
  kit::AddButton(content, "CloseButton", Rect::AtBottom(324, 1694, 432, 120),
                 {.text = "关闭", .size = 42, .frame = kit::Frame::ButtonSteel, .scale = 1.5f},
                 [this] { Close(); });
}

void QuestPanel::OnOpen(const std::any&) {
  // Generic, so that one handler fits five events whatever arguments they pass; the arguments are
  // ignored.
  const auto refresh = [this](const auto&...) { RefreshView(); };
  SaveManager& saves = SaveManager::Require();
  Listen(saves.LoadCompleted, refresh);
  Listen(saves.SaveCompleted, refresh);
  Listen(saves.MapQuestProgressStateChanged, refresh);
  Listen(InventoryManager::Require().OnBagChanged, refresh);
  Listen(mapController->OnMapChanged, refresh);
  RefreshView();
  // Comes after RefreshView, so the jump applies to the rows just bound and not to the previous
  // visit's.
  list_->JumpToTop();
  kit::PopIn(*content_);
}

void QuestPanel::RefreshView() {
  std::vector<MapQuestListEntryViewModel> entries = mapController->GetTrackedQuestViewModels();
  // False sorts before true, so unfinished quests come first and sourceOrder decides within both
  // groups. Finished 1, open 5 and open 2 come out as open 2, open 5, finished 1.
  std::ranges::sort(entries, {}, [](const MapQuestListEntryViewModel& entry) {
    return std::pair(entry.isCompleted, entry.sourceOrder);
  });
  while (itemPool_.size() < entries.size())
    itemPool_.emplace_back(QuestPanelItemView::Build(list_->Content()));
  // Walks the whole pool, not just the entries: with five rows and three quests, the last two are
  // hidden, or they would go on showing old quests.
  for (size_t i = 0; i < itemPool_.size(); ++i) {
    if (i < entries.size())
      itemPool_[i]->Bind(entries[i]);
    else
      itemPool_[i]->Hide();
  }
  emptyStateRoot_->SetActive(entries.empty());
  RefreshDailyBossChallengeRefillButton();
}

// The refill.

void QuestPanel::RefreshDailyBossChallengeRefillButton() {
  const DailyBossChallenge& challenge = mapController->dailyBoss;
  // The button appears only when the challenge is unlocked, its attempts are used up and a refill
  // is left for it.
  const bool visible = challenge.IsDailyBossChallengeUnlocked() &&
                       challenge.GetDailyBossChallengeRemainingAttempts() == 0 &&
                       challenge.GetDailyBossChallengeRemainingAdRefills() > 0;
  Button& button = *dailyBossChallengeRefillButton_;
  button.Object().SetActive(visible);
  // Done before the early return, so the list also grows back when the button disappears.
  RectOf(*listFrame_).SetPlace(QuestListPlace(visible));
  if (!visible) return;
  button.SetInteractable(CanShowRefillAd());
  kit::SetButtonText(button, challenge.BuildDailyBossChallengeAdRefillButtonText());
}

AdRewardOffer QuestPanel::BuildDailyBossChallengeAdRefillOffer() const {
  const std::string label = mapController->dailyBoss.BuildDailyBossChallengeAdRefillButtonText();
  return {.rewardId = "daily_boss_challenge_refill",
          .buttonText = label,
          .claimedButtonText = label,
          .sourceId = "DailyBossChallengeRefill"};
}

bool QuestPanel::CanShowRefillAd() const {
  return IRewardedAds::CanOffer(BuildDailyBossChallengeAdRefillOffer());
}

void QuestPanel::HandleClickDailyBossChallengeRefillButton() {
  // Checked again at the click, because the state may have changed since the button was last
  // refreshed.
  if (std::string reason; !mapController->dailyBoss.CanClaimDailyBossChallengeAdRefill(reason)) {
    NotificationPanel::PushRefusal(reason);
    return RefreshView();  // a new day has begun
  }
  // Uses the same handler as a failed ad, so the player gets a refusal message here too.
  if (!CanShowRefillAd()) return HandleDailyBossChallengeRefillAdCompleted(AdRewardResult::NotAvailable);
  IRewardedAds::Current()->ShowRewardedAd(
      BuildDailyBossChallengeAdRefillOffer(),
      [panel = Ref<QuestPanel>(*this)](const AdRewardOffer&, AdRewardResult result) {
        // The ad may finish after the panel is gone, so the Ref is tested before use.
        if (panel) panel->HandleDailyBossChallengeRefillAdCompleted(result);
      });
}

void QuestPanel::HandleDailyBossChallengeRefillAdCompleted(AdRewardResult result) {
  if (result == AdRewardResult::Rewarded) {
    // Doesn't depend on the panel being open: closing it during the ad doesn't cost the player the
    // reward.
    mapController->GrantDailyBossChallengeAdRefill();
    UIAudio::PlayJingle(AdRewardSound);
    MapController::PushNotification(fmt::format(
        "首领复战次数已补充{}次。", mapController->dailyBoss.GetDailyBossChallengeAttemptsPerAdRefill()));
  } else {
    NotificationPanel::PushRefusal(AdFailureText(result, "未获得额外次数"));
  }
  if (IsOpen()) RefreshView();
}
