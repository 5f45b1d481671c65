/*
 * Shows the outcome of a battle, or a general question, and turns the player's choice into one
 * action. OnOpen copies the context into a fresh shared pointer, resets the flags, fills the table
 * and texts, and lets RefreshButtons finish with Arrange. That pointer also identifies the
 * opening: routines, button actions and video results compare it with context_ before touching the
 * dialog. Visibility must be settled before Arrange runs, because the layout is stacked from what
 * is active.
 */
#include "battle/panels/battle_result_panel.h"

#include <fmt/format.h>

#include <algorithm>

#include "basics/extraction_record.h"
#include "battle/battle_services.h"
#include "battle/panels/battle_result_texts.h"
#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "items/carried_items.h"
#include "kit/kit.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"

// A defeat shows itself, perhaps under a finger that keeps tapping. As long as a video could still save
// something, the buttons that give it up wait until the player can have read that.
static constexpr float SecondsToRead = 1.35f;

// The bag.

int64_t BattleResultPanel::GetCurrentBagTotalValue() { return CurrentBagValue(); }
// Does nothing if there is no extraction record.
void BattleResultPanel::UpdateBestExtractedBagValueFromCurrentBag() {
  if (auto* record = IExtractionRecord::Current())
    record->TrySetBestExtractedBagValue(GetCurrentBagTotalValue());
}

// Layout. Elements without a position here are placed by Arrange at each opening.

void BattleResultPanel::OnBuild() {
  SceneObject& dialog = Object();
  kit::AddVeil(dialog);
  frame_ = RectOf(kit::AddFrame(dialog, "Frame", {}, kit::Frame::Panel, 1.5f).Object());
  titlePlate_ = RectOf(kit::AddFrame(dialog, "TitlePlate", {}, kit::Frame::TitlePlate).Object());
  title_ = kit::AddLabel(titlePlate_->Object(), "Title", RectTransform::Fill(80, 14, 80, 14), "",
                         {.color = kit::colors::Gold, .shadow = true, .wrap = true, .minSize = 32});
  description_ = kit::AddLabel(dialog, "Description", RectTransform::At(0, 0, 940, 52), "",
                               {.size = 36, .bold = false, .wrap = true, .minSize = 26});
  table_ =
      kit::AddFrame(dialog, "BattleStatistics", {}, kit::Frame::Inset).Object().Add<BattleStatisticsTable>();
  BuildFloorChooser();
  video_ = kit::AddButton(dialog, "RewardedAdButton", {},
                          {.text = "观看广告领取奖励",
                           .size = 42,
                           .frame = kit::Frame::ButtonGold,
                           .scale = 1.5f,
                           .sign = "signs/sign-video",
                           .signSize = 84},
                          [this] { HandleRewardedAdClicked(); });
  secondary_ = kit::AddButton(dialog, "BackToMainMenuButton", {},
                              {.size = 52, .frame = kit::Frame::ButtonSteel, .scale = 1.5f},
                              [this] { BackToMainMenu(); });
  confirm_ = kit::AddButton(dialog, "ConfirmButton", {}, {.size = 52, .scale = 1.5f},
                            [this] { HandleCloseClicked(); });
}

void BattleResultPanel::BuildFloorChooser() {
  SceneObject& chooser = kit::AddFrame(Object(), "EndlessStartFloor", {}, kit::Frame::Inset).Object();
  floorChooser_ = RectOf(chooser);
  // The lambda captures direction by value because the click comes long after addStep has
  // returned. The second button starts at 798 and is 150 wide, which ends at 948, the width
  // Arrange gives the chooser.
  auto addStep = [&](const char* name, float x, const char* sign, int direction) -> Button& {
    return kit::AddButton(
        chooser, name, RectTransform::At(x, 0, 150, 128),
        {.frame = kit::Frame::ButtonSteel, .scale = 1.5f, .sign = sign, .signSize = 72, .quick = true},
        [this, direction] { ChangeEndlessStartFloor(direction); });
  };
  previousFloor_ = addStep("PreviousFloorButton", 0, "signs/sign-previous", -1);
  nextFloor_ = addStep("NextFloorButton", 798, "signs/sign-next", 1);
  floor_ = kit::AddLabel(chooser, "Floor", RectTransform::Fill(150, 0, 150, 0), "",
                         {.size = 52, .color = kit::colors::Gold});
}

