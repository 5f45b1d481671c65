/*
 * Builds the escape and speed buttons once, then copies the state of the battle into them at
 * opening and on each update. The panel keeps no battle state of its own: chance, cooldown and
 * speed are read afresh from BattleManager. A click asks the manager to act and then refreshes its
 * own button at once, without waiting for the next update.
 */
#include "battle/panels/battle_hud_panel.h"

#include <algorithm>

#include "battle/battle_manager.h"
#include "battle/battle_services.h"
#include "engine/core/text.h"
#include "kit/kit.h"
#include "kit/notification_panel.h"

void BattleHUDPanel::OnBuild() {
  escape_ = kit::AddButton(Object(), "EscapeButton", RectTransform::AtBottom(40, 1700, 400, 144),
                           {.text = "逃跑",
                            .size = 52,
                            .frame = kit::Frame::ButtonSteel,
                            .scale = 1.5f,
                            .sign = "signs/sign-escape",
                            .signSize = 84},
                           [this] { HandleEscapeClicked(); });
  cooldown_ = kit::AddLabel(Object(), "EscapeCooldownText", RectTransform::AtBottom(40, 1642, 400, 52), "",
                            {.size = 42, .color = kit::colors::Gold, .outline = true});
  speed_ = kit::AddButton(
      Object(), "BattleSpeedButton", RectTransform::AtBottom(760, 1700, 280, 144),
      {.text = "1x", .size = 64, .scale = 1.5f, .sign = "signs/sign-speed", .signSize = 76, .quick = true},
      [this] { HandleBattleSpeedClicked(); });
}

void BattleHUDPanel::OnOpen(const std::any&) {
  RefreshEscape();
  RefreshBattleSpeed();
}

void BattleHUDPanel::OnUpdate() {
  if (!escape_) return;  // not opened yet
  RefreshEscape();
  RefreshBattleSpeed();
}

// Without a host the controls are shown; only a host in endless mode hides them. The texts are
// still refreshed while hidden.
void BattleHUDPanel::RefreshEscape() {
  const auto* host = IBattleHost::Current();
  const bool visible = !host || !host->IsEndlessMode();
  escape_->Object().SetActive(visible);
  cooldown_->Object().SetActive(visible);

  const BattleManager& battle = BattleManager::Require();
  const float wait = battle.EscapeCooldownRemaining();
  // Tests visibility as well, so that the button cannot be used in endless mode even if the
  // manager would allow an escape.
  escape_->SetInteractable(visible && battle.CanAttemptEscape());
  // The clamp keeps the label between 0 and 100 percent: a chance of 1.2 is shown like 1.
  kit::SetButtonText(*escape_, "逃跑 " + FormatNumber(Clamp01(battle.CurrentEscapeChance()), "P0"));
  // A wait of 2.5 reads "2.5s"; at zero or below the label is emptied.
  cooldown_->SetText(wait > 0 ? FormatNumber(wait, "F1") + "s" : "");
}

void BattleHUDPanel::RefreshBattleSpeed() {
  const BattleManager& battle = BattleManager::Require();
  speed_->SetInteractable(battle.IsBattleRunning());
  kit::SetButtonText(*speed_, std::to_string(battle.BattleSpeedLevel()) + "x");
}

// A success needs no toast: the battle is over.
void BattleHUDPanel::HandleEscapeClicked() {
  if (BattleManager::Require().TryEscapeBattle().status == BattleEscapeAttemptStatus::Failed)
    NotificationPanel::PushRefusal("逃跑失败");
  RefreshEscape();
}

void BattleHUDPanel::HandleBattleSpeedClicked() {
  BattleManager::Require().CycleBattleSpeedLevel();
  RefreshBattleSpeed();
}
