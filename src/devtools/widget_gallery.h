#pragma once
#include "kit/ui_manager.h"
#include "kit/ui_panel.h"

// Shows every kit widget on one screen, for checking changes to the kit. Developer builds only.
class WidgetGallery : public UIPanel {
 public:
  bool BlocksWorldInput() const override { return true; }

 protected:
  void OnBuild() override;

 private:
  void AddButtons();
  void AddTexts();
  void AddInputs();
  void AddList();
  void AddPictures();
};

void BuildWidgetGallery(UIManager& panels, SceneObject& camp);
