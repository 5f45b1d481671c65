#pragma once
#include "kit/slide_animated_panel.h"
#include "kit/ui_manager.h"

// The warehouse above, what goes on the road below.
class InventoryPanel : public SlideAnimatedPanel {
 public:
  bool BlocksWorldInput() const override { return true; }

 protected:
  void OnBuild() override;
};

// The inventory's part of the interface: the pool of item views, the panel, and the controller of all drags
// with its layer above all panels. BuildInventoryManager has built what they show.
void BuildInventory(UIManager& panels);
