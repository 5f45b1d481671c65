#pragma once
#include "kit/ui_manager.h"
#include "kit/ui_panel.h"

// Every piece of the interface on one screen, to look at after a change of the kit. Only in a developer's
// build.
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
