#pragma once
#include <string>

#include "battle/panels/battle_result_context.h"
#include "engine/data/definitions.h"

class BattleModeController;

// The price, the start floors and the texts of the way into an endless run. {0} is the fee.
struct EndlessEntrySettings : Definition {
  int endlessModeEntryGoldCost = 5000;
  int endlessStartFloorInterval = 5;     // start floors are 1 plus a multiple of this
  int endlessStartFloorHighestGap = 14;  // and stay this far below the best floor
  std::string endlessModeLockedTitle = "无限模式未解锁";
  std::string endlessModeLockedMessage = "无限模式尚未解锁。\n击败地下城首领并成功撤离后，即可挑战无限模式。";
  std::string endlessModeLockedConfirmButtonText = "确认";
  std::string endlessModeEntryTitle = "进入无限模式";
  std::string endlessModeEntryMessage = "每人最多连战三场，休息一场后再上。\n是否支付 {0} 金币进入无限模式？";
  std::string endlessModeEntryConfirmButtonText = "支付 {0} 金币";
  std::string endlessModeEntryCancelButtonText = "取消";

  FIELDS(endlessModeEntryGoldCost, endlessStartFloorInterval, endlessStartFloorHighestGap,
         endlessModeLockedTitle, endlessModeLockedMessage, endlessModeLockedConfirmButtonText,
         endlessModeEntryTitle, endlessModeEntryMessage, endlessModeEntryConfirmButtonText,
         endlessModeEntryCancelButtonText)
};

// The way into an endless run: the lock, the choice of a start floor and the fee.
class EndlessEntry {
 public:
  explicit EndlessEntry(BattleModeController& modes);

  EndlessEntrySettings settings;

  void OpenEndlessModePanel();
  bool CheckUnlocked() const;  // shows the locked notice when false
  // `lastStartFloor` is 0 before the first run.
  EndlessStartFloorSelectionContext StartFloors(int bestFloor, int lastStartFloor) const;

 private:
  void ConfirmEnterEndlessModeWithGold(int startFloor);
  std::string Text(std::string EndlessEntrySettings::*field) const;  // its default when blank; with the fee
  int Fee() const { return std::max(settings.endlessModeEntryGoldCost, 0); }

  BattleModeController& modes_;
};
