#include "shell/announcement.h"

#include "battle/panels/battle_result_panel.h"
#include "engine/core/app.h"
#include "engine/core/text.h"
#include "kit/notification_panel.h"
#include "kit/ui_manager.h"

static void CopyGroupNumber(const std::string& groupNumber) {
  const std::string number = Trim(groupNumber);
  if (!number.empty()) App::SetClipboard(number);
  NotificationPanel::Push(number.empty() ? "QQ群号未配置" : "QQ群号已复制");
}

void ShowAnnouncement() {
  const AnnouncementSO* notice = Definitions::Find<AnnouncementSO>("Announcement");
  if (!notice) return;
  BattleResultPanelContext dialog;
  dialog.overrideText = IsBlank(notice->title) ? "公告" : notice->title;
  dialog.descriptionOverrideText = notice->message;
  dialog.descriptionMode = BattleResultDescriptionMode::None;
  dialog.confirmButtonText = IsBlank(notice->copyButtonText) ? "复制群号" : notice->copyButtonText;
  dialog.showBackToMainMenuButton = false;
  dialog.suppressDefaultCloseBehavior = true;
  dialog.confirmAction = [notice] { CopyGroupNumber(notice->groupNumber); };
  OpenPanelInstance(FindPanel<BattleResultPanel>(), dialog);
}
