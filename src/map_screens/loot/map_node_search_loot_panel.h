#pragma once
#include "engine/ui/widgets.h"
#include "kit/slide_animated_panel.h"
#include "map/map_services.h"
#include "map_screens/loot/map_search_magnifier.h"
#include "screens/inventory/item_grid_host.h"

// Shows a search's loot above the bag. The first opening reveals the items one by one. Opens without a slide
// and slides out.
class MapNodeSearchLootPanel : public SlideAnimatedPanel, public IMapSearchLootPanel, public IItemPopupHost {
 public:
  MapNodeSearchLootPanel() { Provide(); }
  bool IsReadOnlyMode() const override { return true; }
  static MapNodeSearchLootPanel* ActivePanel();  // the scene's panel, open or not; null without one

  void ShowDrops(MapSearchLootPanelContext context) override { Open(std::move(context)); }
  void Hide() override { Close(); }
  std::optional<Vec2Int> TryGetLootGridSize() const override { return Vec2Int{8, 6}; }
  bool BlocksWorldInput() const override { return true; }

  // For the tutorial's pointer; null when not shown.
  Item* FindItemViewByItemId(std::string_view itemId) const;
  RectTransform* GetCloseButtonRect() const;

 protected:
  bool SlidesIn() const override { return false; }
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  void OnClose() override { ReleaseContext(); }
  void OnUpdate() override;

 private:
  void BuildBag(SceneObject& content);
  void BuildButtons(SceneObject& content);
  void ReleaseContext();
  std::vector<ItemPtr> RemainingLoot() const;  // the record's items still in the grid, not the player's own
  bool CanPickItem(const ItemPtr& item) const { return item && !lootGrid_->IsCovered(item); }
  bool PassesPickupRarityFilter(const ItemRuntime& item) const;
  void OnClickPickupAllButton();
  void FlyIntoBag(const ItemPtr& item, Vec2 from);

  MapSearchLootPanelContext context_;
  Ref<MapSearchLootGrid> lootGrid_;
  Ref<MapSearchMagnifier> magnifier_;
  Ref<ItemGrid> bagGrid_;
  Ref<Image> bagTray_;
  Ref<Button> closeButton_, pickupAllButton_, pickupRarityFilterButton_;
};
