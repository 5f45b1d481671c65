#pragma once
#include <memory>

#include "items/item_data.h"

class InventoryGridData;

// An owned stack of one item. It is in at most one grid and stores its cell there; only grids move it.
class ItemRuntime {
 public:
  // Legendary stacks start locked when the player's settings say so.
  ItemRuntime(const ItemData* data, int count);
  virtual ~ItemRuntime() = default;
  ItemRuntime(const ItemRuntime&) = delete;
  ItemRuntime& operator=(const ItemRuntime&) = delete;

  const ItemData* Data() const { return data_; }
  int Count() const { return count_; }
  void SetCount(int count) { count_ = count < 1 ? 1 : count; }

  bool IsLocked() const { return isLocked_; }
  void SetLocked(bool locked) { isLocked_ = locked; }
  void ToggleLocked() { isLocked_ = !isLocked_; }

  InventoryGridData* Grid() const { return grid_; }  // null when not stored
  int GridX() const { return gridX_; }
  int GridY() const { return gridY_; }
  bool Rotated() const { return rotated_; }
  void SetRotated(bool rotated) {  // only before storing; then the grid rotates it
    if (!grid_) rotated_ = rotated;
  }
  int Width() const { return rotated_ ? data_->height : data_->width; }
  int Height() const { return rotated_ ? data_->width : data_->height; }

 private:
  friend class InventoryGridData;
  const ItemData* data_;
  int count_;
  bool rotated_ = false, isLocked_;
  InventoryGridData* grid_ = nullptr;
  int gridX_ = 0, gridY_ = 0;
};
using ItemPtr = std::shared_ptr<ItemRuntime>;
