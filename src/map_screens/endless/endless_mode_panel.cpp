/*
 * Connects the buttons around the endless route to the run. A tap passes through Command to its
 * handler, and the handlers for the run ask the current IEndlessHost to act; it is looked up anew
 * for each tap and may be absent. RefreshRunState derives the visible buttons from the host and
 * from pendingRewardOpened_, which only this panel keeps. Giving up a chest or chances has to pass
 * confirmation_ first.
 */
#include "map_screens/endless/endless_mode_panel.h"

#include "characters/player_manager.h"
#include "kit/kit.h"
#include "kit/notification_panel.h"
#include "kit/ui_manager.h"
#include "map/endless/endless_host.h"
#include "map/map_controller.h"
#include "screens/character/character_attribute_panel.h"

// The active party, then the reserve.
static void OpenTeamPanel() {
  PlayerManager& players = PlayerManager::Require();
  CharacterList team = players.GetActivePartyCharacters(players.ActivePartySize());
  for (const CharacterPtr& member : players.GetReserveCharacters()) team.push_back(member);
  if (team.empty()) return;
  UIManager::Require().Open<CharacterAttributePanel>(
      CharacterAttributePanelContext{.characters = team, .readOnly = true});
}

void EndlessModePanel::OnBuild() {
  using T = RectTransform;
  route_ = EndlessRoute::AddTo(Object(), T::Fill(0, 140, 0, 220));
  kit::AddFrame(Object(), "UpperBar", T::At(-6, -40, 1092, 188), kit::Frame::Panel).look.catchesHits = true;
  kit::AddFrame(Object(), "LowerBar", T::AtBottom(-6, 1700, 1092, 280), kit::Frame::Panel).look.catchesHits =
      true;
  kit::AddFrame(Object(), "ChancePlate", T::At(350, 36, 380, 84), kit::Frame::Plate, 1.5f);
  kit::AddPicture(Object(), "ChanceSign", T::At(384, 54, 48, 48), "signs/sign-health");
  remainingChanceText_ =
      kit::AddLabel(Object(), "RemainingFailureChanceText", T::At(428, 36, 290, 84), "", {.size = 36});
  kit::AddCloseButton(Object(), T::At(968, 32, 92, 92), Command([this] { HandleCloseClicked(); }));
  BuildButtons();
}

// Wraps a button's action so that confirmation_ hears of the tap before the action runs and
// possibly calls Confirm. The buttons built here all use it, even the team button; a new one that
// didn't would skip BeginCommand. The result captures this, so it must not outlive the panel.
std::function<void()> EndlessModePanel::Command(std::function<void()> run) {
  return [this, run = std::move(run)] {
    confirmation_.BeginCommand();
    run();
  };
}

void EndlessModePanel::BuildButtons() {
  const auto at = [](float x, float width) { return RectTransform::AtBottom(x, 1736, width, 144); };
  kit::AddButton(Object(), "TeamButton", at(40, 280),
                 {.text = "队伍",
                  .size = 42,
                  .frame = kit::Frame::ButtonSteel,
                  .scale = 1.5f,
                  .sign = "menu/menu-team",
                  .signSize = 84},
                 Command(OpenTeamPanel));
  challengeButton_ = kit::AddButton(
      Object(), "ChallengeButton", at(344, 696),
      {.text = "挑战", .size = 64, .scale = 1.5f, .sign = "signs/sign-battle", .signSize = 108},
      Command([this] { HandleChallengeClicked(); }));
  // The reward button spans 344 to 680 and the next-floor button 704 to 1040, together the same
  // 344 to 1040 as the challenge button. Changing one width means changing the others.
  rewardButton_ = kit::AddButton(Object(), "RewardButton", at(344, 336), {.scale = 1.5f},
                                 Command([this] { HandleRewardClicked(); }));
  chest_ = kit::AddPicture(rewardButton_->Object(), "Chest", RectTransform::Centered(116, 116),
                           "signs/sign-chest");
  nextFloorButton_ =
      kit::AddButton(Object(), "NextFloorButton", at(704, 336), {.text = "下一层", .size = 52, .scale = 1.5f},
                     Command([this] { HandleNextFloorClicked(); }));
}

void EndlessModePanel::OnOpen(const std::any& context) {
  SlideAnimatedPanel::OnOpen(context);
  const auto* given = ContextAs<EndlessModePanelContext>(context);
  // This already places the route at the current floor. With a context, the next steps move it to
  // startFloor and, if asked, scroll from there: start 4 and current 5 stands at 4 and moves down
  // to 5. Without the flag it stays at startFloor, while the current floor is still the one
  // marked.
  SetCurrentFloor(given ? given->currentFloor : mapController->CurrentEndlessFloor(), false);
  if (!given) return;
  route_->SetRoutePositionForFloor(given->startFloor);
  if (given->animateToCurrentFloor) route_->StartMoveToFloorIfNeeded(given->currentFloor);
}