// Works upwards from the buttons. y grows downwards, and top is the upper edge of the last element
// placed, so each step subtracts its height and gap from it. Frame and title plate come last
// because they depend on where the stack ended.
void BattleResultPanel::Arrange() {
  auto put = [](RectTransform& part, float x, float y, float width, float height) {
    part.SetPlace(RectTransform::AtBottom(x, y, width, height));
  };
  auto shown = [](const Component& part) { return part.Object().ActiveSelf(); };
  // Keeps the title on the screen: a margin of 96 above its plate, and 174 from there to the first element.
  const float highest = 1920 - Rectangle().Size().y + 96 + 174;

  // The bottom row starts here. With the secondary button shown, both share the width: 66 to 436
  // and 460 to 1014. Alone, confirm covers 66 to 1014.
  float top = 1670;
  if (shown(*secondary_)) {
    put(RectOf(secondary_->Object()), 66, top, 370, 144);
    put(RectOf(confirm_->Object()), 460, top, 554, 144);
  } else {
    put(RectOf(confirm_->Object()), 66, top, 948, 144);
  }
  // The subtraction includes the gap: 1670 becomes 1530, and a height of 120 ends at 1650, 20
  // above the bottom row. The chooser below does the same with 128 and a gap of 24.
  if (shown(*video_)) put(RectOf(video_->Object()), 66, top -= 140, 948, 120);
  if (shown(*floorChooser_)) put(*floorChooser_, 66, top -= 152, 948, 128);

  float textHeight = 0, textGap = 44;
  // Measured before the table so that the text gets its room first and the table takes what is
  // left. The cap keeps a long text from pushing the title off the screen.
  if (shown(*description_)) textHeight = std::min(description_->PreferredSize().y, top - textGap - highest);
  if (shown(*table_)) {
    textGap = 22;
    // Room for the table after the gap of 24 below it and the text with its gap above. With top
    // 1530, highest 270 and a text of 52 this is 1530 - 24 - 270 - 74 = 1162. A table of that
    // height moves top to 344, and the text then starts at 344 - 22 - 52 = 270, exactly the limit.
    const float space = top - 24 - highest - (textHeight > 0 ? textHeight + textGap : 0);
    const float height = std::min(table_->FullHeight(), space);
    put(RectOf(table_->Object()), 60, top -= 24 + height, 960, height);
  }
  if (textHeight > 0) put(RectOf(description_->Object()), 70, top -= textGap + textHeight, 940, textHeight);
  // The lower edge stays at 1850 while the upper one follows the content: with only the confirm
  // button, top is 1670, so the frame starts at 1566 and is 284 high.
  put(*frame_, 30, top - 104, 1020, 1850 - (top - 104));
  put(*titlePlate_, 180, top - 174, 720, 152);
}

// Opening and closing.

void BattleResultPanel::OnOpen(const std::any& context) {
  SlideAnimatedPanel::OnOpen(context);
  if (const auto* given = ContextAs<BattleResultPanelContext, BattleOutcome>(context)) {
    context_ = std::make_shared<BattleResultPanelContext>(*given);
  } else {
    BattleResultPanelContext plain;
    if (const auto* outcome = std::any_cast<BattleOutcome>(&context)) plain.outcome = *outcome;
    // Blank on purpose of the fallback in RefreshButtons: a dialog opened without a full context
    // says "确定", not the default "确认" of the struct.
    plain.confirmButtonText.clear();
    context_ = std::make_shared<BattleResultPanelContext>(std::move(plain));
  }
  // Must come before ShowsRewardedAdButton and ShowTexts below, which read adClaimed_ and
  // keepBagGranted_; values left from the last opening would hide the video or announce a kept
  // bag.
  acted_ = adPending_ = adClaimed_ = keepBagGranted_ = false;
  nextAdRefresh_ = 0;
  // A win, or a dialog without a video on offer, can be answered at once. Otherwise the buttons
  // stay locked until LetRead is done or the video button is used.
  readable_ = context_->outcome == BattleOutcome::PlayerWin || !ShowsRewardedAdButton();

  const auto& statistics = context_->damageStatistics;
  const bool hasTable = statistics && !statistics->characterStatistics.empty();
  // Set before ShowTexts, which leaves out the experience text when the table is active.
  table_->Object().SetActive(hasTable);
  if (hasTable) table_->Show(*statistics, context_->expRewards.value_or(std::vector<BattleExpRewardInfo>{}));

  ShowTexts();

  // Set before RefreshButtons, whose last step arranges the active elements.
  floorChooser_->Object().SetActive(context_->endlessStartFloorSelection.has_value());
  if (context_->endlessStartFloorSelection) SelectFloor(context_->endlessStartFloorSelection->initialFloor);
  RefreshButtons();
  if (!readable_) StartRoutine(LetRead(context_));
  StartRoutine(PlayOutcomeSounds(context_));
}

