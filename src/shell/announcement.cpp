/*
 * Fills a battle result dialog with the announcement definition and opens it; without a definition
 * nothing happens. Blank title and button texts fall back to fixed ones.
 */
#include "shell/announcement.h"

#include "battle/panels/battle_result_panel.h"
#include "engine/core/app.h"
#include "engine/core/text.h"
#include "kit/notification_panel.h"
#include "kit/ui_manager.h"

void ShowAnnouncement() {
  const AnnouncementSO* notice = Definitions::Find<AnnouncementSO>("Announcement");
  if (!notice) return;
  BattleResultPanelContext dialog;
  dialog.overrideText = IsBlank(notice->title) ? "公告" : notice->title;
  dialog.descriptionOverrideText = notice->message;
  dialog.descriptionMode = BattleResultDescriptionMode::None;
  dialog.showBackToMainMenuButton = false;
  dialog.suppressDefaultCloseBehavior = true;
  if (IsBlank(notice->groupNumber)) {
    dialog.confirmButtonText = "知道了";
  } else {
    dialog.confirmButtonText = IsBlank(notice->copyButtonText) ? "复制群号" : notice->copyButtonText;
    // The lambda holds a plain pointer, so the definition must still exist when the button is
    // pressed.
    dialog.confirmAction = [notice] {
      App::SetClipboard(Trim(notice->groupNumber));
      NotificationPanel::Push("QQ群号已复制");
    };
  }
  OpenPanelInstance(FindPanel<BattleResultPanel>(), dialog);
}
