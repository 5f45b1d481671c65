#pragma once
#include "basics/resources.h"
#include "kit/ui_panel.h"

class Label;

// The camp's currency bar: gold and refined stone.
class ResourcePanel : public UIPanel {
 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  void OnLateUpdate() override;

 private:
  void Show(ResourceType type);
  Ref<Label> goldText_, refinedStoneText_;
};