void BattleResultPanel::ShowTexts() {
  std::string title = BattleResultTexts::Title(*context_);
  std::string description = BattleResultTexts::Description(*context_, table_->Object().ActiveSelf());
  // Cuts each text to its first line, so the bag's value stays and the warning below it gives way
  // to the claimed text of the offer. The offer is present here, since keepBagGranted_ is set only
  // by the result of a video.
  if (keepBagGranted_) {  // the second line of both announces the loss of the bag
    title = Split(title, '\n').front();
    description = Split(description, '\n').front() + "\n" + context_->adRewardOffer->claimedButtonText;
  }
  const bool hasTwoLines = title.find('\n') != std::string::npos;
  TextStyle style = title_->Style();
  // Two lines get 40; a single line gets 64 above four characters and 84 otherwise. "战斗结束" has
  // exactly four and still gets 84.
  style.size = hasTwoLines ? 40 : CountCharacters(title) > 4 ? 64 : 84;
  style.lineSpacing = hasTwoLines ? 0.9f : 1;
  title_->SetStyle(style);
  title_->SetText(title);
  description_->SetText(description);
  description_->Object().SetActive(!IsBlank(description));
}

// Plays the outcome's tune, then the level-up sound if a member gained a level.
Routine BattleResultPanel::PlayOutcomeSounds(Context shown) {
  const bool won = shown->outcome == BattleOutcome::PlayerWin;
  if (shown->outcome != BattleOutcome::None) UIAudio::PlayJingle(won ? "sfx_victory" : "sfx_defeat");
  const bool leveledUp = shown->expRewards && std::ranges::any_of(*shown->expRewards, [](const auto& reward) {
                           return reward.levelAfter > reward.levelBefore;
                         });
  if (!leveledUp) co_return;
  co_await WaitReal(1.3f);
  // During the wait the dialog may have closed or opened again; the sound belongs only to the
  // opening that started it.
  if (context_ == shown) UIAudio::PlayJingle("sfx_level_up");
}

void BattleResultPanel::OnClose() {
  SlideAnimatedPanel::OnClose();
  // Tells whatever is still waiting that this opening is over: its context no longer equals
  // context_.
  context_.reset();
}

// Buttons.

Routine BattleResultPanel::LetRead(Context shown) {
  co_await WaitReal(SecondsToRead);
  // Without this test, a wait begun in an earlier opening could unlock the buttons of a later one
  // too soon.
  if (context_ != shown) co_return;
  readable_ = true;
  RefreshButtons();
}

void BattleResultPanel::RefreshButtons() {
  // Locks both closing buttons, during the reading time and while a video is pending.
  const bool mayAct = readable_ && !adPending_;
  auto textOr = [](const std::string& text, const char* otherwise) {
    return IsBlank(text) ? otherwise : text;
  };
  kit::SetButtonText(*confirm_, textOr(context_->confirmButtonText, "确定"));
  confirm_->SetInteractable(mayAct);
  kit::SetButtonText(*secondary_, textOr(context_->backToMainMenuButtonText, "返回主页"));
  secondary_->SetInteractable(mayAct);
  secondary_->Object().SetActive(context_->showBackToMainMenuButton && context_->showSecondaryButton);
  // Comes last because it also arranges the dialog, which needs the secondary button's visibility
  // from above.
  RefreshRewardedAdButtonState();
}

