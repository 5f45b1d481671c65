#pragma once
#include <set>
#include <vector>

#include "engine/ui/widgets.h"
#include "map/map_services.h"
#include "shell/slide_animated_panel.h"

class Item;
class MapSearchLootGrid;

// What a search has found, beside the bag. The first time things are uncovered one by one. Shows in place and
// slides out.
class MapNodeSearchLootPanel : public SlideAnimatedPanel, public IMapSearchLootPanel {
 public:
  MapNodeSearchLootPanel() { Provide(); }

  void ShowDrops(MapSearchLootPanelContext context) override;
  void Hide() override { Close(); }
  Vec2Int LootGridSize() const override { return {8, 6}; }
  bool BlocksWorldInput() const override { return true; }

  // The player put something into the loot: what was found here is part of it again.
  void HandleItemPlacedInLootGrid(Item& view);

  // For the tutorial's pointer; null when it can't be seen.
  Item* FindItemViewByItemId(std::string_view itemId) const;
  RectTransform* GetCloseButtonRect() const;

  float perItemScanDuration = 0.9f, revealGapDuration = 0.08f;  // real time
  float magnifierRotateSpeed = 240, magnifierOrbitRadius = 48;

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  void OnClose() override;
  void OnUpdate() override;  // the magnifier

 private:
  void RebuildItems();
  Routine Reveal();
  void SetItemVisual(Item& view, bool revealed);
  bool CanPickItem(const Item& view) const;  // not while it is covered
  void OnClickPickupAllButton();
  bool TryCollectLootItem(Item& view);
  void RefreshPickupAllButtonState();

  MapSearchLootPanelContext context_;
  std::vector<Ref<Component>> runtimeItems_, revealedItems_;  // views of what was found here
  RoutineHandle reveal_;
  Ref<Button> closeButton_, pickupAllButton_, pickupRarityFilterButton_;
  Subscription markChanged_, marksReloaded_;
};
