#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "items/inventory_grid_data.h"
#include "screens/inventory/item.h"

// Shows an InventoryGridData with one view per stack, and syncs with its version every frame. Slots and loot
// grids derive from it to restrict items and to observe moves.
class ItemGrid : public Component {
 public:
  struct Options {
    int visibleRowCount = 0;  // scrolls when the grid has more rows; 0: shows them all
    Picture cell = "ui/cell";
  };
  ItemGrid() = default;
  explicit ItemGrid(Options options) : options(std::move(options)) {}
  Options options;

  const GridPtr& GridData() const { return grid_; }
  void BuildFromData(GridPtr grid);  // redraws every view; a different grid scrolls to the top
  void Clear() { BuildFromData(nullptr); }

  // These sync the views first.
  Item* GetItem(int x, int y);
  Item* FindView(const ItemPtr& item);
  std::vector<Item*> Views();
  // Shows check boxes on all items, including those added later.
  void RefreshMultiSelectVisuals(bool visible, std::function<bool(const ItemPtr&)> selected);

  // Coordinates. A point just above or left of the grid maps to the first row or column.
  SceneObject& ItemContainer() const { return Object(); }  // its upper left corner is that of cell 0, 0
  Vec2Int GetTileGridPosition(Vec2 screen) const;
  // The top left cell of a footprint centred on `screen`, clamped to the grid.
  Vec2Int GetLandingPosition(Vec2 screen, int width, int height) const;
  static RectTransform::Options PlaceOf(int x, int y, int width, int height);

  // Rules for subclasses.
  virtual bool CanPickUp(const ItemPtr&) const { return true; }
  // Asked before anything moves, also for the highlight. On a drop a non-empty reason is shown as a toast.
  virtual bool CanReceive(const ItemPtr&, std::string& /*reason*/) const { return true; }
  // A slot: a drop anywhere on it lands upright in its corner and displaces the occupant, or is refused.
  virtual bool HoldsOneItem() const { return false; }
  // Called after a completed move: every OnItemLeft before any OnItemArrived.
  virtual void OnItemLeft(const ItemPtr&) {}
  virtual void OnItemArrived(const ItemPtr&) {}

 protected:
  void OnCreate() override;
  void OnLateUpdate() override { Sync(); }
  void OnDisable() override;

 private:
  void Sync();
  void FitSize();
  void ShowTick(Item& view) const;
  void ScrollToTop() const;
  Vec2 ToCells(Vec2 screen) const;
  GridPtr grid_;
  uint32_t shownVersion_ = 0;
  std::map<ItemPtr, Ref<Item>> views_;
  std::function<bool(const ItemPtr&)> selected_;  // set only in multi-select mode
};

// Builds an interactive grid sized to its cells; with `visibleRowCount`, inside a scroll view with a bar.
ItemGrid& AddItemGrid(SceneObject& parent, std::string name, Vec2 upperLeft, ItemGrid::Options options = {});
