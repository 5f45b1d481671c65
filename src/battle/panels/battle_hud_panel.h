#pragma once
#include "engine/ui/widgets.h"
#include "kit/ui_panel.h"

// The two buttons over a battle: escape and speed.
class BattleHUDPanel : public UIPanel {
 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  void OnUpdate() override;

 private:
  void RefreshEscape();
  void RefreshBattleSpeed();
  void HandleEscapeClicked();
  void HandleBattleSpeedClicked();
  Ref<Button> escape_, speed_;
  Ref<Label> cooldown_;
};