void BattleResultPanel::Act(const std::function<void()>& action) {
  if (acted_ || adPending_ || IsClosing() || !context_) return;
  // Set before the action runs, so that a click arriving during it finds the dialog already
  // answered.
  acted_ = true;
  // Keeps the context alive while its action runs. The action may be stored in that very context,
  // and reopening or closing the dialog from within it would otherwise destroy the function being
  // executed.
  const Context context = context_;
  if (action) action();
  if (context_ == context) Close();
}

// The floor choice comes first, then confirmAction, then the default. Only one of them runs, and
// Act closes the dialog even if none applies.
void BattleResultPanel::HandleCloseClicked() {
  Act([this] {
    const auto& floors = context_->endlessStartFloorSelection;
    if (floors && floors->confirmAction) {
      floors->confirmAction(selectedFloor_);
    } else if (context_->confirmAction) {
      // Empties the bag before the caller's action, which therefore finds it already cleared after
      // a defeat.
      ClearBagIfFailure();
      context_->confirmAction();
    } else if (!context_->suppressDefaultCloseBehavior) {
      RunDefaultCloseBehavior();
    }
  });
}

// Without a host nothing happens here, not even clearing the bag. An outcome of None takes the
// same exit as a defeat, but ClearBagIfFailure leaves its bag alone.
void BattleResultPanel::RunDefaultCloseBehavior() {
  auto* host = IBattleHost::Current();
  if (!host) return;
  if (context_->outcome == BattleOutcome::PlayerWin) {
    host->HandleBattleResultPanelClosed();
  } else {
    ClearBagIfFailure();
    host->ExitToMainMenuAfterBattleFailure();
  }
}

// A given secondaryAction replaces the host's exit; with neither, the dialog merely closes.
void BattleResultPanel::BackToMainMenu() {
  Act([this] {
    if (context_->secondaryAction)
      context_->secondaryAction();
    else if (auto* host = IBattleHost::Current())
      host->ExitToMainMenu();
  });
}

// Only EnemyWin and Draw cost the bag. Either the caller's preserveBagOnFailure or a rewarded
// keep-bag video prevents the loss.
void BattleResultPanel::ClearBagIfFailure() {
  const bool isFailure =
      context_->outcome == BattleOutcome::EnemyWin || context_->outcome == BattleOutcome::Draw;
  if (!isFailure || context_->preserveBagOnFailure || keepBagGranted_) return;
  if (auto* items = ICarriedItems::Current()) items->ClearBagInventory();
}

// The rewarded ad.

static bool IsSharedOffer(const AdRewardOffer& offer) {
  return offer.kind == AdRewardKind::SuccessfulEvacuationReward;
}
// Other kinds of offer ignore the shared cooldown.
static bool IsBlockedBySharedCooldown(const IRewardedAds& ads, const AdRewardOffer& offer) {
  return IsSharedOffer(offer) && ads.SharedCooldownSeconds() > 0;
}

// The tests run from left to right, so the service and the offer are known to exist before they
// are used. A claimed offer disappears only if it asks for that; otherwise its button stays
// visible but disabled, with the claimed text.
bool BattleResultPanel::ShowsRewardedAdButton() const {
  const auto* ads = IRewardedAds::Current();
  const auto& offer = context_->adRewardOffer;
  return ads && offer && !IsBlockedBySharedCooldown(*ads, *offer) &&
         !(adClaimed_ && offer->hideButtonAfterRewarded) && ads->ShouldShowRewardedAdButton(*offer);
}

void BattleResultPanel::RefreshRewardedAdButtonState() {
  const bool shown = ShowsRewardedAdButton();
  video_->Object().SetActive(shown);
  if (shown) {
    const AdRewardOffer& offer = *context_->adRewardOffer;
    const std::string& text = adClaimed_ ? offer.claimedButtonText : offer.buttonText;
    kit::SetButtonText(*video_, IsBlank(text) ? "观看广告领取奖励" : text);
    video_->SetInteractable(!adClaimed_ && !adPending_);
  }
  // Runs even if the button is hidden, since its space must then be closed up.
  Arrange();
}

