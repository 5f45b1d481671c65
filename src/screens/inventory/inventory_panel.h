#pragma once
#include "kit/slide_animated_panel.h"
#include "kit/ui_manager.h"

// The inventory screen: the warehouse above, the bags below.
class InventoryPanel : public SlideAnimatedPanel {
 public:
  bool BlocksWorldInput() const override { return true; }

 protected:
  void OnBuild() override;
};

// Builds the item view pool, the panel, and the drag controller on the overlay layer. Call it after
// BuildInventoryManager.
void BuildInventory(UIManager& panels);
