#pragma once
#include "basics/resources.h"
#include "kit/ui_panel.h"

class Label;

// Gold and refined stone at the upper edge of the base, always up to date.
class ResourcePanel : public UIPanel {
 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;

 private:
  void Show(ResourceType type);
  Ref<Label> goldText_, refinedStoneText_;
};