// Polls about once a second, and only for an unclaimed shared offer, whose cooldown can end while
// the dialog is open. OnOpen sets the next time to 0, so the first update already checks.
void BattleResultPanel::OnUpdate() {
  if (!context_ || !context_->adRewardOffer || !IsSharedOffer(*context_->adRewardOffer) || adClaimed_ ||
      Clock::RealNow() < nextAdRefresh_)
    return;
  nextAdRefresh_ = Clock::RealNow() + 1;
  RefreshRewardedAdButtonState();
}

void BattleResultPanel::HandleRewardedAdClicked() {
  if (acted_ || adPending_ || IsClosing() || !context_) return;
  // Asks again instead of relying on the visible button, as the offer may have lapsed since the
  // last refresh. If so, nothing is pending and RefreshButtons hides the button.
  adPending_ = ShowsRewardedAdButton();
  // Ends the reading time, since the player has responded to the offer. The closing buttons still
  // wait for adPending_, so they unlock when the result arrives, even if the video fails.
  readable_ = true;
  RefreshButtons();
  if (!adPending_) return;
  // adPending_ is already set here, so a callback that arrives immediately can clear it. The
  // callback tests the panel before using it and holds its own share of the context, so the grant
  // action outlives a closing or reopening of the dialog.
  IRewardedAds::Current()->ShowRewardedAd(
      *context_->adRewardOffer,
      [panel = Ref(*this), context = context_](const AdRewardOffer& offer, AdRewardResult result) {
        if (panel) panel->HandleRewardedAdCompleted(context, offer, result);
      });
}

// The dialog may show something else by now; the reward is still due.
void BattleResultPanel::HandleRewardedAdCompleted(const Context& context, const AdRewardOffer& offer,
                                                  AdRewardResult result) {
  const bool keepsBag = offer.kind == AdRewardKind::BattleFailureKeepBag;
  const bool isRewarded = result == AdRewardResult::Rewarded;
  // The flags belong to the current opening; a late result must not mark another offer as claimed
  // or its bag as kept.
  if (context_ == context) {
    adPending_ = false;
    adClaimed_ = isRewarded;
    keepBagGranted_ = isRewarded && keepsBag;
    if (keepBagGranted_) ShowTexts();
  }
  // Called for the context that started the video, whichever one is showing now.
  if (isRewarded && context->adRewardGrantedAction) context->adRewardGrantedAction(offer);
  // Each failure gets a refusal toast. Of the successes, a kept bag and a shared offer get no
  // general toast; the kept bag is announced in the dialog's texts.
  if (!isRewarded)
    NotificationPanel::PushRefusal(AdFailureText(result, "未获得奖励"));
  else if (!keepsBag && !IsSharedOffer(offer))
    NotificationPanel::Push("广告奖励已领取");
  // Compared a second time because the grant action above may itself have closed or reopened the
  // dialog.
  if (context_ == context) RefreshButtons();
}

// The floor where an endless run begins.

void BattleResultPanel::SelectFloor(int floor) {
  const EndlessStartFloorSelectionContext& selection = *context_->endlessStartFloorSelection;
  auto offered = [&](int wanted) { return BattleResultTexts::NormalizeFloorOption(wanted, selection); };
  selectedFloor_ = offered(floor);
  floor_->SetText(fmt::format("起始层：{} 层", selectedFloor_));
  previousFloor_->SetInteractable(offered(selectedFloor_ - 1) < selectedFloor_);
  nextFloor_->SetInteractable(offered(selectedFloor_ + std::max(1, selection.floorInterval)) >
                              selectedFloor_);
}

void BattleResultPanel::ChangeEndlessStartFloor(int direction) {
  if (!context_ || !context_->endlessStartFloorSelection) return;
  // Steps past either end are allowed here, as SelectFloor brings them back into range.
  SelectFloor(selectedFloor_ + direction * std::max(1, context_->endlessStartFloorSelection->floorInterval));
}
