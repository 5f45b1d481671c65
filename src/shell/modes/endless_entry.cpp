/*
 * Guards the way into an endless run: checks the unlock, offers start floors, takes the fee and
 * starts the run. OpenEndlessModePanel shows the offer, and its floor choice calls
 * ConfirmEnterEndlessModeWithGold, which pays, saves and enters. If the run can't begin after the
 * save, the fee is refunded and saved again. Both dialogs borrow the battle result panel and fall
 * back to a notification.
 */
#include "shell/modes/endless_entry.h"

#include <algorithm>

#include "battle/panels/battle_result_panel.h"
#include "battle/panels/battle_result_texts.h"
#include "engine/core/text.h"
#include "engine/data/settings.h"
#include "kit/notification_panel.h"
#include "kit/ui_manager.h"
#include "persistence/save/save_manager.h"
#include "shell/modes/battle_mode_controller.h"

static constexpr int EndlessGamePhase = 2;

// Without the dialog in the scene, `toast` is shown.
static void OpenEntryDialog(BattleResultPanelContext dialog, const std::string& toast) {
  // The caller's context is a copy, so the entry dialog's common settings can be forced here: no
  // battle description, and no default action on closing.
  dialog.descriptionMode = BattleResultDescriptionMode::None;
  dialog.suppressDefaultCloseBehavior = true;
  if (auto* panel = FindPanel<BattleResultPanel>())
    OpenPanelInstance(panel, dialog);
  else
    NotificationPanel::Push(toast);
}

EndlessEntry::EndlessEntry(BattleModeController& modes) : modes_(modes) {
  settings = Settings<EndlessEntrySettings>("EndlessEntry");
}

std::string EndlessEntry::Text(std::string EndlessEntrySettings::*field) const {
  // The member pointer reads the same field from freshly built settings, so the fallback is the
  // initializer in the struct and needs no second list of texts.
  return FillTemplate(IsBlank(settings.*field) ? EndlessEntrySettings().*field : settings.*field, {Fee()});
}

bool EndlessEntry::CheckUnlocked() const {
  if (SaveManager::CurrentGamePhase() >= EndlessGamePhase) return true;
  const std::string message = Text(&EndlessEntrySettings::endlessModeLockedMessage);
  OpenEntryDialog({.overrideText = Text(&EndlessEntrySettings::endlessModeLockedTitle),
                   .descriptionOverrideText = message,
                   .confirmButtonText = Text(&EndlessEntrySettings::endlessModeLockedConfirmButtonText),
                   .showBackToMainMenuButton = false},
                  message);
  return false;
}

EndlessStartFloorSelectionContext EndlessEntry::StartFloors(int bestFloor, int lastStartFloor) const {
  // With the default gap of 14, a best floor of 30 gives a limit of 16, while a best floor of 10
  // gives -4 and is raised to 1.
  const int limit = std::max(bestFloor - std::max(settings.endlessStartFloorHighestGap, 0), 1);
  EndlessStartFloorSelectionContext floors{.maximumFloor = limit,
                                           .floorInterval = std::max(settings.endlessStartFloorInterval, 1)};
  floors.maximumFloor = BattleResultTexts::NormalizeFloorOption(limit, floors);
  // The maximum is normalized first, so the initial floor is fitted to the final range. Before a
  // first run, 0 selects the highest floor on offer.
  floors.initialFloor =
      BattleResultTexts::NormalizeFloorOption(lastStartFloor > 0 ? lastStartFloor : limit, floors);
  return floors;
}

void EndlessEntry::OpenEndlessModePanel() {
  if (!CheckUnlocked()) return;
  const SaveManager& saves = SaveManager::Require();
  EndlessStartFloorSelectionContext floors =
      StartFloors(saves.BestEndlessReachedFloor(), saves.LastEndlessStartFloor());
  floors.confirmAction = [this](int floor) { ConfirmEnterEndlessModeWithGold(floor); };
  OpenEntryDialog({.overrideText = Text(&EndlessEntrySettings::endlessModeEntryTitle),
                   .descriptionOverrideText = Text(&EndlessEntrySettings::endlessModeEntryMessage),
                   .confirmButtonText = Text(&EndlessEntrySettings::endlessModeEntryConfirmButtonText),
                   .showSecondaryButton = true,
                   .backToMainMenuButtonText = Text(&EndlessEntrySettings::endlessModeEntryCancelButtonText),
                   .secondaryAction = [] {},
                   .endlessStartFloorSelection = floors},
                  fmt::format("进入无限模式需要支付 {} 金币。当前场景未配置确认对话框。", Fee()));
}

void EndlessEntry::ConfirmEnterEndlessModeWithGold(int startFloor) {
  // Checked again, because this runs later, from the dialog's callback.
  if (!CheckUnlocked()) return;
  ResourceService* wallet = ResourceService::Instance();
  if (!wallet) return NotificationPanel::Push("资源服务不存在，无法支付进入费用。");
  // A fee of 0 skips the payment altogether.
  if (Fee() > 0 && !wallet->TrySpend(ResourceType::Gold, Fee(), "EndlessModeEntry"))
    return NotificationPanel::PushRefusal(fmt::format("金币不足，需要 {} 金币。", Fee()));
  SaveManager::Require().TrySetLastEndlessStartFloor(startFloor, false);
  modes_.SaveThenEnter([this, startFloor] {
    if (modes_.endless.EnterEndlessMode(startFloor)) return;
    // By now the payment is already in the save, so the refund has to be saved as well, or
    // reloading would lose the gold.
    ResourceService::Require().Add(ResourceType::Gold, Fee(), "EndlessModeEntryRollback");
    modes_.TrySaveCurrent("endless entry rollback");  // the entry's save has the fee spent
    NotificationPanel::Push(fmt::format("无限模式暂时无法开始，已退还 {} 金币。", Fee()));
  });
}
