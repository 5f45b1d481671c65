#pragma once
#include "shell/slide_animated_panel.h"

// The warehouse above, what goes on the road below.
class InventoryPanel : public SlideAnimatedPanel {
 public:
  bool BlocksWorldInput() const override { return true; }

 protected:
  void OnBuild() override;
};

// The inventory's part of the scene: its manager, the pool of item views, the controller of all drags with
// its layer above all panels, and the panel.
void BuildInventory(SceneObject& managers, SceneObject& baseLayerRoot, SceneObject& overlayLayerRoot);
