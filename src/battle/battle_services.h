#pragma once
#include "engine/core/service.h"

// What the battle and its panels ask of the mode controller.
class IBattleHost : public Service<IBattleHost> {
 public:
  virtual ~IBattleHost() = default;
  virtual bool IsEndlessMode() const = 0;
  virtual int ApplyActiveMapRewardedAdExpBonus(int baseExp) const = 0;  // never below 0

  // The result dialog's default actions, for a context without its own.
  virtual void HandleBattleResultPanelClosed() = 0;  // after a win
  virtual void ExitToMainMenuAfterBattleFailure() = 0;
  virtual void ExitToMainMenu() = 0;
};
