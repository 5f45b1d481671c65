#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "inventory/item_drop.h"
#include "screens/inventory/item.h"

// Shows a grid of cells with a view for each stack, and follows whatever happens to it: nobody has to tell
// it. The base of slots and of what a search has found; they say by overriding what may lie in them and learn
// what the player does.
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
  void BuildFromData(GridPtr grid);  // another grid begins at its top
  void Clear() { BuildFromData(nullptr); }

  // Views are up to date, whatever has just changed.
  Item* GetItem(int x, int y);
  Item* FindView(const ItemPtr& item);
  std::vector<Item*> Views();
  // Ticks on all items, also on those that come later.
  void RefreshMultiSelectVisuals(bool visible, std::function<bool(const ItemPtr&)> selected);

  // Places. Pixels to cells: a finger just outside still means the first row or column.
  SceneObject& ItemContainer() const { return Object(); }  // its upper left corner is that of cell 0, 0
  Vec2Int GetTileGridPosition(Vec2 screen) const;
  // The upper left cell of something that is held in its middle. Near an edge it still lies inside.
  Vec2Int GetLandingPosition(Vec2 screen, int width, int height) const;
  static RectTransform::Options PlaceOf(int x, int y, int width, int height);

  // What a grid of its own kind may decide.
  virtual bool CanPickUp(const ItemPtr&) const { return true; }
  // Asked when the player lets go, before anything moves. A reason is shown to him.
  virtual bool CanReceive(const ItemPtr&, std::string& /*reason*/) const { return true; }
  virtual SwapPlace SwapPlaceFor() const { return SwapPlace::Mirrored; }
  // After a completed move; all who leave are told before those who arrive.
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
  std::function<bool(const ItemPtr&)> selected_;  // while several are being chosen
};

// A grid that the player can touch, as large as its cells; with `visibleRowCount` inside a scroll view with a
// bar at its right.
ItemGrid& AddItemGrid(SceneObject& parent, std::string name, Vec2 upperLeft, ItemGrid::Options options = {});