void EndlessModePanel::SetCurrentFloor(int floor, bool animate) {
  // Callers may set the floor before the panel was first opened, when route_ and the labels don't
  // exist yet.
  EnsureBuilt();
  route_->SetCurrentFloor(floor, mapController->EndlessBossFloorInterval());
  if (animate)
    route_->StartMoveToFloorIfNeeded(floor);
  else
    route_->SetRoutePositionForFloor(floor);
  RefreshRunState();
}

// While a reward waits, the chest and the next-floor button take the challenge button's place.
void EndlessModePanel::RefreshRunState() {
  // A first tap made before the refresh no longer counts, since the chest or chances its message
  // named may have changed.
  confirmation_.Withdraw();
  const IEndlessHost* host = IEndlessHost::Current();
  // Without a host the label shows 3, but HandleCloseClicked assumes 0, so leaving then needs no
  // second tap.
  const int chances = host ? host->EndlessRemainingDefeatChances() : 3;
  remainingChanceText_->SetText(fmt::format("剩余机会：{}", chances));
  remainingChanceText_->SetColor(chances > 1 ? kit::colors::Gold : kit::colors::Bad);

  const bool pending = host && host->HasPendingEndlessReward();
  // The flag lasts only while its reward is pending. Clearing it here makes the next floor's chest
  // start closed.
  if (!pending) pendingRewardOpened_ = false;
  challengeButton_->Object().SetActive(!pending);
  rewardButton_->Object().SetActive(pending);
  nextFloorButton_->Object().SetActive(pending);
  chest_->SetPicture(pendingRewardOpened_ ? "signs/sign-chest-opened" : "signs/sign-chest");
  // The highlighted frame moves from the chest to the next-floor button once the chest has been
  // opened.
  kit::SetFrame(rewardButton_->Get<Image>(),
                pendingRewardOpened_ ? kit::Frame::ButtonSteel : kit::Frame::ButtonBlue);
  kit::SetFrame(nextFloorButton_->Get<Image>(),
                pendingRewardOpened_ ? kit::Frame::Button : kit::Frame::ButtonSteel);
}

void EndlessModePanel::HandleChallengeClicked() {
  IEndlessHost* host = IEndlessHost::Current();
  // A missing host and a host that refuses the battle give the same message.
  if (!host || !host->StartCurrentEndlessFloorBattle()) NotificationPanel::Push("无限模式暂时无法开始");
}

void EndlessModePanel::HandleRewardClicked() {
  IEndlessHost* host = IEndlessHost::Current();
  // If the host can't open the reward, the chest stays closed and keeps its protection against
  // being skipped.
  if (!host || !host->OpenPendingEndlessReward()) return;
  pendingRewardOpened_ = true;
  // The refresh swaps the chest's picture. If the host no longer reports the reward as pending, it
  // also clears the flag again and brings back the challenge button.
  RefreshRunState();
}

bool EndlessModePanel::HasUnopenedChest() const {
  const IEndlessHost* host = IEndlessHost::Current();
  return host && host->HasPendingEndlessReward() && !pendingRewardOpened_;
}

void EndlessModePanel::HandleNextFloorClicked() {
  // Confirm is asked only with an unopened chest; otherwise the first tap advances. Step keeps
  // this question apart from the one for leaving.
  if (HasUnopenedChest() && !confirmation_.Confirm(Step::NextFloor, "再次点击下一层，将放弃未打开的宝箱。"))
    return;
  if (IEndlessHost* host = IEndlessHost::Current()) host->AdvancePendingEndlessFloor();
}

void EndlessModePanel::HandleCloseClicked() {
  IEndlessHost* host = IEndlessHost::Current();
  // Collects what leaving would forfeit, for the message. An unopened chest and 2 chances give
  // \"放弃宝箱和剩余2次机会\"; an empty list skips the question.
  std::vector<std::string> lost;
  if (HasUnopenedChest()) lost.emplace_back("宝箱");
  if (const int chances = host ? host->EndlessRemainingDefeatChances() : 0; chances > 0)
    lost.push_back(fmt::format("剩余{}次机会", chances));
  if (!lost.empty() &&
      !confirmation_.Confirm(Step::Leave, "再次点击将结束挑战，放弃" + Join(lost, "和") + "。"))
    return;
  // The panel closes even without a host, so the player can't get stuck in it.
  if (host) host->LeaveEndlessRoute();
  Close();
}
